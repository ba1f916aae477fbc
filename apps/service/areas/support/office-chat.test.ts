/*
 * Both tests pass a visitor from the office to the support desk with `applyHandoff`, after
 * `receiveMessage` has created the conversation. The first has a member as the sender and checks
 * the queue and who stands in; the second has an AI and checks the summary written for the team.
 */
import { expect, test } from 'vitest';
import type { SupportCalls } from '#contracts/support/support-calls.ts';
import { MINUTE_MS } from '#service/frame/clock.ts';
import { samplePerson } from '#service/sample/people.ts';
import { startTestService } from '#service/testing/test-service.ts';
import { receiveMessage } from './customer/customer-messages.ts';
import { conversationsOf, messagesOf } from './desk-records.ts';
import { applyHandoff } from './office-chat.ts';
import { supportId } from './sample/sample-setup.ts';

test('a chat from the office says so to the team; whose desk is empty is stood in for', async () => {
  const service = await startTestService();
  const priya = await service.signIn('support');
  // Puts somebody online who can take the chat in place of the absent admin.
  await priya.calls<SupportCalls>()('POST support/agents/me')({ status: 'online' });
  const conversationId = await service.store.transaction(() => {
    const from = { handle: 'browser-dana', displayName: 'Dana' };
    const channelId = supportId('channel web');
    const { conversationId: id } = receiveMessage(service, { channelId, from, body: 'Hello' });
    // The admin is asked for but is not in the office, so the ticket stays with them only if
    // nobody has to cover for them. Here Priya is expected to get it, in the billing queue.
    applyHandoff(service, id, {
      visitorName: 'Dana',
      from: { kind: 'member', name: 'Omar' },
      queueId: supportId('queue billing'),
      assigneeId: samplePerson('admin').accountId,
      isAssigneeHere: false,
    });
    return id;
  });
  // The array match also checks that there is exactly one event.
  expect(messagesOf(service).where({ conversationId, kind: 'event' })).toMatchObject([
    { eventType: 'office_handoff', body: expect.stringMatching(/Dana.*Omar/) },
  ]);
  const queueId = supportId('queue billing');
  // The preview is still the customer's own text, although the event was written after it.
  expect(conversationsOf(service).get(conversationId)).toMatchObject({
    preview: 'Hello',
    queueId,
    assignee: { userId: samplePerson('support').accountId },
  });
});

test('an AI that passes a visitor on tells the team what it was about', async () => {
  const service = await startTestService();
  const from = { handle: 'browser-dana', displayName: 'Dana' };
  const channelId = supportId('channel web');
  const write = (body: string) =>
    service.store.transaction(() => receiveMessage(service, { channelId, from, body }));
  await write('Does the recliner hold 160 kilos?');
  // Separates the two messages in time. The summary sorts by `sentAt` and leaves out the newest,
  // so with equal times it could drop the question instead of the request for a person.
  await service.clock.advance(MINUTE_MS);
  const { conversationId } = await write('I would like to continue with a person, please.');
  await service.store.transaction(() =>
    applyHandoff(service, conversationId, {
      visitorName: 'Dana',
      from: { kind: 'ai', name: 'Noor' },
      minutesTalked: 3,
      queueId: null,
      assigneeId: null,
      isAssigneeHere: false,
    }),
  );
  // The defaults turn a missing event into an empty body, which then fails the match below.
  const [{ body = '' } = {}] = messagesOf(service).where({
    conversationId,
    eventType: 'office_handoff',
  });
  expect(body).toMatch(/talked for 3 minutes.*“Does the recliner hold 160 kilos\?”/);
});
