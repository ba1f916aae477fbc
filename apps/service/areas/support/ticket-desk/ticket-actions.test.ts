/*
 * Tests changing, merging and erasing tickets through the desk's calls on the sample data. The
 * tests sign in as one role, bring records into the state they need by writing them directly, and
 * then check the answer or the stored records. Many of them are about what the person at the
 * screen could know: the ticket's version, the newest message and the time of the latest change
 * shown.
 */
import { expect, test } from 'vitest';
import type { TicketCalls } from '#contracts/support/ticket-calls.ts';
import { conversationsOf, messagesOf, ticketsOf } from '#service/areas/support/desk-records.ts';
import { eraseIdentity } from '#service/areas/support/identities/privacy.ts';
import { supportId } from '#service/areas/support/sample/sample-setup.ts';
import { queuesOf } from '#service/areas/support/setup-records.ts';
import { membersOf } from '#service/directory/members.ts';
import { customRolesOf } from '#service/directory/roles.ts';
import { timestamp } from '#service/frame/clock.ts';
import { type SampleKey, samplePerson } from '#service/sample/people.ts';
import { startTestService } from '#service/testing/test-service.ts';

async function startDesk(role: SampleKey) {
  const service = await startTestService();
  const call = (await service.signIn(role)).calls<TicketCalls>();
  // Functions, not values: each call reads the record again, so a test sees what the last change
  // left behind. A ticket is found through its conversation, so after a merge the source's key
  // leads to the target.
  const conversation = (key: string) =>
    conversationsOf(service).get(supportId(`conversation ${key}`));
  const ticket = (key: string) => ticketsOf(service).get(conversation(key).ticketId);
  return { service, call, conversation, ticket };
}

// `behind` is taken off the present version. With 0 the status itself is what is refused; with 1
// the status is in order and the version is not.
test.each([
  { key: 'marina', status: 'closed', behind: 0, code: 'INVALID_TRANSITION' },
  { key: 'care', status: 'open', behind: 0, code: 'INVALID_TRANSITION' },
  { key: 'marina', status: 'resolved', behind: 1, code: 'VERSION_CONFLICT' },
] as const)(
  'an agent who sets $key to $status gets $code',
  async ({ key, status, behind, code }) => {
    const { call, ticket } = await startDesk('support');
    const { id, version } = ticket(key);
    await expect(
      call('PATCH support/tickets/:id')(id, { version: version - behind, status }),
    ).rejects.toMatchObject({ code });
  },
);

test('a message or a change that was not on the screen keeps a ticket open', async () => {
  const { service, call, conversation, ticket } = await startDesk('owner');
  const { id, version, updatedAt } = ticket('marina');
  const resolve = { version, status: 'resolved' } as const;
  // Names a message that is not the newest, as if the customer had written after the screen was
  // loaded.
  const older = { seen: { newestInbound: 'the one before' } };
  await expect(call('PATCH support/tickets/:id')(id, resolve, older)).rejects.toMatchObject({
    code: 'CUSTOMER_WROTE',
  });

  // One millisecond before the ticket's own `updatedAt`, which is enough to count as changed
  // since.
  const before = { seen: { updatedAt: new Date(Date.parse(updatedAt) - 1).toISOString() } };
  const { results } = await call('POST support/tickets/bulk')(
    { ticketIds: [id], change: { status: 'resolved' } },
    before,
  );
  // The call itself succeeds and the refusal stands in the ticket's own result.
  expect(results).toEqual([{ id, ok: false, code: 'VERSION_CONFLICT' }]);

  const conversationId = conversation('marina').id;
  const inbound = messagesOf(service).where({ conversationId, direction: 'inbound' });
  // Sorted by the time of sending, as the order of the stored records is not relied on.
  const newestInbound = inbound.sort((one, other) => one.sentAt.localeCompare(other.sentAt)).at(-1);
  const seen = { newestInbound: newestInbound?.id };
  // Still uses the version read at the start, which fits only because the two refused attempts
  // wrote nothing.
  const resolved = await call('PATCH support/tickets/:id')(id, resolve, { seen });
  expect(resolved.status).toBe('resolved');
});

