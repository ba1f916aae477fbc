/*
 * Tests routing from single rule conditions up to the dealing of conversations among agents.
 * Conditions and business hours are checked by calling the functions directly; the other tests
 * send customer messages and use the calls of signed-in members. They build on the sample queues,
 * rules and agents, and on the ticket as it stands right after a message was received.
 */
import { expect, test } from 'vitest';
import type { ConversationCalls } from '#contracts/support/conversation-calls.ts';
import type { RoutingCondition } from '#contracts/support/routing.ts';
import type { SupportRuleCalls } from '#contracts/support/rule-calls.ts';
import type { SupportCalls } from '#contracts/support/support-calls.ts';
import { receiveMessage } from '#service/areas/support/customer/customer-messages.ts';
import { conversationsOf, ticketsOf } from '#service/areas/support/desk-records.ts';
import { supportId } from '#service/areas/support/sample/sample-setup.ts';
import { businessHoursOf, queuesOf } from '#service/areas/support/setup-records.ts';
import { samplePerson } from '#service/sample/people.ts';
import { startTestService } from '#service/testing/test-service.ts';
import { areHoursOpen } from './choosing-queue.ts';
import { applyRules } from './rule-matching.ts';

/**
 * The low position puts a new rule before the sample ones, and stopProcessing then keeps those
 * from adding anything. The test of adding up rules relies on both.
 */
const RULE = { name: 'Rule', position: 5, enabled: true, stopProcessing: true, conditions: [] };
const BILLING = supportId('queue billing');

async function start() {
  const service = await startTestService();
  const deskOf = async (key: 'owner' | 'support' | 'admin') =>
    (await service.signIn(key)).calls<ConversationCalls & SupportCalls & SupportRuleCalls>();
  function write(body: string) {
    // A random handle makes every message come from a new customer, so each one opens its own
    // conversation.
    const from = { handle: crypto.randomUUID() };
    const sent = receiveMessage(service, { channelId: supportId('channel web'), from, body });
    return ticketsOf(service).get(conversationsOf(service).get(sent.conversationId).ticketId);
  }
  return { service, deskOf, write, desk: await deskOf('owner') };
}

test.each<[RoutingCondition['field'], RoutingCondition['op'], string | boolean, boolean]>([
  ['channel', 'is_not', 'web', false],
  ['widget_id', 'is_not', 'another', true],
  ['domain', 'ends_with', 'myshop.example', true],
  ['domain', 'ends_with', 'shop.example', false],
  ['domain', 'is', 'myshop.example', false],
  ['business_hours', 'closed', 'office', true],
  ['business_hours', 'closed', 'archived', false],
  ['known_customer', 'is', false, true],
  ['keyword', 'contains', 'استرداد', true],
  ['brand', 'is', 'CEDAR', true],
])('%s %s %s: %s', (field, op, value, holds) => {
  const rule = { ...RULE, id: 'r', version: 1, conditions: [{ field, op, value }], actions: {} };
  // No widgetId is given, so the 'widget_id' row also shows that is_not holds for an absent value.
  const { matched } = applyRules([rule], {
    channel: 'web',
    domain: 'www.MyShop.example',
    brand: 'Cedar',
    knownCustomer: false,
    text: 'أريد اِسْتِرداد المبلغ',
    // Only 'office' is known to be closed. Undefined for other ids stands for archived hours,
    // which must not count as closed.
    isOpen: (id) => (id === 'office' ? false : undefined),
  });
  expect(matched.length === 1).toBe(holds);
});

test('hours are read in their own zone, to the minute, and closed dates count', async () => {
  const { service } = await start();
  const id = supportId('hours studio');
  businessHoursOf(service).update(id, { closedDates: ['2027-01-04'] });
  // Only the time is replaced; the rest of the clock is kept, and after does nothing, so no timer
  // is started.
  const isOpenAt = (time: string) =>
    areHoursOpen(
      {
        ...service,
        clock: { ...service.clock, now: () => Date.parse(time), after: () => () => {} },
      },
      id,
    );
  // The first two times are a minute apart and straddle the opening. On the 4th the closed date
  // applies, as the same hour on the 5th is open.
  const times = ['01T04:59Z', '01T05:00Z', '01T08:30Z', '02T06:00Z', '04T06:00Z', '05T06:00Z'];
  expect(times.map((time) => isOpenAt(`2027-01-${time}`))).toEqual([
    false,
    true,
    false,
    false,
    false,
    true,
  ]);
});

