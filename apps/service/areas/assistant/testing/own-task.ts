/*
 * Gives a sample person a task for a test, then sets the remaining fields on it. The new task is
 * found again by its name, so the name must be unique in the company.
 */
import { createOwnTask } from '#service/areas/work/work-on-behalf.ts';
import { type Task, tasksOf } from '#service/areas/work/work-records.ts';
import { onBehalfOf } from '#service/directory/members.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { type SampleKey, samplePerson } from '#service/sample/people.ts';

export function addOwnTask(
  company: CompanyContext,
  who: SampleKey,
  fields: Pick<Task, 'name'> & Partial<Task>,
) {
  const member = onBehalfOf(company, samplePerson(who).accountId);
  if (member) createOwnTask(member, { name: fields.name });
  const [task] = tasksOf(company).where({ name: fields.name });
  return tasksOf(company).update(task?.id ?? '', fields);
}
