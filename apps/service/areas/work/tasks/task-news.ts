import { notify } from '#service/areas/notifications/notifications.ts';
import { readersAmong } from '#service/areas/work/assignees.ts';
import type { Task } from '#service/areas/work/work-records.ts';
import type { Member } from '#service/directory/members.ts';
import type { ActorContext } from '#service/frame/context.ts';

const EXCERPT_LENGTH = 200;

export const assigneesOf = (task: Task) => (member: Member) =>
  task.assignee_ids.includes(member.id);

export const followersOf = (task: Task) => (member: Member) =>
  assigneesOf(task)(member) || member.accountId === task.creator?.id;

export function tellAbout(
  actor: ActorContext,
  task: Task,
  kind: string,
  isMeant: (member: Member) => boolean,
  body?: string,
): void {
  notify(actor, readersAmong(actor, 'tasks.read', isMeant), {
    kind,
    title: task.name,
    body: body?.slice(0, EXCERPT_LENGTH),
    link: `work/tasks/${task.id}`,
  });
}
