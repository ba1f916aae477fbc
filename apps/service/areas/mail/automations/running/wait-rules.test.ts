/*
 * Checks when waits end and when the next e-mail may go, with fixed moments in place of a clock.
 */
import { expect, test } from 'vitest';
import { endOfWait, nextSendTime } from './wait-and-frequency-rules.ts';

/**
 * Reads a time without a zone as UTC, so both `now` and `ends` below are in UTC even where the
 * wait is in local time.
 */
const at = (time: string) => Date.parse(`${time}:00Z`);

test.each([
  { wait: { minutes: 90 }, now: '2026-06-15T10:00', zone: 'UTC', ends: '2026-06-15T11:30' },
  {
    wait: { until: '09:00' },
    now: '2026-06-15T05:00',
    zone: 'Asia/Riyadh',
    ends: '2026-06-15T06:00',
  },
  {
    wait: { until: '09:00' },
    now: '2026-06-15T06:00',
    zone: 'Asia/Riyadh',
    ends: '2026-06-15T06:00',
  },
  {
    wait: { until: '09:00' },
    now: '2026-06-15T06:01',
    zone: 'Asia/Riyadh',
    ends: '2026-06-16T06:00',
  },
  // The clocks go forward in the night between.
  {
    wait: { until: '09:00' },
    now: '2026-03-28T12:00',
    zone: 'Europe/Berlin',
    ends: '2026-03-29T07:00',
  },
])('a wait of $wait that begins at $now in $zone ends at $ends', ({ wait, now, zone, ends }) => {
  expect(endOfWait({ id: 's', type: 'wait', ...wait }, at(now), zone)).toBe(at(ends));
});

// The limit is two a day and three a week. In the third case the second newest, 20:00 on the 14th,
// frees the day at 20:00 on the 15th; in the last the third newest, from the 10th, holds until the
// 17th.
test.each([
  { sent: [], next: '2026-06-15T12:00' },
  { sent: ['2026-06-15T08:00'], next: '2026-06-15T12:00' },
  { sent: ['2026-06-14T20:00', '2026-06-15T08:00'], next: '2026-06-15T20:00' },
  { sent: ['2026-06-10T08:00', '2026-06-12T08:00', '2026-06-13T08:00'], next: '2026-06-17T08:00' },
])('after e-mails at $sent the next may go at $next', ({ sent, next }) => {
  const limit = { maxPerDay: 2, maxPerWeek: 3 };
  expect(nextSendTime(sent.map(at), limit, at('2026-06-15T12:00'))).toBe(at(next));
});