test('a new conversation gets what the matching rules add up to, until one stops', async () => {
  const { desk, write } = await start();
  // Two rules match here, one on the leak and one on the refund, and their tags are joined in rule
  // order.
  expect(write('A leak! I want a refund.')).toMatchObject({
    queueId: BILLING,
    slaId: supportId('sla billing'),
    priority: 'urgent',
    tags: ['repair', 'refund'],
  });

  const { id } = await desk('POST support/routing-rules')({
    ...RULE,
    actions: { priority: 'low' },
  });
  // The new rule has no conditions, matches first and stops, so the tag for the leak is missing.
  expect(write('A leak!')).toMatchObject({ priority: 'low', tags: [] });
  // Dropping the first entry removes the new rule, which makes the order incomplete and must give
  // a conflict.
  const others = (await desk('GET support/routing-rules')()).slice(1).map((rule) => rule.id);
  await expect(desk('POST support/routing-rules/reorder')({ ids: others })).rejects.toMatchObject({
    status: 409,
  });
  // Now last, the new rule is reached after the one on the leak, so both are matched and its
  // priority is the one that holds.
  await desk('POST support/routing-rules/reorder')({ ids: [...others, id] });
  expect(
    await desk('POST support/routing-rules/test')({
      channel: 'web',
      knownCustomer: false,
      text: 'leak',
    }),
  ).toMatchObject({
    matched: [others[0], id],
    priority: 'low',
    fallback: { queueId: supportId('queue general') },
  });
});

test('agents who are online get conversations by the queue’s mode, up to its capacity', async () => {
  const { service, desk, deskOf, write } = await start();
  const [support, admin] = [samplePerson('support').accountId, samplePerson('admin').accountId];
  // Sends that many refund messages and gives the holder each one got on arrival, or null.
  const holders = (count: number) =>
    Array.from({ length: count }, () => write('refund').assignee?.userId ?? null);
  const agents = [await deskOf('support'), await deskOf('admin')];
  for (const agent of agents) await agent('POST support/agents/me')({ status: 'offline' });
  expect(holders(1)).toEqual([null]);

  // What waited since last night is handed out by whoever comes in.
  for (const agent of agents) await agent('POST support/agents/me')({ status: 'online' });
  // Nothing is left to examine, because coming online has already handed out what waited.
  expect(await desk('POST support/reroute')({ queueId: BILLING })).toMatchObject({ examined: 0 });

  const load = async (id: string) =>
    (await desk('GET support/agents')()).find(({ userId }) => userId === id)?.activeCount ?? 0;
  // With loads of 2 and 1 the capacity is 4, which makes 8 places. Three more messages bring the
  // total to 6, so 'least_busy' must end at 3 each. Two places are then left, and the last of the
  // next three messages finds none.
  const capacityPerAgent = (await load(support)) + (await load(admin)) + 1;
  queuesOf(service).update(BILLING, { capacityPerAgent });
  holders(capacityPerAgent - 1);
  expect(await load(support)).toBe(await load(admin));
  expect(holders(3).at(-1)).toBeNull();

  // The high capacity takes load out of the matter: two messages go to different agents and the
  // third returns to the first.
  queuesOf(service).update(BILLING, { routingMode: 'round_robin', capacityPerAgent: 500 });
  const [first, second, third] = holders(3);
  expect([new Set([first, second]), third]).toEqual([new Set([support, admin]), first]);

  queuesOf(service).update(BILLING, { routingMode: 'manual' });
  // The one examined is the message that found no room above; in a manual queue it is counted but
  // not assigned.
  expect(await desk('POST support/reroute')({ queueId: BILLING })).toEqual({
    examined: 1,
    assigned: 0,
    manual: 1,
    waiting: 0,
  });
});

test('a transferred conversation is dealt to a colleague in its new queue', async () => {
  const { deskOf, write } = await start();
  const [priya, omar] = [await deskOf('support'), await deskOf('admin')];
  await priya('POST support/agents/me')({ status: 'online' });
  const transfer = (body: string) =>
    priya('POST support/conversations/:id/transfer')(write(body).conversationId ?? '', {
      queueId: BILLING,
    });
  // Priya is online herself, yet what she transfers must not come straight back to her; with no
  // colleague there it waits.
  expect((await transfer('Where is my invoice?')).assignee).toBeNull();
  await omar('POST support/agents/me')({ status: 'online' });
  expect((await transfer('And mine?')).assignee?.userId).toBe(samplePerson('admin').accountId);
});
