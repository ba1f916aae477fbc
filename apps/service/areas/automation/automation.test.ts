/*
 * Runs the recipes end to end against a test service: calls set off events, the clock is advanced
 * so that scheduled jobs run, and then tasks and logged runs are inspected. The first test follows
 * one recipe through off, on and rights lost; the second covers the events of deals and projects.
 */
import { expect, test } from 'vitest';
import type { AutomationCalls } from '#contracts/company/automation-calls.ts';
import type { CustomerCalls } from '#contracts/customers/customer-calls.ts';
import { tasksOf } from '#service/areas/work/work-records.ts';
import { membersOf } from '#service/directory/members.ts';
import { sampleId } from '#service/sample/ids.ts';
import { samplePerson } from '#service/sample/people.ts';
import { COMPANY, startTestService } from '#service/testing/test-service.ts';

/**
 * The sample company starts with this many logged runs. The list is newest first, so they are its
 * last three and slice(0, -3) leaves the test's own.
 */
const SAMPLE_RUNS = 3;

test('a recipe acts only while it is on and its owner has the rights', async () => {
  const service = await startTestService();
  const [owner, admin] = [await service.signIn('owner'), await service.signIn('admin')];
  const { memberId } = samplePerson('admin');
  async function welcomesOf(name: string) {
    await owner.calls<CustomerCalls>()('POST company/customers')({ name, kind: 'business' });
    // The recipe runs as a job, not within the request, so its task exists only once the clock has
    // let the job run.
    await service.clock.advance(0);
    return tasksOf(service).where({ name: `Welcome call: ${name}` });
  }
  const lastRun = async () =>
    (await owner.calls<AutomationCalls>()('GET company/automation/recipes')()).runs[0];

  expect(await welcomesOf('Before')).toEqual([]);
  await admin.calls<AutomationCalls>()('PUT company/automation/recipes/:key')('welcome_customer', {
    enabled: true,
  });
  // The owner creates the customer, yet the task falls to the admin, who switched the recipe on.
  expect(await welcomesOf('During')).toMatchObject([{ assignee_ids: [memberId] }]);
  expect(await lastRun()).toMatchObject({ status: 'completed', log: 'Welcome call: During' });

  // The role is changed in the store and the switch stays on, so the next run is tried and fails
  // instead of being skipped.
  await service.store.transaction(() =>
    membersOf(service).update(memberId, { role: 'restricted' }),
  );
  expect(await welcomesOf('After')).toEqual([]);
  expect(await lastRun()).toMatchObject({ status: 'failed', error_code: 'PERMISSION_LOST' });
});

test('winning a deal and creating a project set off their recipes', async () => {
  const service = await startTestService();
  const owner = await service.signIn('owner');
  const call = owner.calls<AutomationCalls & CustomerCalls>();
  // Only this recipe needs switching on, as the sample data already has deal_handover on.
  await call('PUT company/automation/recipes/:key')('project_kickoff', { enabled: true });
  const deal = sampleId('deal marina rooftop');
  await call('POST company/crm/deals/:id/close')(deal, { version: 1, outcome: 'won' });
  await owner.post(`${COMPANY}/company/projects`, { name: 'Terrace' });
  await service.clock.advance(0);

  const { runs } = await call('GET company/automation/recipes')();
  expect(
    runs
      .slice(0, -SAMPLE_RUNS)
      .map(({ log }) => log)
      .sort(),
  ).toEqual([expect.stringContaining('Hand over to delivery'), 'Plan the kick-off: Terrace']);
});
