/*
 * Pins the counts that the leave dialog shows: first the working days between two dates, both ends
 * included, then the part of them that one year's balance pays for.
 */
import { expect, test, vi } from 'vitest';
import { countChargedDays, countWorkingDays } from './leave-preview.ts';

const MON_TO_FRI = ['mon', 'tue', 'wed', 'thu', 'fri'] as const;

// 6 March 2026 is a Friday. Up to Monday the 30th that makes 1 + 5 + 5 + 5 + 1 = 17; of the two
// holidays one is a Sunday, so only one day goes.
test.each([
  { first: '2026-03-06', last: '2026-03-06', count: 1 },
  { first: '2026-03-06', last: '2026-03-06', workdays: ['sun', 'thu'] as const, count: 0 },
  { first: '2026-03-06', last: '2026-03-30', count: 17 },
  { first: '2026-03-06', last: '2026-03-30', holidays: ['2026-03-08', '2026-03-09'], count: 16 },
  { first: '2026-03-06', last: '2026-03-02', count: 0 },
  { first: '2026-03-06', last: '', count: 0 },
])('$first to $last has $count working days', ({ first, last, count, ...view }) => {
  const { workdays = MON_TO_FRI, holidays } = view;
  expect(countWorkingDays(first, last, { workdays: [...workdays], holidays })).toBe(count);
});

test.each([
  { first: '2026-12-30', year: '2026', charged: 2 },
  { first: '2027-01-04', year: '2026', charged: 0 },
  { first: '2026-12-30', year: undefined, charged: 3 },
])('from $first to 5 January, $year pays for $charged days', ({ first, year, charged }) => {
  // With the clock in 2027, the case without a year counts 1, 4 and 5 January: 3 days.
  vi.setSystemTime('2027-01-02');
  expect(countChargedDays(first, '2027-01-05', { workdays: [...MON_TO_FRI], year })).toBe(charged);
});
