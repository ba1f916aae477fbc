/*
 * Connects tasks to the shared approvals inbox, which lists what waits for a verdict and hands
 * each verdict back. The state lives on the task itself: a refusal leaves it rejected, and
 * approvalAfterWork turns that into pending, which brings the task into the inbox again as long as
 * it is listed and unfinished.
 */
import { isUnfinished } from '#rules/work/task-statuses.ts';
import { getTask, isListed, type Task, tasksOf } from '#service/areas/work/work-records.ts';
import { membersOf } from '#service/directory/members.ts';
import { may } from '#service/frame/route.ts';
import type { ApprovalSource } from '#service/records/approval-source.ts';
import { logAudit } from '#service/records/audit.ts';
import { followersOf, saveTask, tellAbout } from './task-news.ts';

/** Whoever works on a refused task asks for its approval again. */
export function approvalAfterWork({ approval }: Task): Task['approval'] {
  // A given approval outlasts later work on the task, and null stays null.
  return approval?.status === 'rejected' ? { status: 'pending' } : approval;
}

/** A task that needs an approval gets it in the approvals inbox. Its first assignee is who asks. */
export const taskApprovals: ApprovalSource = {
  entityType: 'tasks',

  waitingFor(caller) {
    if (!may(caller, 'tasks.approve')) return [];
    // The time shown as createdAt is the task's updated_at. Without an assignee, memberId is
    // undefined and nobody is named as asking.
    return tasksOf(caller)
      .where({ approval_required: true })
      .filter((task) => isListed(task) && isUnfinished(task) && task.approval?.status === 'pending')
      .map(({ id, name, version, updated_at, assignee_ids: [memberId] }) => ({
        id,
        name,
        version,
        createdAt: updated_at,
        requestedBy: memberId ? membersOf(caller).get(memberId).accountId : null,
      }));
  },

  decide(caller, id, { decision, reason }) {
    const task = getTask(caller, id);
    const decided = { ...task, approval: { status: decision }, version: task.version + 1 };
    saveTask(caller, decided, 'task.updated');
    logAudit(caller, `task.${decision}`, `task:${id}`, task.name, reason);
    tellAbout(caller, task, 'approval_decided', followersOf(task), reason);
  },
};
