/*
 * Plans one reminder job per task, under the task's id as key, and turns it into news for the
 * assignees. planReminder schedules or cancels the job, and planNext calls it again for a task
 * that is still listed. The run reads the task afresh, so one that was archived, finished, called
 * off or lost its due day in the meantime is passed over.
 */
import { addDays } from '#contracts/calendar-days.ts';
import { zonedLocalToIso } from '#contracts/time-zones.ts';
import { isUnfinished } from '#rules/work/task-statuses.ts';
import {
  isCalledOff,
  isListed,
  projectsOf,
  type Task,
  tasksOf,
} from '#service/areas/work/work-records.ts';
import { companiesIn } from '#service/directory/companies.ts';
import { companyDay } from '#service/directory/company-day.ts';
import { hasPassed } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { defineJob, type Job } from '#service/jobs/job.ts';
import { assigneesOf, tellAbout } from './task-news.ts';

const REMINDED_AT = '08:00';

export const dueReminder: Job<{ id: string }> = defineJob({
  name: 'work/due-reminder',
  run(company, { id }: { id: string }) {
    const task = tasksOf(company).find(id);
    if (!isListed(task) || !task.due_on || !isUnfinished(task)) return;
    if (isCalledOff(task, tasksOf(company), projectsOf(company))) return;
    // Days are compared as text, which works for year-month-day: due 2025-03-04 is "due soon" on
    // the 4th and "overdue" on the 5th.
    const kind = task.due_on < companyDay(company) ? 'task_overdue' : 'task_due_soon';
    tellAbout(company, task, kind, assigneesOf(task));
  },
  planNext(company, { id }) {
    const task = tasksOf(company).find(id);
    if (isListed(task)) planReminder(company, task);
  },
});

/** On the morning of the due day, and once more on the morning after. */
export function planReminder(company: CompanyContext, { id, due_on }: Task): void {
  const { timezone } = companiesIn(company).get(company.organizationId);
  // In the company's time zone. The first time not yet passed wins; without a due day the list is
  // empty, which leads to cancelling.
  const at = (due_on ? [due_on, addDays(due_on, 1)] : [])
    .map((day) => zonedLocalToIso(`${day}T${REMINDED_AT}`, timezone))
    .find((time) => time && !hasPassed(company.clock, time));
  if (at) dueReminder.schedule(company, { id }, { at, key: id });
  else dueReminder.cancel(company, id);
}
