/*
 * Runs the privacy calls against a whole test service whose clock the tests move by hand. Moving
 * it lets the scheduled jobs run, so exports expire and closures take effect without waiting. The
 * tests then look at the result from outside, through replies, mails, the audit log and refused
 * sign-ins.
 */
import { expect, test } from 'vitest';
import type { AccountCalls } from '#contracts/accounts/account-calls.ts';
import { SAMPLE_PASSWORD } from '#scripts/settings.ts';
import { outboxIn } from '#service/areas/outbox/outbox.ts';
import { findMember, requireMember, saveMember } from '#service/directory/members.ts';
import { DAY_MS, MINUTE_MS } from '#service/frame/clock.ts';
import { auditPage } from '#service/records/audit.ts';
import { type SampleKey, samplePerson } from '#service/sample/people.ts';
import type { TestClient } from '#service/testing/test-client.ts';
import { startTestService, type TestService } from '#service/testing/test-service.ts';

const PROOF = { password: SAMPLE_PASSWORD };

/**
 * Changes the role straight in the store, so a test can shift ownership without a second person
 * signing in.
 */
const giveRole = (service: TestService, key: SampleKey, role: string) =>
  service.store.transaction(() =>
    saveMember(service, { ...requireMember(service, samplePerson(key).accountId), role }),
  );

test('an export is made once, goes to its owner only, holds no password and expires', async () => {
  const service = await startTestService();
  const employee = await service.signIn('employee');
  const auth = employee.calls<AccountCalls>('product/');
  await auth('POST account/privacy/export')();
  // The second request must find the first one and add nothing, hence a list of exactly one. No
  // time has passed, so it is still `requested`.
  const { exports } = await auth('POST account/privacy/export')();
  expect(exports).toMatchObject([{ status: 'requested' }]);
  const id = exports[0]?.id ?? '';
  const fileFor = (reader: TestClient) =>
    reader.answer(`product/account/privacy/export/${id}/file`);

  // Ample for both two-second steps, after which the file can be fetched.
  await service.clock.advance(MINUTE_MS);
  const text = await (await fileFor(employee)).text();
  expect(JSON.parse(text).account.name).toBe('Yusuf Karim');
  // Searches the raw text, so even a field name such as `passwordHash` would fail here.
  expect(text).not.toMatch(/password/i);
  // Owning the company gives no right to a colleague's file.
  const owner = await service.signIn('owner');
  await expect(fileFor(owner)).rejects.toMatchObject({ status: 404 });

  // Availability runs to the end of the seventh day, so eight days reach past it.
  await service.clock.advance(8 * DAY_MS);
  await expect(fileFor(employee)).rejects.toMatchObject({ status: 404 });
  expect(await auth('POST account/privacy/export')()).toMatchObject({
    exports: [{ status: 'requested' }, { status: 'expired' }],
  });
});

test('a closure needs the password, can be taken back, and else ends the account', async () => {
  const service = await startTestService();
  const { accountId, email, name } = samplePerson('employee');
  const auth = (await service.signIn('employee')).calls<AccountCalls>('product/');
  // Left without a password, the request must fail at the proof, before anything is scheduled.
  await expect(auth('POST account/privacy/closure')({ confirm: true })).rejects.toMatchObject({
    code: 'INVALID_CREDENTIALS',
  });
  await auth('POST account/privacy/closure')({ ...PROOF, confirm: true });
  expect(outboxIn(service)[0]?.subject).toMatch(/closed on \w+ \d+, \d{4}$/);
  await auth('POST account/privacy/closure/cancel')();
  // One day more than the grace period: a job that had survived the cancellation would have run by
  // now.
  await service.clock.advance(15 * DAY_MS);
  expect(findMember(service, accountId)).toBeDefined();

  await auth('POST account/privacy/closure')({ ...PROOF, confirm: true });
  // Stops one minute before the closure, while the account can still be sent a reset link. The
  // next minute closes it, and the link already in hand must have stopped working.
  await service.clock.advance(14 * DAY_MS - MINUTE_MS);
  const visitor = service.visitor();
  await visitor.post('product/auth/password/forgot', { email });
  const token = outboxIn(service)
    .find(({ link }) => link?.includes('#token='))
    ?.link?.split('#token=')[1];
  await service.clock.advance(MINUTE_MS);
  const reopening = visitor.post('product/auth/password/reset', {
    token,
    password: SAMPLE_PASSWORD,
  });
  await expect(reopening).rejects.toMatchObject({ code: 'RESET_LINK_INVALID' });
  expect(findMember(service, accountId)).toBeUndefined();
  const [entry] = auditPage(service, { action: 'member.account_closed' }).items;
  // Both names are the old one, though the account has been renamed by now: the entry was written
  // with the account as read beforehand.
  expect(entry).toMatchObject({ actorName: name, reason: name });
  // The session from before the closure has ended too, not just the way to a new one.
  await expect(auth('GET account/privacy')()).rejects.toMatchObject({ status: 401 });
  const signingIn = visitor.post('product/auth/login', { email, password: SAMPLE_PASSWORD });
  await expect(signingIn).rejects.toMatchObject({ status: 401 });
});

test('the only owner cannot leave, not even one who became so during the grace period', async () => {
  const service = await startTestService();
  const auth = (await service.signIn('owner')).calls<AccountCalls>('product/');
  await expect(
    auth('POST account/privacy/closure')({ ...PROOF, confirm: true }),
  ).rejects.toMatchObject({ code: 'LAST_OWNER' });
  // With a second owner the request passes; taking the role away again makes the first one the
  // only owner before the job runs.
  await giveRole(service, 'admin', 'owner');
  await auth('POST account/privacy/closure')({ ...PROOF, confirm: true });
  await giveRole(service, 'admin', 'admin');
  await service.clock.advance(15 * DAY_MS);
  // The job refuses before it touches the account, which is why this session still gets an answer.
  expect((await auth('GET account/privacy')()).closure).toMatchObject({ status: 'failed' });
});
