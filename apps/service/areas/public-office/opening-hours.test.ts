/*
 * Pins the edges of a window: its start counts, its end does not, and one that runs past midnight
 * belongs to the day it began.
 */
import { expect, test } from 'vitest';
import { isOpenAt } from './opening-hours.ts';

// 2 March 2026 is a Monday, and Dubai is four hours ahead.
test.each([
  ['09:00', '17:00', '2026-03-02T05:00Z', true],
  ['09:00', '17:00', '2026-03-02T04:59Z', false],
  ['09:00', '17:00', '2026-03-02T13:00Z', false],
  ['09:00', '17:00', '2026-03-03T06:00Z', false],
  ['00:00', '23:59', '2026-03-02T19:59Z', true],
  ['22:00', '02:00', '2026-03-02T21:00Z', true],
  ['22:00', '02:00', '2026-03-01T21:00Z', false],
])('Mondays from %s to %s, at %s open is %s', (start, end, moment, isOpen) => {
  // Sunday 21:00Z is Monday 01:00 in Dubai, where Sunday's window would count.
  const hours = { timezone: 'Asia/Dubai', windows: [{ days: ['mon' as const], start, end }] };
  expect(isOpenAt(hours, Date.parse(moment))).toBe(isOpen);
});
