/*
 * Tests changing the password and the address of a signed-in account through typed calls to a test
 * service. The confirmation code is read from the mail in the outbox, as its receiver would.
 */
import { expect, test } from 'vitest';
import type { AccountCalls } from '#contracts/accounts/account-calls.ts';
import { SAMPLE_PASSWORD } from '#scripts/settings.ts';
import { outboxIn } from '#service/areas/outbox/outbox.ts';
import type { TestClient } from '#service/testing/test-client.ts';
import { startTestService } from '#service/testing/test-service.ts';

const CHANGE = {
  newEmail: 'Yusuf@New.example',
  currentPassword: SAMPLE_PASSWORD,
  locale: 'en',
} as const;

const accountIn = (browser: TestClient) => browser.calls<AccountCalls>('product/');

test('a new password needs the old one, signs the other devices out and ends what they began', async () => {
  const service = await startTestService();
  const [here, there] = [await service.signIn('employee'), await service.signIn('employee')];
  const change = (currentPassword?: string) =>
    accountIn(here)('POST auth/password')({ currentPassword, newPassword: 'another password' });
  await expect(change()).rejects.toMatchObject({ code: 'INVALID_CREDENTIALS' });
  // The other device starts its change with the old password. A pending change keeps the hash that
  // allowed it, so the new password makes it void and pending reads null.
  await accountIn(there)('POST auth/email/start')(CHANGE);
  await change(SAMPLE_PASSWORD);
  expect((await accountIn(here)('GET auth/email')()).pending).toBeNull();
  await expect(there.get('product/me')).rejects.toMatchObject({ status: 401 });
  await expect(here.get('product/me')).resolves.toBeDefined();
});

// Each row replaces one field of a valid request.
test.each([
  { change: { currentPassword: 'wrong' }, code: 'INVALID_CREDENTIALS' },
  { change: { newEmail: 'owner@sample.example' }, code: 'EMAIL_TAKEN' },
])('a change of address is refused with $code', async ({ change, code }) => {
  const auth = accountIn(await (await startTestService()).signIn('employee'));
  await expect(auth('POST auth/email/start')({ ...CHANGE, ...change })).rejects.toMatchObject({
    code,
  });
});

test('after five wrong codes the right one no longer works', async () => {
  const service = await startTestService();
  const auth = accountIn(await service.signIn('employee'));
  await auth('POST auth/email/start')(CHANGE);
  // Without a match the empty text fails the length check below, rather than passing as a wrong
  // code later.
  const code = outboxIn(service)[0]?.text.match(/\d{6}/)?.[0] ?? '';
  expect(code).toHaveLength(6);
  // Reads 5, 4, 3, 2 and 1 tries left, each before a wrong one. The fifth already answers with
  // another code than the four before it, so just the status is compared.
  for (let left = 5; left > 0; left--) {
    expect((await auth('GET auth/email')()).pending).toEqual({
      email: 'yusuf@new.example',
      attemptsLeft: left,
    });
    await expect(auth('POST auth/email/confirm')({ code: 'wrong' })).rejects.toMatchObject({
      status: 400,
    });
  }
  await expect(auth('POST auth/email/confirm')({ code })).rejects.toMatchObject({
    code: 'EMAIL_CODE_EXPIRED',
  });
});
