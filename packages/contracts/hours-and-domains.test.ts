/*
 * Checks the rules for weekly hours, website domains and time zones at their edges. The first two
 * tests are tables with one rule to a row, and the last one also replaces the platform's own list
 * of zones.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { domainSchema } from './domain-names.ts';
import { supportTimeZones } from './time-zones.ts';
import { checkIntervals, type HoursInterval, timeZoneSchema } from './weekly-hours.ts';

// Intervals may come unsorted, may touch at 12:00 and may end at 24:00. Five are too many even
// when none overlap.
test.each([
  ['12:00-24:00 09:00-12:00', null],
  ['09:00-13:00 12:00-17:00', 'overlap'],
  ['10:00-09:00 25:00-26:00', 'order'],
  ['9:00-17:00', 'time'],
  ['01:00-02:00 02:00-03:00 03:00-04:00 04:00-05:00 05:00-06:00', 'count'],
])('the hours %s have the problem %s', (day, problem) => {
  const intervals = day.split(' ').map((interval) => interval.split('-') as HoursInterval);
  expect(checkIntervals(intervals)).toBe(problem);
});

// The schema normalizes before it checks, so a pasted address loses its scheme and path first. A
// port needs two digits at least, and the last row has 5 × 50 + 4 = 254 characters, one above the
// limit.
test.each([
  [' HTTPS://Shop.Example.com/a?b=1 ', 'shop.example.com'],
  ['http://localhost:80/', 'localhost:80'],
  ['*.example.com:8443', '*.example.com:8443'],
  ['متجر.السعودية', undefined],
  ['xn--mgbf8ah.xn--mgberp4a5d4ar', 'xn--mgbf8ah.xn--mgberp4a5d4ar'],
  ['localhost:8', undefined],
  ['intranet', undefined],
  ['-shop.example.com', undefined],
  ['example.c0m', undefined],
  [`${'abcd.'.repeat(50)}abcd`, undefined],
])('the domain %s is stored as %s', (typed, stored) => {
  // A refused domain leaves data undefined, which is what those rows expect.
  expect(domainSchema.safeParse(typed).data).toBe(stored);
});

test('every zone on offer is accepted, and a platform without a list still has some', () => {
  expect(supportTimeZones().filter((zone) => !timeZoneSchema.safeParse(zone).success)).toEqual([]);
  const list = vi.spyOn(Intl, 'supportedValuesOf').mockReturnValue([]);
  // Registered before the next check, so the real list comes back even when that check fails.
  onTestFinished(() => list.mockRestore());
  expect(supportTimeZones().join(' ')).toBe(
    'Asia/Baghdad Asia/Riyadh Asia/Dubai UTC Europe/London',
  );
});
