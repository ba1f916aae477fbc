/*
 * Pins down the arithmetic of calendar days and the conversion between a zone's local time and
 * UTC. The rows are chosen where naive arithmetic goes wrong: leap days, turns of the year, and
 * days on which clocks change.
 */
import { expect, test } from 'vitest';
import { addDays, daysBetween, isDay, todayIso, weekdayOf } from './calendar-days.ts';
import { endOfDay, isoToZonedLocal, zonedLocalToIso } from './time-zones.ts';

// The last row spans the night in which European clocks go forward: 47 hours there, yet still two
// days.
test.each([
  ['2024-12-31', 1, '2025-01-01'],
  ['2024-03-01', -1, '2024-02-29'],
  ['2025-03-29', 2, '2025-03-31'],
])('%s and %i days is %s', (from, count, to) => {
  expect(addDays(from, count)).toBe(to);
  expect(daysBetween(from, to)).toBe(count);
});

test('days are read as the calendar has them', () => {
  expect(['2024-02-29', '2025-02-29', '2025-2-1', ''].filter(isDay)).toEqual(['2024-02-29']);
  // The Date is built from local parts, with months counted from 0, so this holds in whatever zone
  // the tests run.
  expect(todayIso(new Date(2025, 0, 5, 23, 59))).toBe('2025-01-05');
  expect(weekdayOf('2025-01-05')).toBe(0);
});

// 02:30 comes twice in Berlin on 26 October, at 00:30 and 01:30 UTC; the later one is expected. An
// unknown zone is read as UTC.
test.each([
  ['2025-07-01T09:00', 'Asia/Baghdad', '2025-07-01T06:00:00.000Z'],
  ['2025-03-30T01:30', 'Europe/Berlin', '2025-03-30T00:30:00.000Z'],
  ['2025-10-26T02:30', 'Europe/Berlin', '2025-10-26T01:30:00.000Z'],
  ['2025-07-01T09:00', 'Nowhere/Land', '2025-07-01T09:00:00.000Z'],
])('%s in %s is %s, and back', (local, zone, iso) => {
  expect(zonedLocalToIso(local, zone)).toBe(iso);
  expect(isoToZonedLocal(iso, zone)).toBe(local);
});

// Only the day is kept, not a direction: Berlin moves on to 03:00, New York back to 01:30.
test.each([
  ['Santiago', '2025-09-07T00:00', 'America/Santiago', '2025-09-07T01:00'],
  ['Havana', '2025-03-09T00:30', 'America/Havana', '2025-03-09T01:30'],
  ['Berlin', '2025-03-30T02:00', 'Europe/Berlin', '2025-03-30T03:00'],
  ['New York', '2025-03-09T02:30', 'America/New_York', '2025-03-09T01:30'],
])('a time that the clocks of %s skip stays on its day', (_, local, zone, shown) => {
  expect(isoToZonedLocal(zonedLocalToIso(local, zone) ?? '', zone)).toBe(shown);
});

// The New York day has 23 hours, so it ends at the summer offset of four hours, not the five it
// began with.
test.each([
  ['Auckland', '2026-06-08', 'Pacific/Auckland', '2026-06-08T11:59:59.999Z'],
  ['New York', '2026-03-08', 'America/New_York', '2026-03-09T03:59:59.999Z'],
])('a day in %s lasts until its end', (_, day, zone, end) => {
  expect(endOfDay(day, zone)).toBe(end);
});

test.each(['2025-13-01T09:00', '2025-02-30T09:00', '2025-07-01 09:00'])(
  '%s is no time',
  (local) => {
    // 30 February must give null, not roll over into March.
    expect(zonedLocalToIso(local, 'UTC')).toBeNull();
  },
);
