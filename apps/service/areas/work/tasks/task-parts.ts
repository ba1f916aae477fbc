import { randomUUID } from 'node:crypto';
import { files } from '#service/areas/files/files.ts';
import { commentsOf, saveWithEvent, type Task, tasksOf } from '#service/areas/work/work-records.ts';
import type { Member } from '#service/directory/members.ts';
import { timestamp } from '#service/frame/clock.ts';
import type { ActorContext, MemberContext } from '#service/frame/context.ts';
import { openRecord } from '#service/records/readable-records.ts';
import { approvalAfterWork } from './task-approvals.ts';
import { followersOf, tellAbout } from './task-news.ts';

// What hangs on a task. Adding what is there, or removing what is not, changes nothing: an answer
// may have been lost.

const REMOVAL_EVENTS = {
  dependencies: 'task.dependency_removed',
  attachments: 'task.attachment_removed',
  labels: 'task.label_removed',
};

export function removePart(
  actor: ActorContext,
  task: Task,
  list: keyof typeof REMOVAL_EVENTS,
  partId: string,
): Task {
  const rest = task[list].filter(({ id }) => id !== partId);
  if (rest.length === task[list].length) return task;
  return saveWithEvent(actor, tasksOf, { ...task, [list]: rest }, REMOVAL_EVENTS[list]);
}

export function attach(caller: MemberContext, task: Task, fileId: string): Task {
  openRecord(caller, files, fileId);
  if (task.attachments.some(({ file_id }) => file_id === fileId)) return task;
  const attachments = [...task.attachments, { id: randomUUID(), file_id: fileId }];
  const changed = { ...task, attachments, approval: approvalAfterWork(task) };
  return saveWithEvent(caller, tasksOf, changed, 'task.attachment_added');
}

export function addLabel(
  actor: ActorContext,
  task: Task,
  label: { name: string; color: string },
): Task {
  if (task.labels.some(({ name }) => name.toLowerCase() === label.name.toLowerCase())) return task;
  const labels = [...task.labels, { id: randomUUID(), ...label }];
  return saveWithEvent(actor, tasksOf, { ...task, labels }, 'task.label_added');
}

/** Tells nobody. */
export function saveComment(actor: ActorContext, task: Task, body: string): Task {
  commentsOf(actor).save({
    id: randomUUID(),
    task_id: task.id,
    body,
    author: { name: actor.account?.name ?? 'Velkari', userId: actor.account?.id ?? null },
    created_at: timestamp(actor.clock),
  });
  const commented = { ...task, comment_count: task.comment_count + 1 };
  return saveWithEvent(actor, tasksOf, commented, 'task.commented');
}

/** `mentions` are account ids. Nobody hears of one comment twice. */
export function comment(actor: ActorContext, task: Task, body: string, mentions: string[]): Task {
  const isMentioned = ({ accountId }: Member) => mentions.includes(accountId);
  const onlyFollows = (member: Member) => followersOf(task)(member) && !isMentioned(member);
  tellAbout(actor, task, 'task_mentioned', isMentioned, body);
  tellAbout(actor, task, 'task_commented', onlyFollows, body);
  return saveComment(actor, task, body);
}
