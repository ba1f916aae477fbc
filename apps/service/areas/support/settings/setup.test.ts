/*
 * Runs the support settings against a test service, through the same calls the desk makes, and
 * checks the refusal codes a caller would see. The tests build on the sample data, whose records
 * are found by name through `supportId`. They cover moving a default, archiving what is still
 * needed, references to archived records, and the clean-up that follows from the retention
 * periods. The last one also writes to the store directly and moves the service's clock forward.
 */
import { expect, test } from 'vitest';
import type { SupportSetupCalls } from '#contracts/support/setup-calls.ts';
import type { SupportCalls } from '#contracts/support/support-calls.ts';
import { receiveMessage } from '#service/areas/support/customer/customer-messages.ts';
import { visitorArrives } from '#service/areas/support/customer/customer-visits.ts';
import {
  conversationsOf,
  identitiesOf,
  messagesOf,
  ticketsOf,
  visitsOf,
} from '#service/areas/support/desk-records.ts';
import { attachmentsOf } from '#service/areas/support/inbox/attachments.ts';
import { supportId } from '#service/areas/support/sample/sample-setup.ts';
import { changeTicket } from '#service/areas/support/tickets.ts';
import { DAY_MS } from '#service/frame/clock.ts';
import { startTestService } from '#service/testing/test-service.ts';

/**
 * A valid inbox without references, members or the default flag; tests spread it and change just
 * the field they are about.
 */
const SALES = {
  name: 'Sales',
  description: '',
  brand: '',
  defaultQueueId: null,
  isDefault: false,
  memberUserIds: [],
};

/**
 * Starts a service anew for the calling test, so archived records and a moved clock do not reach
 * the next one.
 */
async function start() {
  const service = await startTestService();
  return {
    service,
    desk: (await service.signIn('owner')).calls<SupportCalls & SupportSetupCalls>(),
  };
}

test('a new default takes the place of the old, which an open settings form cannot undo unseen', async () => {
  const { desk } = await start();
  const seen = await desk('GET support/settings')();
  const { id } = await desk('POST support/inboxes')({ ...SALES, isDefault: true });
  const defaults = async () =>
    (await desk('GET support/inboxes')()).filter(({ isDefault }) => isDefault);
  expect(await defaults()).toMatchObject([{ id }]);
  // A default cannot simply be switched off: `SALES` carries `isDefault: false`, and the refusal
  // keeps the desk from being left without a default inbox.
  await expect(desk('PUT support/inboxes/:id')(id, { ...SALES, version: 1 })).rejects.toMatchObject(
    {
      code: 'DEFAULT_INBOX',
    },
  );
  // `seen` was read before the default moved, and the move raised the version of the settings, so
  // this older copy is refused.
  await expect(desk('PUT support/settings')(seen)).rejects.toMatchObject({
    code: 'VERSION_CONFLICT',
  });

  // The same old values with the current version are accepted. They still name the earlier default
  // inbox, so this time the default moves back knowingly.
  await desk('PUT support/settings')({
    ...seen,
    version: (await desk('GET support/settings')()).version,
  });
  expect(await defaults()).toMatchObject([{ id: supportId('inbox care') }]);
});

// Each row gives the kind of record, the sample's name for it and the code expected. The billing
// queue is there for its open tickets, the others for being a default or being in use.
test.each([
  ['inboxes', 'inbox care', 'DEFAULT_INBOX'],
  ['queues', 'queue general', 'DEFAULT_QUEUE'],
  ['queues', 'queue billing', 'QUEUE_NOT_EMPTY'],
  ['slas', 'sla standard', 'DEFAULT_SLA'],
  ['business-hours', 'hours studio', 'HOURS_IN_USE'],
] as const)('among %s, "%s" is not archived: %s', async (kind, name, code) => {
  const { desk } = await start();
  await expect(desk(`POST support/${kind}/:id/archive`)(supportId(name))).rejects.toMatchObject({
    code,
  });
});

