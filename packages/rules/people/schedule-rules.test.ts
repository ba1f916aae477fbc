import { expect, test } from 'vitest';
import {
  copyToWorkingDays,
  DEFAULT_WEEK,
  hasBadSlots,
  withSlotAdded,
  workingDaysOf,
} from './schedule-rules.ts';

const slots = (...spans: string[]) =>
  spans.map((span) => ({ start: span.slice(0, 5), end: span.slice(6) }));

test.each([
  { spans: ['12:00-17:00', '09:00-12:00'], isBad: false },
  { spans: ['09:00-13:00', '12:00-17:00'], isBad: true },
  { spans: ['17:00-09:00'], isBad: true },
  { spans: ['23:59-23:59'], isBad: true },
])('$spans are bad: $isBad', ({ spans, isBad }) => {
  expect(hasBadSlots({ ...DEFAULT_WEEK, sun: slots(...spans) })).toBe(isBad);
});

test.each([
  ['09:00-17:00', '18:00-21:00'],
  ['09:00-22:30', '23:30-23:59'],
  ['09:00-23:30', '23:59-23:59'],
])('after %s comes %s', (last, next) => {
  expect(withSlotAdded(slots(last))).toEqual(slots(last, next));
});

test('copying a day leaves days off as they are', () => {
  const mon = slots('08:00-12:00', '14:00-18:00');
  const week = copyToWorkingDays({ ...DEFAULT_WEEK, mon }, 'mon');
  expect([week.fri, workingDaysOf(week)]).toEqual([mon, ['mon', 'tue', 'wed', 'thu', 'fri']]);
});
