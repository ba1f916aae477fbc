/*
 * Runs the ticket desk through a started test service, using the calls a signed-in member makes,
 * and checks status changes, lists, figures, the export and the greeting of website visitors. The
 * tests that need a service start one for themselves, then build on their own earlier steps: a
 * change returns the version that the next change must send. Visits and the export are driven
 * directly on the service.
 */
import { expect, test } from 'vitest';
import { addDays } from '#contracts/calendar-days.ts';
import type { AnalyticsCalls } from '#contracts/support/analytics-calls.ts';
import type { TicketCalls } from '#contracts/support/ticket-calls.ts';
import type { WebsiteVisitorCalls } from '#contracts/support/visitor-calls.ts';
import { localDay, percentile } from '#service/areas/support/analytics/averages.ts';
import { visitorArrives, visitorLeaves } from '#service/areas/support/customer/customer-visits.ts';
import { conversationsOf, messagesOf } from '#service/areas/support/desk-records.ts';
import { supportId } from '#service/areas/support/sample/sample-setup.ts';
import { queuesOf } from '#service/areas/support/setup-records.ts';
import { onBehalfOf } from '#service/directory/members.ts';
import { timestamp } from '#service/frame/clock.ts';
import { type SampleKey, samplePerson } from '#service/sample/people.ts';
import { refused } from '#service/testing/refused.ts';
import { startTestService } from '#service/testing/test-service.ts';
import { exportTickets } from './ticket-lists.ts';

async function startDesk() {
  const service = await startTestService();
  const as = async (key: SampleKey) =>
    (await service.signIn(key)).calls<TicketCalls & AnalyticsCalls & WebsiteVisitorCalls>();
  const [agent, owner] = [await as('support'), await as('owner')];
  const create = (subject: string) => agent('POST support/tickets')({ subject });
  return { service, agent, owner, create };
}

test('a change needs the version, the right and a way from the present status', async () => {
  const { agent, owner, create } = await startDesk();
  const { id, version } = await create('Lamp');
  const change = agent('PATCH support/tickets/:id');
  await refused(change(id, { version: version - 1, priority: 'high' }), 'VERSION_CONFLICT');
  // The refused changes below reuse one version, so they also show that a refusal saves nothing: a
  // saved change would raise the version and turn the next answer into VERSION_CONFLICT.
  await refused(change(id, { version, status: 'closed' }), 'INVALID_TRANSITION');
  await refused(change(id, { version, slaId: null }), 'FORBIDDEN');
  await refused(change(id, { version, queueId: 'gone' }), 'INVALID_REFERENCE');
  await refused(change(id, { version, addTags: ['two words'] }), 'VALIDATION_ERROR');
  // Both spellings come down to the same tag, so a single 'vip' is stored.
  const resolved = await change(id, { version, status: 'resolved', addTags: ['#VIP', 'vip'] });
  expect(resolved.tags).toEqual(['vip']);
  const closed = await change(id, { version: resolved.version, status: 'closed' });
  const reopening = { version: closed.version, status: 'open' } as const;
  // The owner is refused as well, which shows that the closed status bars the way here and not a
  // lacking right.
  await refused(owner('PATCH support/tickets/:id')(id, reopening), 'INVALID_TRANSITION');
});

test('a bulk change answers for each ticket; lists, figures and export agree with it', async () => {
  const { service, owner, create } = await startDesk();
  const today = localDay(timestamp(service.clock));
  const figures = () => owner('GET support/analytics')({ from: today, to: today });
  // Taken before the tickets exist, because the figures may already count others; later checks
  // compare with these.
  const before = await figures();
  // The leading equals sign makes a spreadsheet read the subject as a formula, which the export
  // must prevent.
  const [lamp, twin] = [await create('=Lamp'), await create('Twin')];
  await owner('POST support/tickets/:id/merge')(twin.id, { targetTicketId: lamp.id });
  const { results } = await owner('POST support/tickets/bulk')({
    ticketIds: [twin.id, 'gone', lamp.id],
    change: { status: 'resolved' },
  });
  // The merged twin and the unknown id fail by themselves; the ticket after them is still resolved
  // and has no code.
  expect(results.map(({ code }) => code)).toEqual(['INVALID_TRANSITION', 'NOT_FOUND', undefined]);

  const list = owner('GET support/tickets');
  expect((await list({ q: `#${lamp.number}` })).items).toMatchObject([{ status: 'resolved' }]);
  const { totals, daily, byQueue } = await figures();
  expect(totals.openTickets).toBe((await list({ open: true })).items.length);
  expect(totals.unassigned).toBe((await list({ open: true, unassigned: true })).items.length);
  // Two tickets were created but one is added here: the merged twin does not count as resolved,
  // though it does count as created below.
  expect(totals.resolved).toBe(before.totals.resolved + 1);
  expect(daily).toEqual([
    { day: today, created: (before.daily[0]?.created ?? 0) + 2, resolved: totals.resolved },
  ]);
  expect(byQueue.reduce((sum, { open }) => sum + open, 0)).toBe(totals.openTickets);
  await refused(
    owner('GET support/analytics')({ from: today, to: addDays(today, 367) }),
    'VALIDATION_ERROR',
  );

  // The export goes by UTC days, so the day is cut from the stored time and not taken from
  // localDay.
  const day = lamp.createdAt.slice(0, 10);
  const exportedTo = (key: SampleKey, from = day, to = day) => {
    const reader = onBehalfOf(service, samplePerson(key).accountId);
    return reader && exportTickets(reader, { from, to });
  };
  // The apostrophe before the equals sign keeps the cell plain text; the status column follows the
  // subject.
  expect(exportedTo('owner')).toMatch(/'=Lamp"?,resolved/);
  expect(exportedTo('owner', addDays(day, -9), addDays(day, -1))).not.toContain('=Lamp');
});

// Sorted as numbers, 10, 9, 1, 2 has 2 and 9 in the middle, so 5.5; sorted as text it would give
// 6. Between 0 and 100 the 95th percentile is interpolated.
test.each([
  [[], 50, null],
  [[10, 9, 1, 2], 50, 5.5],
  [[0, 100], 95, 95],
])('of %j, percentile %i is %s', (values, percent, expected) => {
  expect(percentile(values, percent)).toBe(expected);
});

test('one agent greets a visitor, once, and only while they are there', async () => {
  const { service, agent, owner } = await startDesk();
  const page = { url: 'https://www.sample.example', title: 'Home' };
  const arrival = { widgetId: supportId('widget website'), from: { handle: 'dana' }, page };
  const id = (await service.store.transaction(() => visitorArrives(service, arrival)))?.id ?? '';
  const greet = (who: typeof agent, clientId: string) =>
    who('POST support/visitors/:id/message')(id, { body: 'Hello', clientId });
  // Sets a mode that deals conversations out, so that the null aiState below means something: had
  // an AI agent held the conversation, taking it would leave 'handed_off'.
  queuesOf(service).update(supportId('queue general'), { routingMode: 'least_busy' });
  const { conversationId } = await greet(agent, 'first');
  // Not dealt to the AI Employee first, and taken from it.
  expect(conversationsOf(service).get(conversationId).aiState).toBeNull();
  await refused(greet(owner, 'second'), 'VISITOR_IN_CONVERSATION');
  await service.store.transaction(() => visitorLeaves(service, id));
  // The same clientId gets the same conversation back although the visitor has left; a new one is
  // refused, and one message remains.
  expect(await greet(agent, 'first')).toEqual({ conversationId });
  await refused(greet(agent, 'third'), 'VISITOR_OFFLINE');
  expect(messagesOf(service).count({ conversationId })).toBe(1);
});
