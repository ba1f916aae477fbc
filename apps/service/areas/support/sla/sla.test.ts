/*
 * Checks the SLA from counting business hours to states, alarms and the choice of policy. The
 * table tests call dueAfter directly. The others open a ticket on a test service and move its
 * clock, so that a state changes through the scheduled alarm and not through a call from the test.
 * Times in the tables are UTC, while the opening hours are local to Berlin.
 */
import { expect, test } from 'vitest';
import { WEEKDAYS } from '#contracts/calendar-days.ts';
import type { SupportSetupCalls } from '#contracts/support/setup-calls.ts';
import type { Priority } from '#contracts/support/tickets.ts';
import type { Span } from '#contracts/weekly-hours.ts';
import { notificationsFor } from '#service/areas/notifications/notifications.ts';
import { dueAfter, type OpeningHours } from '#service/areas/support/business-hours.ts';
import { ticketEventsOf, ticketsOf } from '#service/areas/support/desk-records.ts';
import { supportId } from '#service/areas/support/sample/sample-setup.ts';
import { slasOf } from '#service/areas/support/setup-records.ts';
import {
  changeTicket,
  openTicket,
  saveTicket,
  type TicketChanges,
} from '#service/areas/support/tickets.ts';
import { DAY_MS, MINUTE_MS, timestamp } from '#service/frame/clock.ts';
import { samplePerson } from '#service/sample/people.ts';
import { startTestService } from '#service/testing/test-service.ts';

/**
 * Takes day and time in March 2025, such as '03T05:00' for Monday the 3rd at five, UTC.
 */
const at = (time: string) => Date.parse(`2025-03-${time}:00Z`);
/**
 * Monday's spans stand in the wrong order on purpose, so dueAfter may not rely on a sorted
 * schedule. Berlin is one hour ahead of UTC until 30 March, then two.
 */
const BERLIN: OpeningHours = {
  timezone: 'Europe/Berlin',
  schedule: {
    mon: [
      ['13:00', '17:00'],
      ['09:00', '12:00'],
    ],
    fri: [['22:00', '24:00']],
  },
  closedDates: ['2025-03-10'],
};

// Past midnight: 22:30 UTC on Friday the 7th is 23:30 in Berlin, which leaves 30 minutes. Monday
// the 10th is closed, so the other 30 run on Friday the 14th from 22:00, or 21:00 UTC, and end at
// 21:30 UTC. Over the change of clocks, Monday's 09:00 is already 07:00 UTC, which gives 07:30.
test.each<[string, string, number, string, Span[]?]>([
  ['before opening', '03T05:00', 60, '03T09:00'],
  ['up to closing', '03T10:00', 60, '03T11:00'],
  ['over lunch', '03T10:30', 60, '03T12:30'],
  ['past midnight and a closed date', '07T22:30', 60, '14T21:30'],
  ['over the change of clocks', '28T22:30', 60, '31T07:30'],
  ['around a stop', '03T08:00', 60, '03T13:30', [[at('03T08:30'), at('03T13:00')]]],
])('business hours count %s', (_, start, minutes, due, stops) => {
  expect(dueAfter(at(start), minutes, BERLIN, stops)).toBe(at(due));
});

test('hours that never open give no due time', () => {
  expect(dueAfter(at('03T08:00'), 1, { ...BERLIN, schedule: {} })).toBeNull();
});

const EVERY_DAY = Object.fromEntries(WEEKDAYS.map((day) => [day, [['00:00', '24:00']]]));

/**
 * Adds a policy for urgent tickets beside the standard one, before the ticket is opened, so that
 * the priority decides between them.
 */
async function startTicket(priority: Priority = 'normal') {
  const service = await startTestService();
  const { id, number } = await service.store.transaction(() => {
    const standard = slasOf(service).get(supportId('sla standard'));
    slasOf(service).save({ ...standard, id: 'urgent', priority: 'urgent', isDefault: false });
    const queueId = supportId('queue general');
    return openTicket(service, { subject: 'Lamp', channelType: 'email', queueId, priority });
  });
  // Reads the record anew at each call, since the alarm replaces it while the clock moves.
  const ticket = () => ticketsOf(service).get(id);
  const change = (changes: TicketChanges) =>
    service.store.transaction(() => changeTicket(service, ticket(), changes));
  async function stateAfter(minutes: number) {
    await service.clock.advance(minutes * MINUTE_MS);
    return ticket().sla.state;
  }
  return { service, id, number, ticket, change, stateAfter };
}

