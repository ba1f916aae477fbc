import { expect, test } from 'vitest';
import type { TicketCalls } from '#contracts/support/ticket-calls.ts';
import { conversationsOf, ticketsOf } from '#service/areas/support/desk-records.ts';
import { supportId } from '#service/areas/support/sample/sample-setup.ts';
import { startTestService } from '#service/testing/test-service.ts';

async function startDesk(role: 'support' | 'owner') {
  const service = await startTestService();
  const call = (await service.signIn(role)).calls<TicketCalls>();
  const conversation = (key: string) =>
    conversationsOf(service).get(supportId(`conversation ${key}`));
  const ticket = (key: string) => ticketsOf(service).get(conversation(key).ticketId);
  return { service, call, conversation, ticket };
}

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

test('a merge moves the conversation and closes its ticket, however often it is asked for', async () => {
  const { service, call, conversation, ticket } = await startDesk('owner');
  const [source, { id: targetTicketId, assignee }] = [ticket('quote'), ticket('marina')];
  await call('POST support/tickets/:id/merge')(source.id, { targetTicketId });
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
