import { addDays } from '#contracts/calendar-days.ts';
import { companyDay } from '#service/directory/company-day.ts';
import type { ActorContext, MemberContext } from '#service/frame/context.ts';
import { addTask } from './tasks/task-changes.ts';
import { planReminder } from './tasks/task-reminders.ts';
import type { Task } from './work-records.ts';

/** For work that no request asks for. Checks no rights, and tells nobody. */
export function addFollowUpTask(
  actor: ActorContext,
  dueInDays: number,
  fields: Pick<Task, 'name' | 'project_id' | 'assignee_ids'>,
): Task {
  const task = addTask(actor, { ...fields, due_on: addDays(companyDay(actor), dueInDays) });
  planReminder(actor, task);
  return task;
}

/** What a member notes for themselves from another area. Checks no rights. */
export function addOwnTask(
  caller: MemberContext,
  fields: Pick<Task, 'name' | 'description' | 'due_on' | 'meeting_ids'>,
): Task {
  const task = addTask(caller, { ...fields, assignee_ids: [caller.member.id] });
  planReminder(caller, task);
  return task;
}