// The owner acts in each case, without saying which messages were seen, so the answer rests on the
// wait, the read count and who held the ticket.
test.each([
  { holder: 'support', hasRead: false, code: 'CUSTOMER_WROTE' },
  { holder: 'support', hasRead: true, code: undefined },
  // What they passed on unanswered is a colleague's to answer.
  { holder: 'owner', hasRead: true, code: 'CUSTOMER_WROTE' },
] as const)(
  'a manager resolves from the list what $holder held (read: $hasRead): $code',
  async ({ holder, hasRead, code }) => {
    const { service, call, conversation, ticket } = await startDesk('owner');
    const { id: ticketId } = ticket('marina');
    const { id, inboundCount } = conversation('marina');
    const assignTo = async (key: SampleKey) => {
      const assigneeId = samplePerson(key).accountId;
      // The version is read at the time of each call, because the ticket is assigned twice and the
      // first change would make a stored version out of date.
      await call('PATCH support/tickets/:id')(ticketId, {
        version: ticket('marina').version,
        assigneeId,
      });
    };
    await assignTo(holder);
    // Puts the start of the wait after the ticket came to its holder, so the message falls into
    // that holder's time.
    await service.clock.advance(1000);
    // A count equal to `inboundCount` says that the owner has read all messages; an empty record
    // says none.
    const readCounts = hasRead ? { [samplePerson('owner').accountId]: inboundCount } : {};
    const waitingSince = timestamp(service.clock);
    conversationsOf(service).update(id, { waitingSince, readCounts });
    // Handed on while the customer still waits, so that the one who resolves is not the one who
    // now has it.
    await assignTo('admin');
    const change = { status: 'resolved' } as const;
    const { results } = await call('POST support/tickets/bulk')({ ticketIds: [ticketId], change });
    expect(results[0]?.code).toBe(code);
  },
);

test('a merge moves the conversation and closes its ticket, however often it is asked for', async () => {
  const { service, call, conversation, ticket } = await startDesk('owner');
  // The target's assignee is noted before the merge, to be compared with the conversation's
  // afterwards.
  const [source, { id: targetTicketId, assignee }] = [ticket('quote'), ticket('marina')];
  await call('POST support/tickets/:id/merge')(source.id, { targetTicketId });
  // The second call has to succeed too, though the source is closed and merged by then.
  await call('POST support/tickets/:id/merge')(source.id, { targetTicketId });
  expect(conversation('quote')).toMatchObject({
    ticketId: targetTicketId,
    assignee,
    status: 'open',
  });
  expect(ticketsOf(service).get(source.id)).toMatchObject({
    status: 'closed',
    mergedIntoId: targetTicketId,
  });
});

test('a customer who waits is still waited for after a merge into a resolved ticket', async () => {
  const { service, call, conversation, ticket } = await startDesk('owner');
  const [source, target] = [ticket('quote'), ticket('marina')];
  const waitingSince = timestamp(service.clock);
  // Written directly, so that a waiting customer and a resolved target meet without the checks of
  // the calls.
  await service.store.transaction(() => {
    conversationsOf(service).update(conversation('quote').id, { waitingSince });
    ticketsOf(service).update(target.id, { status: 'resolved' });
  });
  await call('POST support/tickets/:id/merge')(source.id, { targetTicketId: target.id });
  // The target is opened again by the merge, and the wait keeps its first time.
  expect(ticketsOf(service).get(target.id).status).toBe('open');
  expect(conversation('quote')).toMatchObject({ status: 'open', waitingSince });
});

test('erasing a person leaves the ticket of another, into which theirs was merged', async () => {
  const { service, call, conversation, ticket } = await startDesk('owner');
  const [source, { id, subject, customerName, customerId }] = [ticket('quote'), ticket('marina')];
  await call('POST support/tickets/:id/merge')(source.id, { targetTicketId: id });
  // After the merge this conversation belongs to the target's ticket, yet its identity is still
  // the source's customer. Erasing must not follow the conversation into the other person's
  // ticket.
  await service.store.transaction(() => eraseIdentity(service, conversation('quote').identityId));
  expect(ticketsOf(service).get(id)).toMatchObject({ subject, customerName, customerId });
  expect(ticketsOf(service).get(source.id).subject).toBe('');
});

test('who only reads may resolve what their queue lets them answer, and no more', async () => {
  const { service, call, ticket } = await startDesk('employee');
  const role = { id: 'reader', key: 'reader', name: 'Reader', description: '', custom: true };
  // A role that holds nothing but reading, so whatever is allowed below has to come from the
  // queue.
  customRolesOf(service).save({ ...role, permissions: ['support.read'] });
  membersOf(service).update(samplePerson('employee').memberId, { role: role.id });
  // Each attempt takes the version of the moment, so a refusal cannot be due to an old one.
  const change = (one: { status: 'resolved' } | { subject: string }) =>
    call('PATCH support/tickets/:id')(ticket('quote').id, {
      version: ticket('quote').version,
      ...one,
    });
  // Before the employee joins the queue, even the status is out of reach.
  await expect(change({ status: 'resolved' })).rejects.toMatchObject({ code: 'FORBIDDEN' });
  const members = [{ userId: samplePerson('employee').accountId, role: 'agent' as const }];
  queuesOf(service).update(supportId('queue general'), { members });
  // Membership opens up only status and priority; a subject still needs the right to update
  // tickets.
  await expect(change({ subject: 'Mine' })).rejects.toMatchObject({ code: 'FORBIDDEN' });
  expect((await change({ status: 'resolved' })).status).toBe('resolved');
});
