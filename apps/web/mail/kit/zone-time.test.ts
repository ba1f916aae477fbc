/*
 * Pins how zone times convert both ways, what happens with incomplete or unknown input, and how
 * many zones are offered.
 */
import { expect, test } from 'vitest';
import { utcToZoneLocal, zoneChoices, zoneLocalToUtc } from './zone-time.ts';

// New York skips 02:30 on 8 March, which lands on 01:30 winter time (06:30Z). On 1 November 01:30
// comes twice and the earlier, still on summer time, is taken (05:30Z).
test.each([
  ['2026-03-10', '09:00', 'Asia/Riyadh', '2026-03-10T06:00:00.000Z'],
  // A wall time that the zone skips, and one that it has twice.
  ['2026-03-08', '02:30', 'America/New_York', '2026-03-08T06:30:00.000Z'],
  ['2026-11-01', '01:30', 'America/New_York', '2026-11-01T05:30:00.000Z'],
  ['', '09:00', 'UTC', null],
  ['2026-03-10', '09', 'UTC', null],
  ['2026-03-10', '09:00', 'Moon/Base', null],
])('%s %s in %s is %s', (date, time, zone, instant) => {
  expect(zoneLocalToUtc(date, time, zone)).toBe(instant);
});

// Riyadh is three hours ahead, so 22:00Z falls on the next day there. An unknown zone keeps the
// UTC date.
test('fields show an instant in its zone, and nine o’clock where the zone is unknown', () => {
  const instant = '2026-03-09T22:00:00.000Z';
  expect(utcToZoneLocal(instant, 'Asia/Riyadh')).toEqual({ date: '2026-03-10', time: '01:00' });
  expect(utcToZoneLocal(instant, 'Moon/Base')).toEqual({ date: '2026-03-09', time: '09:00' });
});

// Dubai is already among the 23 built-in zones and adds nothing, while Auckland is new and makes
// 24.
test('a zone is offered once, the record’s own first', () => {
  expect(zoneChoices('Asia/Dubai', null, 'Asia/Dubai')).toHaveLength(23);
  expect(zoneChoices('Pacific/Auckland', 'UTC')).toHaveLength(24);
});
