/*
 * Follows one case from end to end: an AI Employee that only drafts gets a question which a help
 * article answers. `start` changes the employee and the routing of a queue, and the `ask` it
 * returns stores a message, lets the answering delay pass and reads back what the employee wrote.
 * The answer has to end up in a note for the team while the customer still counts as waiting.
 */
import { expect, test } from 'vitest';
import { aiEmployeesOf, type StoredAiEmployee } from '#service/areas/assistant/ai-employees.ts';
import { notificationsFor } from '#service/areas/notifications/notifications.ts';
import { receiveMessage } from '#service/areas/support/customer/customer-messages.ts';
import { conversationsOf, messagesOf, ticketsOf } from '#service/areas/support/desk-records.ts';
import { supportId } from '#service/areas/support/sample/sample-setup.ts';
import { queuesOf } from '#service/areas/support/setup-records.ts';
import { sampleId } from '#service/sample/ids.ts';
import { samplePerson } from '#service/sample/people.ts';
import { startTestService } from '#service/testing/test-service.ts';

const NOOR = sampleId('ai noor');

async function start(job: Partial<StoredAiEmployee>) {
  const service = await startTestService();
  aiEmployeesOf(service).update(NOOR, job);
  queuesOf(service).update(supportId('queue general'), { routingMode: 'least_busy' });
  async function ask(body: string) {
    const { conversationId } = await service.store.transaction(() =>
      receiveMessage(service, {
        channelId: supportId('channel web'),
        from: { handle: 'browser-dana' },
        body,
      }),
    );
    // The job is due after 1500 ms, so it has run by the time the conversation is read.
    await service.clock.advance(2000);
    const conversation = conversationsOf(service).get(conversationId);
    const written = messagesOf(service)
      .where({ conversationId, direction: 'outbound' }, { orderBy: 'sentAt' })
      .filter(({ author }) => author.agentId === NOOR);
    // Notes are outbound, too, so the kind must tell them from replies.
    const said = (kind: string) =>
      written.filter((one) => one.kind === kind).map(({ body: text }) => text);
    return { conversation, replies: said('message'), notes: said('note') };
  }
  return { service, ask };
}

test('one that only drafts leaves its answer to the team, and the customer unanswered', async () => {
  const { service, ask } = await start({ autonomy: 'draft_only' });
  const { conversation, replies, notes } = await ask('What are your delivery times?');
  expect(replies).toEqual([]);
  expect(notes).toEqual([
    expect.stringMatching(/^🤖 AI handoff\n.*\n\nSuggested reply:\nWe deliver/),
  ]);
  expect(conversation).toMatchObject({ aiState: 'handed_off', waitingSince: expect.any(String) });
  // If the note counted as a first response, the SLA would look met though the customer has heard
  // nothing.
  expect(ticketsOf(service).get(conversation.ticketId).sla.firstResponseAt).toBeNull();
  const [notice] = notificationsFor(service, samplePerson('support').accountId);
  expect(notice?.link).toBe(`support/inbox/${conversation.id}`);
});
