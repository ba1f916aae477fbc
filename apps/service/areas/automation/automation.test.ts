import { expect, test } from 'vitest';
import type { AutomationCalls } from '#contracts/company/automation-calls.ts';
import { tasksOf } from '#service/areas/work/work-records.ts';
import { membersOf } from '#service/directory/members.ts';
import { samplePerson } from '#service/sample/people.ts';
import { startTestService } from '#service/testing/test-service.ts';

test('a recipe acts only while it is on and its owner has the rights', async () => {
  const service = await startTestService();
  const [owner, admin] = [await service.signIn('owner'), await service.signIn('admin')];
  const { memberId } = samplePerson('admin');
  async function welcomesOf(name: string) {
    await owner.post(`organizations/${service.organizationId}/company/resources/customers`, {
      name,
    });
    await service.clock.advance(0);
    return tasksOf(service).where({ name: `Welcome call: ${name}` });
  }
  const lastRun = async () =>
    (await owner.calls<AutomationCalls>()('GET company/automation/recipes')()).runs[0];

  expect(await welcomesOf('Before')).toEqual([]);
  await admin.calls<AutomationCalls>()('PUT company/automation/recipes/:key')('welcome_customer', {
    enabled: true,
  });
  expect(await welcomesOf('During')).toMatchObject([{ assignee_ids: [memberId] }]);
  expect(await lastRun()).toMatchObject({ status: 'completed', log: 'Welcome call: During' });

  await service.store.transaction(() =>
    membersOf(service).update(memberId, { role: 'restricted' }),
  );
  expect(await welcomesOf('After')).toEqual([]);
  expect(await lastRun()).toMatchObject({ status: 'failed', error_code: 'PERMISSION_LOST' });
});
