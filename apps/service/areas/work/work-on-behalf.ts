import type { ProjectUpdate, TaskStatus, WorkTask } from '#contracts/work/work.ts';
import { canTransition } from '#rules/work/task-statuses.ts';
import type { MemberContext } from '#service/frame/context.ts';
import { demand, may } from '#service/frame/route.ts';
import { postUpdate } from './projects/project-changes.ts';
import { createTask, moveTask, tellWhatIsReady } from './tasks/task-changes.ts';
import { comment } from './tasks/task-comments.ts';
import { findTasks } from './tasks/task-lists.ts';
import { WorkReading } from './work-reading.ts';
import { getTask, isListed, projectsOf, tasksOf } from './work-records.ts';

// What other areas do in a member's name. Each checks the right that Work's own route asks for.

/** The soonest due first. */
export function openTasksOf(member: MemberContext): WorkTask[] {
  if (!may(member, 'tasks.read')) return [];
  const work = new WorkReading(member);
  return findTasks(member, work, { scope: 'mine' }).filter(work.isToDo).map(work.row);
}

/** Those of the named tasks that still exist. */
export function tasksAmong(member: MemberContext, ids: readonly string[]) {
  if (!may(member, 'tasks.read')) return [];
  return ids.map((id) => tasksOf(member).find(id)).filter(isListed);
}

/** By way of "in progress" where there is no direct one: a refusal may come after a write. */
export function setTaskStatus(member: MemberContext, id: string, status: TaskStatus): void {
  demand(member, 'tasks.update');
  const before = getTask(member, id);
  if (before.status === status) return;
  const isDirect = canTransition(before.status, status);
  const task = isDirect ? before : moveTask(member, before, before.version, 'in_progress');
  moveTask(member, task, task.version, status);
  tellWhatIsReady(member, new WorkReading(member), [id]);
}

export function commentOnTask(member: MemberContext, id: string, body: string): void {
  demand(member, 'tasks.update');
  comment(member, getTask(member, id), body, []);
}

export interface OwnTask {
  name: string;
  description?: string;
  dueOn?: string;
  projectId?: string;
  /** That it came from. */
  meetingId?: string;
  /** Otherwise it is the member's own. */
  assigneeMemberId?: string | undefined;
}

export function createOwnTask(
  member: MemberContext,
  { meetingId, assigneeMemberId: memberId = member.member.id, ...task }: OwnTask,
) {
  demand(member, 'tasks.create');
  const input = { ...task, assignee: { type: 'member', memberId } } as const;
  return createTask(member, input, { meeting_ids: meetingId ? [meetingId] : [] });
}

export function postProjectUpdate(
  member: MemberContext,
  projectId: string,
  update: Pick<ProjectUpdate, 'health' | 'body'>,
): void {
  demand(member, 'projects.update');
  postUpdate(member, projectsOf(member).get(projectId), update);
}
