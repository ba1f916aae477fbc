/*
 * Tests what becomes of a conversation when its holder or its queue is no longer available. Each
 * test starts a service with one customer message, puts the ticket in the state it needs, and then
 * takes away the agent, the AI Employee or the queue. The checks read the stored conversation,
 * messages and notifications afterwards. Where the outcome comes from later work, the test clock
 * is advanced first.
 */
import { expect, test } from 'vitest';
import { aiEmployeesOf } from '#service/areas/assistant/ai-employees.ts';
import { notificationsFor } from '#service/areas/notifications/notifications.ts';
import { conversationFor } from '#service/areas/support/conversations.ts';
import { receiveMessage } from '#service/areas/support/customer/customer-messages.ts';
import { conversationsOf, messagesOf, ticketsOf } from '#service/areas/support/desk-records.ts';
import { supportId } from '#service/areas/support/sample/sample-setup.ts';
import { queuesOf } from '#service/areas/support/setup-records.ts';
import { asHandler, changeTicket, type TicketChanges } from '#service/areas/support/tickets.ts';
import { membersOf, saveMember } from '#service/directory/members.ts';
import { sampleId } from '#service/sample/ids.ts';
import { samplePerson } from '#service/sample/people.ts';
import { startTestService } from '#service/testing/test-service.ts';

const PRIYA = asHandler({ id: samplePerson('support').accountId, name: 'Priya' });
/**
 * The null userId marks this holder as no member: isThere then looks up the id among the AI
 * Employees.
 */
const NOOR = { kind: 'ai_agent', id: sampleId('ai noor'), userId: null, name: 'Noor' } as const;

async function start() {
  const service = await startTestService();
  const write = (body: string) =>
    service.store.transaction(() => {
      // The handle is fixed, so a second write comes from the same customer and continues the same
      // conversation.
      const from = { handle: 'browser-dana' };
      return receiveMessage(service, { channelId: supportId('channel web'), from, body });
    });
  const { conversationId } = await write('Do you deliver on Sundays?');
  // Reads the record anew on each call, so a check sees what has changed since the last one.
  const conversation = () => conversationsOf(service).get(conversationId);
  const change = (changes: TicketChanges) =>
    service.store.transaction(() => {
      changeTicket(service, ticketsOf(service).get(conversation().ticketId), changes);
    });
  return { service, write, conversation, change };
}

// The first case ends the membership; the second keeps the member but with a role that no longer
// holds the desk. Both must free the conversation.
test.each([{ status: 'removed' as const }, { role: 'finance' }])(
  'an agent who gets %o leaves their waiting customers to the team',
  async (loss) => {
    const { service, conversation, change } = await start();
    await change({ assignee: PRIYA });
    const member = membersOf(service).get(samplePerson('support').memberId);
    const toldOfNew = () =>
      notificationsFor(service, samplePerson('manager').accountId).filter(
        ({ kind }) => kind === 'support_new',
      ).length;
    // The count is compared with an earlier one, because the manager may already have
    // notifications of this kind.
    const before = toldOfNew();
    await service.store.transaction(() => saveMember(service, { ...member, ...loss }));
    await service.clock.advance(10);
    expect(conversation().assignee).toBeNull();
    expect(toldOfNew()).toBeGreaterThan(before);
  },
);

test('a waiting customer whose agent leaves is answered by the AI Employee who gets them', async () => {
  const { service, conversation, change } = await start();
  await change({ assignee: PRIYA });
  // In a manual queue assignAutomatically would pick nobody, so the mode has to be another one for
  // the AI Employee to get the customer.
  queuesOf(service).update(supportId('queue general'), { routingMode: 'least_busy' });
  const member = membersOf(service).get(samplePerson('support').memberId);
  await service.store.transaction(() => saveMember(service, { ...member, status: 'removed' }));
  // Five seconds leave time for the assignment and for the reply that follows it.
  await service.clock.advance(5000);
  const { id: conversationId } = conversation();
  const replies = messagesOf(service).where({ conversationId, direction: 'outbound' });
  // If no reply was sent, the author is undefined and the match fails.
  expect(replies[0]?.author).toMatchObject({ agentId: NOOR.id });
});

test('a customer who writes again is not answered by an AI Employee that was paused since', async () => {
  const { service, write, conversation, change } = await start();
  // The ticket stays with the AI Employee while resolved, so the pause is met only when the
  // customer writes again.
  await change({ assignee: NOOR, status: 'resolved' });
  aiEmployeesOf(service).update(NOOR.id, { employmentStatus: 'paused' });
  const reader = { ...service, account: { id: samplePerson('owner').accountId } };
  expect(conversationFor(reader, conversation()).aiState).toBe('paused');
  const { conversationId } = await write('And on Fridays?');
  await service.clock.advance(5000);
  // With aiState set, assignAutomatically leaves AI agents out, so another AI Employee does not
  // step in either.
  expect(conversation()).toMatchObject({ assignee: null, aiState: 'handed_off', status: 'open' });
  const replies = { conversationId, kind: 'message', direction: 'outbound' } as const;
  // Counted after five seconds, the time in which the test above does get its reply.
  expect(messagesOf(service).count(replies)).toBe(0);
});

test('a conversation of an archived queue comes back in one that is worked', async () => {
  const { service, write, conversation, change } = await start();
  // The queue is archived after the ticket was resolved in it, so the ticket still names it when
  // the next message arrives.
  await change({ queueId: supportId('queue billing'), status: 'resolved' });
  queuesOf(service).update(supportId('queue billing'), { archived: true });
  await write('And on Fridays?');
  expect(conversation().queueId).toBe(supportId('queue general'));
});
