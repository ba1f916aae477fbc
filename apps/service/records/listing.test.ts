/*
 * Checks which queries find a customer, by name or by telephone number, and which near misses must
 * not.
 */
import { expect, test } from 'vitest';
import { matchesQuery } from './listing.ts';

test.each([
  '+971 4 555 0160',
  '+97145550160',
  '0097145550160',
  '04 555 0160',
  '(04) 555-0160',
  '5550160',
  '٥٥٥٠١٦٠',
  'Rossi, Elena',
  '“Rossi”',
])('"%s" finds a customer', (query) => {
  expect(matchesQuery(['Elena Rossi', '+971 4 555 0160'], query)).toBe(true);
});

test('a number that was written down without its country is found by all that a telephone shows', () => {
  // Without their prefixes, the asked 971505550177 ends with the known 505550177, which is enough.
  expect(matchesQuery(['050 555 0177'], '+971 50 555 0177')).toBe(true);
});

test.each(['5550161', '0160 Rosa', '45550'])('"%s" finds nobody else', (query) => {
  expect(matchesQuery(['Elena Rossi', '+971 50 555 0160'], query)).toBe(false);
});
