/*
 * Checks who may read the security policy, and that the session age it states is the one really
 * kept, for browser and desktop sessions alike.
 */
import { expect, test } from 'vitest';
import type { AdminCalls } from '#contracts/company/admin-calls.ts';
import { HOUR_MS } from '#service/frame/clock.ts';
import { openDesktopSession, refreshDesktopSession } from '#service/frame/credentials.ts';
import { samplePerson } from '#service/sample/people.ts';
import { COMPANY, startTestService } from '#service/testing/test-service.ts';

const POLICY = `${COMPANY}/admin/security`;

test('the policy is for administrators only', async () => {
  const employee = await (await startTestService()).signIn('employee');
  await expect(employee.get(POLICY)).rejects.toMatchObject({ status: 403 });
});

test('no session outlives the stated age, however often the desktop renews it', async () => {
  const service = await startTestService();
  const owner = await service.signIn('owner');
  const { sessions } = await owner.calls<AdminCalls>()('GET admin/security')();
  const { store, clock } = service;
  // Each renewal runs in a store transaction of its own and gives the tokens for the next one.
  const renew = (tokens: { refreshToken: string }) =>
    store.transaction(() => refreshDesktopSession(service, tokens.refreshToken));
  const first = await store.transaction(() =>
    openDesktopSession(service, samplePerson('owner').accountId),
  );

  // Stops one hour short of the stated age, where both sessions must still work.
  await clock.advance((Number(sessions.productSessionMaxAgeHours) - 1) * HOUR_MS);
  const renewed = await renew(first);
  await owner.get(POLICY);

  // Now the full age is reached. The renewed session is refused although its renewal is only an
  // hour old, so age counts from the first opening.
  await clock.advance(HOUR_MS);
  await expect(renew(renewed)).rejects.toMatchObject({ status: 401 });
  await expect(owner.get(POLICY)).rejects.toMatchObject({ status: 401 });
});
