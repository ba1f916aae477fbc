/*
 * Runs the account calls against a started test service, signed in as various sample people, and
 * checks who may connect which address and when. Refusals are matched by their code, so the
 * wording of a message may change without breaking a test. Where time matters, the tests advance
 * the service's clock instead of waiting. Some results are read from the service's own records,
 * since the answer to a call would not show them.
 */
import { expect, test, vi } from 'vitest';
import type { AccountCalls } from '#contracts/mailbox/account-calls.ts';
import { mailboxesOf } from '#service/areas/mailbox/mailboxes.ts';
import { notificationsFor } from '#service/areas/notifications/notifications.ts';
import { MINUTE_MS } from '#service/frame/clock.ts';
import { sampleId } from '#service/sample/ids.ts';
import { type SampleKey, samplePerson } from '#service/sample/people.ts';
import { startTestService } from '#service/testing/test-service.ts';
import { takeProviderAnswer } from './provider-consent.ts';

test('a flow connects once, for who started it, and only the mailbox’s own address', async () => {
  const service = await startTestService();
  const asked = (await service.signIn('hr')).calls<AccountCalls>();
  const owner = (await service.signIn('owner')).calls<AccountCalls>();
  // Plays the provider's part: hr starts a flow, the attempt is read from the authorization URL
  // and answered with the given account. Nothing is connected yet, which is left to the complete
  // call.
  async function grant(account: string) {
    const { authorizeUrl } = await asked('POST mailboxes/:mailboxId/connect/oauth/start')(
      sampleId('mailbox careers'),
    );
    const attempt = new URL(authorizeUrl).searchParams.get('attempt') ?? '';
    // The answer is taken outside of any route here, so the test opens the transaction itself.
    const path = await service.store.transaction(() =>
      takeProviderAnswer(service, { attempt, account }),
    );
    // An accepted answer gives a path that ends in flow= and the id. A denied one has no such part
    // and would leave the id empty.
    return { flowId: path?.split('flow=')[1] ?? '' };
  }
  const complete = asked('POST mailboxes/oauth/complete');
  await expect(complete(await grant('other@x.example'))).rejects.toMatchObject({
    code: 'ACCOUNT_MISMATCH',
  });
  // The mismatch used the first flow, so the steps below need one of their own, granted with the
  // mailbox's address.
  const flow = await grant('careers@sample.example');
  // The starter is compared before the flow is removed, so the owner's attempt leaves it intact
  // and hr can still complete it below.
  await expect(owner('POST mailboxes/oauth/complete')(flow)).rejects.toMatchObject({
    code: 'NOT_FOUND',
  });
  expect((await complete(flow)).mailbox).toMatchObject({ status: 'active', connectUser: null });
  // Completing removed the flow, and a flow that is gone gets the same code as one that ran out of
  // time.
  await expect(complete(flow)).rejects.toMatchObject({ code: 'OAUTH_FLOW_EXPIRED' });
});

test('personal accounts are capped, and out of the administration’s reach', async () => {
  const owner = (await (await startTestService()).signIn('owner')).calls<AccountCalls>();
  const add = (name: string) =>
    owner('POST mailboxes/personal/imap')({ address: `${name}@x.example`, password: 'secret' });
  for (const name of 'abcd') await add(name);
  await expect(add('e')).rejects.toMatchObject({ code: 'MAILBOX_LIMIT_REACHED' });
  await expect(
    owner('POST mailboxes/company/:mailboxId/archive')(sampleId('mailbox employee')),
  ).rejects.toMatchObject({ code: 'NOT_FOUND' });
});

test('a mailbox whose consent has ended asks for it again, those who can give it', async () => {
  const service = await startTestService();
  const admin = (await service.signIn('admin')).calls<AccountCalls>();
  const { id } = await admin('POST mailboxes/company')({
    address: 'expires@sample.example',
    provider: 'imap',
    members: [{ userId: samplePerson('manager').accountId, role: 'manager', notify: false }],
  });
  await admin('POST mailboxes/company/:mailboxId/imap')(id, { password: 'secret' });
  // One minute of service time is enough for this mailbox's consent to end.
  await service.clock.advance(MINUTE_MS);
  expect(mailboxesOf(service).get(id).status).toBe('auth_required');
  const asked = (who: SampleKey) =>
    notificationsFor(service, samplePerson(who).accountId).filter(
      ({ kind }) => kind === 'mailbox_reconnect',
    );
  // The manager gets exactly one notice, although notify is false for this member. The admin
  // connected the mailbox but is not among its members, and gets none.
  expect(asked('manager')).toMatchObject([{ link: `email/connect/${id}` }]);
  expect(asked('admin')).toEqual([]);
});

test('nobody reads along by connecting an address that is somebody else’s', async () => {
  const service = await startTestService();
  const admin = (await service.signIn('admin')).calls<AccountCalls>();
  const viewer = (await service.signIn('employee')).calls<AccountCalls>();
  const password = 'a guess';
  const refused = { code: 'ADDRESS_NOT_YOURS' };
  const personal = 'POST mailboxes/personal/imap';
  // This makes the address the employee's, which is why the loop below expects it to be refused to
  // the admin.
  await viewer(personal)({ address: 'yusuf@home.example', password });
  await expect(
    viewer(personal)({ address: 'hello@sample.example', password }),
  ).rejects.toMatchObject(refused);
  for (const address of [
    'employee@sample.example',
    'restricted@sample.example',
    'yusuf@home.example',
  ]) {
    await expect(admin(personal)({ address, password })).rejects.toMatchObject(refused);
    // Creating a company mailbox at such an address is allowed. The address is checked when the
    // mailbox is connected, so the refusal is expected only from the next call.
    const { id } = await admin('POST mailboxes/company')({
      address,
      provider: 'imap',
      members: [],
    });
    await expect(
      admin('POST mailboxes/company/:mailboxId/imap')(id, { password }),
    ).rejects.toMatchObject(refused);
  }
});

test('a mailbox’s password is written nowhere, not in a remembered answer either', async () => {
  const service = await startTestService();
  const owner = (await service.signIn('owner')).calls<AccountCalls>();
  const write = vi.spyOn(service.store, 'write');
  const login = { address: 'me@home.example', password: 'tangerine-42' };
  await owner('POST mailboxes/personal/imap')(login, { key: 'one' });
  // Writes made during these five seconds of service time are recorded as well.
  await service.clock.advance(5000);
  const written = JSON.stringify(write.mock.calls);
  // The address has to be found first: if the spy had recorded nothing, the check for the password
  // would pass without proving anything.
  expect(written).toContain(login.address);
  expect(written).not.toContain(login.password);
});
