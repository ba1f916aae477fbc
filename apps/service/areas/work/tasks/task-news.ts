/*
 * Decides who hears of a task and is the way by which changes to it are saved with an event.
 * Messages go through tellAbout to members picked by a test such as followersOf, while saveTask
 * refreshes the view of those on the task. The two are independent: saving sends no message, and a
 * message saves nothing.
 */
import type { ActivityEvent } from '#contracts/records/records.ts';
import { notify, tellNews } from '#service/areas/notifications/notifications.ts';
import { readersAmong } from '#service/areas/work/assignees.ts';
import {
  type StoredTask,
  saveWithEvent,
  type Task,
  tasksOf,
} from '#service/areas/work/work-records.ts';
import { type Member, membersOf } from '#service/directory/members.ts';
import type { ActorContext, CompanyContext } from '#service/frame/context.ts';

const EXCERPT_LENGTH = 200;

export const assigneesOf = (task: StoredTask) => (member: Member) =>
  task.assignee_ids.includes(member.id);

/**
 * Assignees are matched by member id, the creator by account id.
 */
export const followersOf = (task: Task) => (member: Member) =>
  assigneesOf(task)(member) || member.accountId === task.creator?.id;

export function tellAbout(
  actor: ActorContext,
  task: Task,
  kind: string,
  isMeant: (member: Member) => boolean,
  body?: string,
): void {
  // The test only proposes members; readersAmong narrows them down by tasks.read.
  notify(actor, readersAmong(actor, 'tasks.read', isMeant), {
    kind,
    title: task.name,
    body: body?.slice(0, EXCERPT_LENGTH),
    link: `work/tasks/${task.id}`,
  });
}

/** Whoever it concerns, or did until now, sees the change at once. */
export function saveTask<One extends StoredTask>(
  actor: ActorContext,
  task: One,
  ...event: [eventType: string, payload?: ActivityEvent['payload']]
): One {
  // Read before saving, so that someone just taken off is still among those concerned. Whoever
  // makes the change is left out.
  const before = tasksOf(actor).get(task.id);
  const concerned = new Set([before, task].flatMap((one) => accountsOn(actor, one)));
  concerned.delete(actor.account?.id ?? '');
  tellNews(actor, [...concerned]);
  return saveWithEvent(actor, tasksOf, task, ...event);
}

function accountsOn(company: CompanyContext, { assignee_ids, creator }: StoredTask): string[] {
  const assignees = assignee_ids.map((id) => membersOf(company).get(id).accountId);
  return creator ? [creator.id, ...assignees] : assignees;
}