test('an unanswered ticket goes at risk and breaches by itself, each told once', async () => {
  const { service, id, number, ticket, change, stateAfter } = await startTicket();
  // The awaits run in order, at 47, 48 and 60 minutes. The warning falls at 48 and the response
  // target at 60.
  expect([await stateAfter(47), await stateAfter(1), await stateAfter(12)]).toEqual([
    'healthy',
    'at_risk',
    'breached',
  ]);
  // The alarm's saves must not raise the version, or an agent's edit would conflict with a change
  // nobody made.
  expect(ticket().version).toBe(1);
  expect((await change({ status: 'resolved' })).sla.state).toBe('breached');
  const types = ticketEventsOf(service)
    .where({ ticketId: id }, { orderBy: 'at' })
    .map(({ type }) => type);
  // Resolving works out the SLA again, yet the passed marks are not told twice, because the clock
  // remembers them in `told`.
  expect(types).toEqual(['created', 'sla_at_risk', 'sla_breached', 'status_changed']);
  const kinds = notificationsFor(service, samplePerson('support').accountId)
    .filter(({ title }) => title === `#${number} Lamp`)
    .map(({ kind }) => kind);
  expect(kinds.sort()).toEqual(['support_sla_breach', 'support_sla_risk']);
});

test('an answer ends the risk; waiting and being resolved do not count', async () => {
  const { service, ticket, change, stateAfter } = await startTicket();
  // Of use only while the clock runs: a paused ticket has no due time, and this gives NaN.
  const due = () => Date.parse(ticket().sla.resolutionDueAt ?? '');
  const firstDue = due();
  await stateAfter(50);
  // The answer comes at minute 50, after the warning at 48 but before the target at 60. The
  // response marks no longer run, so at minute 80 the ticket is healthy.
  const sla = { ...ticket().sla, firstResponseAt: timestamp(service.clock) };
  await service.store.transaction(() => saveTicket(service, { ...ticket(), sla }));
  expect(await stateAfter(30)).toBe('healthy');
  await change({ status: 'waiting' });
  expect(await stateAfter(3 * 1440)).toBe('paused');
  await change({ status: 'resolved' });
  expect(await stateAfter(1440)).toBe('met');
  await change({ status: 'open' });
  // Three days waiting and one resolved make a single stop of four days, since resolving a paused
  // ticket keeps the moment at which it first stopped.
  expect(due()).toBe(firstDue + 4 * DAY_MS);
  // The 80 minutes before the pause and these 2800 make 2880 running minutes.
  expect(await stateAfter(2800)).toBe('breached');
});

test('a day closed afterwards stops the clocks of open tickets, and of no finished ones', async () => {
  const { service, ticket, change } = await startTicket();
  const owner = (await service.signIn('owner')).calls<SupportSetupCalls>();
  const hours = { timezone: 'UTC', schedule: EVERY_DAY, closedDates: [], name: 'Shop' };
  const { id, version } = await owner('POST support/business-hours')(hours);
  // Must come before the ticket gets this policy, because its clock copies the targets at that
  // moment.
  await service.store.transaction(() =>
    slasOf(service).update('urgent', { useBusinessHours: true, businessHoursId: id }),
  );
  await change({ slaId: 'urgent' });
  const due = Date.parse(ticket().sla.resolutionDueAt ?? '');
  // Tomorrow's date in UTC, the zone of these hours. Closing that whole day moves the due time by
  // exactly one day.
  const closedDates = [timestamp(service.clock, DAY_MS).slice(0, 10)];
  const close = owner('PUT support/business-hours/:id');
  const closed = await close(id, { ...hours, version, closedDates });
  expect(Date.parse(ticket().sla.resolutionDueAt ?? '')).toBe(due + DAY_MS);
  await change({ status: 'resolved' });
  // Opens the day again after the ticket is finished. A finished ticket keeps the hours it had, so
  // a later change still finds the extra day.
  await close(id, { ...hours, version: closed.version });
  expect(Date.parse((await change({ priority: 'high' })).sla.resolutionDueAt ?? '')).toBe(
    due + DAY_MS,
  );
});

test('the policy follows priority and queue until somebody chooses one', async () => {
  const { ticket, change } = await startTicket('urgent');
  expect(ticket().slaId).toBe('urgent');
  expect((await change({ priority: 'low' })).slaId).toBe(supportId('sla standard'));
  expect((await change({ queueId: supportId('queue billing') })).slaId).toBe(
    supportId('sla billing'),
  );
  // No policy is a choice as well. It differs from the usual one, so the move to urgent leaves it
  // null.
  await change({ slaId: null });
  expect(await change({ priority: 'urgent' })).toMatchObject({
    slaId: null,
    sla: { state: 'none' },
  });
});
