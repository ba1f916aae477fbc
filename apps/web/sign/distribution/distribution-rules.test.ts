/*
 * Checks how a stored end becomes a day in the form and how that day becomes an end again.
 */
import { expect, test } from 'vitest';
import { endDayOf, endOf } from './distribution-rules.ts';

test('an end stays while its day does, and is otherwise the last second of the local day', () => {
  const loaded = '2031-03-04T10:00:00.000Z';
  expect(endOf(endDayOf(loaded), loaded)).toBe(loaded);
  // Months count from zero here, so 3 is April; a local date on both sides keeps this true in any
  // time zone.
  expect(endOf('2031-04-01', loaded)).toBe(new Date(2031, 3, 1, 23, 59, 59).toISOString());
  expect(endOf('', loaded)).toBeNull();
});
