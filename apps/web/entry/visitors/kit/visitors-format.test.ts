/*
 * Checks how counts and times read in English, including missing and unreadable values.
 */
import { expect, test } from 'vitest';
import { visitorsFormat } from './visitors-format.ts';

const { count, dateTime } = visitorsFormat('en');

// The first count is beyond what a number holds exactly, so rounding on the way would show.
test.each([
  ['12345678901234567891', '12,345,678,901,234,567,891'],
  ['', '—'],
  [null, '—'],
  ['n/a', 'n/a'],
  [0, '0'],
])('the count %s reads %s', (value, text) => {
  expect(count(value)).toBe(text);
});

test('a time is told in the zone asked for, else in that of the device', () => {
  // Kolkata is 5:30 ahead of UTC, so 07:00 becomes 12:30.
  const moment = '2024-06-01T07:00:00Z';
  expect(dateTime(moment, 'Asia/Kolkata')).toMatch(/^Jun 1, 2024, 12:30\sPM$/);
  expect(dateTime(moment, 'Nowhere/Land')).toBe(dateTime(moment));
  expect(dateTime('soon')).toBe('—');
});