test('a reference to what was archived may stay, but not be made; strangers are no members', async () => {
  const { desk } = await start();
  const defaultSlaId = supportId('sla billing');
  await desk('POST support/slas/:id/archive')(defaultSlaId);
  const billing = (await desk('GET support/queues')()).find(
    (queue) => queue.defaultSlaId === defaultSlaId,
  );
  if (!billing) throw new Error('The sample has no queue with that policy.');

  // Goes through although the SLA is archived, because the reference is the one already stored.
  // This write also raises the queue's version, which makes `billing` stale for the next call.
  await desk('PUT support/queues/:id')(billing.id, { ...billing, name: 'Accounts' });
  await expect(desk('PUT support/queues/:id')(billing.id, billing)).rejects.toMatchObject({
    code: 'VERSION_CONFLICT',
  });
  // Sent as a new queue, the same body has no earlier record to excuse the archived SLA.
  await expect(desk('POST support/queues')(billing)).rejects.toMatchObject({
    code: 'INVALID_REFERENCE',
  });
  await expect(
    desk('POST support/inboxes')({ ...SALES, memberUserIds: ['nobody'] }),
  ).rejects.toMatchObject({
    code: 'INVALID_MEMBER',
  });
});

test('by the settings, a resolved ticket closes, and old visits and closed messages go', async () => {
  const { service, desk } = await start();
  const periods = { autoCloseDays: 3, messageRetentionDays: 30, visitorRetentionDays: 7 };
  await desk('PUT support/settings')({ ...(await desk('GET support/settings')()), ...periods });
  // Prepares two conversations and one visit in a single transaction. The first ticket is resolved
  // and the second stays open, so that the two messages, equally old, can be told apart later.
  const { resolved, open, visit, ticketId } = await service.store.transaction(() => {
    const write = (handle: string) =>
      receiveMessage(service, {
        channelId: supportId('channel email'),
        from: { handle },
        body: 'Hello',
        file: { name: 'a.txt', mimeType: 'text/plain', contentBase64: 'aGk=' },
      });
    const resolved = write('a@a.example');
    const { ticketId } = conversationsOf(service).get(resolved.conversationId);
    changeTicket(service, ticketsOf(service).get(ticketId), { status: 'resolved' });
    const page = { url: 'https://www.sample.example', title: 'Home' };
    const visit = visitorArrives(service, {
      widgetId: supportId('widget website'),
      from: { handle: 'b' },
      page,
    });
    return { resolved, open: write('b@a.example'), visit, ticketId };
  });
  // Moves on by the days given, counted from the last call, then tells the status of the resolved
  // ticket and whether the visit, its message and the open ticket's message still exist.
  const after = async (days: number) => {
    await service.clock.advance(days * DAY_MS);
    const kept = [
      visitsOf(service).find(visit?.id ?? ''),
      messagesOf(service).find(resolved.id),
      messagesOf(service).find(open.id),
    ];
    return [ticketsOf(service).get(ticketId).status, ...kept.map(Boolean)];
  };
  // The steps add up to days 2, 4, 8 and 31. Day 4 is past the 3 days for closing, day 8 past the
  // 7 for visits, and day 31 past the 30 for messages; the message of the open ticket stays
  // throughout.
  expect(await after(2)).toEqual(['resolved', true, true, true]);
  expect(await after(2)).toEqual(['closed', true, true, true]);
  expect(await after(4)).toEqual(['closed', false, true, true]);
  expect(await after(23)).toEqual(['closed', false, false, true]);
  // The file sent with the message must go along with it.
  expect(attachmentsOf(service).where({ conversationId: resolved.conversationId })).toEqual([]);
  // Who only looked at the website is forgotten by name, too.
  const known = (handle: string) => identitiesOf(service).count({ handle });
  expect([known('b'), known('b@a.example')]).toEqual([0, 1]);
});
