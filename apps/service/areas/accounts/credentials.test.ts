import { expect, test } from 'vitest';
import { outboxIn } from '#service/areas/outbox/outbox.ts';
import { startTestService, TEST_PASSWORD } from '#service/testing/test-service.ts';

const CHANGE = {
  newEmail: 'Yusuf@New.example',
  currentPassword: TEST_PASSWORD,
  locale: 'en',
} as const;

test('a new password needs the old one, signs the other devices out and ends what they began', async () => {
  const service = await startTestService();
  const [here, there] = [await service.signIn('employee'), await service.signIn('employee')];
  const change = (currentPassword?: string) =>
    here.api.auth.changePassword({ currentPassword, newPassword: 'another password' });
  await expect(change()).rejects.toMatchObject({ code: 'INVALID_CREDENTIALS' });
  await there.api.auth.startEmailChange(CHANGE);
  await change(TEST_PASSWORD);
  expect((await here.api.auth.emailChange()).pending).toBeNull();
  await expect(there.api.me.get()).rejects.toMatchObject({ status: 401 });
  await expect(here.api.me.get()).resolves.toBeDefined();
});

test.each([
  { change: { currentPassword: 'wrong' }, code: 'INVALID_CREDENTIALS' },
  { change: { newEmail: 'owner@sample.example' }, code: 'EMAIL_TAKEN' },
])('a change of address is refused with $code', async ({ change, code }) => {
  const { auth } = (await (await startTestService()).signIn('employee')).api;
  await expect(auth.startEmailChange({ ...CHANGE, ...change })).rejects.toMatchObject({ code });
});

test('after five wrong codes the right one no longer works', async () => {
  const service = await startTestService();
  const { auth } = (await service.signIn('employee')).api;
  await auth.startEmailChange(CHANGE);
  const code = outboxIn(service)[0]?.text.match(/\d{6}/)?.[0] ?? '';
  expect(code).toHaveLength(6);
  for (let left = 5; left > 0; left--) {
    expect((await auth.emailChange()).pending).toEqual({
      email: 'yusuf@new.example',
      attemptsLeft: left,
    });
    await expect(auth.confirmEmailChange('wrong')).rejects.toMatchObject({ status: 400 });
  }
  await expect(auth.confirmEmailChange(code)).rejects.toMatchObject({ code: 'EMAIL_CODE_EXPIRED' });
});
