import { expect, test } from 'vitest';
import { startTestService } from '#service/testing/test-service.ts';
import { receiveMessage } from './customer/customer-messages.ts';
import { conversationsOf, messagesOf } from './desk-records.ts';
import { applyHandoff } from './office-chat.ts';
import { supportId } from './sample/sample-setup.ts';

test('a chat from the office says so to the team, and goes to the people of its desk', async () => {
  const service = await startTestService();
  const conversationId = await service.store.transaction(() => {
    const from = { handle: 'browser-dana', displayName: 'Dana' };
    const channelId = supportId('channel web');
    const { conversationId: id } = receiveMessage(service, { channelId, from, body: 'Hello' });
    applyHandoff(service, id, {
      visitorName: 'Dana',
      from: { kind: 'member', name: 'Omar' },
      queueId: supportId('queue billing'),
      assigneeId: null,
    });
    return id;
  });
  expect(messagesOf(service).where({ conversationId, kind: 'event' })).toMatchObject([
    { eventType: 'office_handoff', body: expect.stringMatching(/Dana.*Omar/) },
  ]);
  const queueId = supportId('queue billing');
  expect(conversationsOf(service).get(conversationId)).toMatchObject({ preview: 'Hello', queueId });
});
