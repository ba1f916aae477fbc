/*
 * Pins down the edges of the period and figure helpers: where a range starts, where a duration
 * changes its unit and when a rate has no value.
 */
import { expect, test } from 'vitest';
import { SUPPORT_TEXTS, type SupportText } from '#support/support-texts.ts';
import { formatDuration, ratePercent } from './figure-formats.ts';
import { periodInForce } from './period.ts';

const s: SupportText = (key, values) => SUPPORT_TEXTS.text('en', key, values);

// The two custom ranges from 2025-01-01 end 366 and 367 days later, one on each side of the limit.
test.each([
  ['', '', '', '2025-02-23'],
  ['30', '', '', '2025-01-31'],
  ['custom', '2025-01-01', '2026-01-02', '2025-01-01'],
  ['custom', '2025-01-01', '2026-01-03', undefined],
  ['custom', '2025-01-02', '2025-01-01', undefined],
  ['custom', '2025-02-30', '2025-03-05', undefined],
])('range "%s" from "%s" to "%s" starts on %s', (range, from, to, start) => {
  expect(periodInForce({ range, from, to }, '2025-03-01').period?.from).toBe(start);
});

// The unit is chosen before rounding, so 59.96 stays in minutes though it reads as 60.
test.each([
  [null, '—'],
  [-5, '0 min'],
  [59.96, '60 min'],
  [90, '1.5 h'],
  [2879, '48 h'],
  [2880, '2 d'],
])('%s minutes read %s', (minutes, text) => {
  expect(formatDuration(minutes, 'en', s)).toBe(text);
});

test('a rate needs something to divide by, and is not capped', () => {
  expect([ratePercent(30, 20), ratePercent(3, 0)]).toEqual([150, null]);
});
