/*
 * Pins down how amounts, dates, durations, counts and sizes are written in English and Arabic,
 * including the dash or fallback for input that cannot be read.
 */
import { expect, test, vi } from 'vitest';
import {
  countOf,
  countryName,
  formatByteSize,
  formatCount,
  formatMediumDate,
  formatMinorUnits,
  formatMinutes,
  formatPercent,
  formatWorkDate,
} from './formats.ts';
import { formatRelativeTime } from './relative-time.ts';

// Decimals follow the currency: none for JPY, three for KWD. The long amount exceeds what a number
// holds exactly, so it is passed as a string. Fractions and lower-case codes return the amount as
// it came.
test.each([
  [599, 'USD', '$5.99'],
  [-5, 'USD', '-$0.05'],
  ['0', 'USD', '$0.00'],
  [1250, 'JPY', '¥1,250'],
  [1250, 'KWD', 'KWD\u00a01.250'],
  ['900719925474099312345', 'USD', '$9,007,199,254,740,993,123.45'],
  [12.5, 'USD', '12.5'],
  [599, 'usd', '599'],
  ['', 'USD', '—'],
  [null, 'USD', '—'],
])('%s minor units of %s read %s', (amount, currency, text) => {
  expect(formatMinorUnits(amount, currency, 'en')).toBe(text);
});

test('what names no country has no name', () => {
  const names = ['IQ', 'iq', 'QQ', '1', null].map((code) => countryName(code, 'en'));
  expect(names).toEqual(['Iraq', 'Iraq', undefined, undefined, undefined]);
});

// Midnight UTC is still the evening before in Los Angeles, while a bare day must not shift.
test.each([
  ['2027-03-01', 'Mar 1, 2027'],
  ['2027-03-01T00:00:00Z', 'Feb 28, 2027'],
  ['soon', '—'],
  ['', '—'],
])('west of Greenwich, %s reads %s', (value, text) => {
  vi.stubEnv('TZ', 'America/Los_Angeles');
  expect(formatMediumDate(value, 'en')).toBe(text);
});

// 36 hours are 2160 minutes, which leave a rest of 720 by days but none by hours. Zero skips the
// larger units.
test.each([
  [0, 'en', '0 minutes'],
  [90, 'en', '90 minutes'],
  [36 * 60, 'en', '36 hours'],
  [24 * 60, 'en', '1 day'],
  [48 * 60, 'ar', 'يومان'],
  [null, 'en', '—'],
] as const)('%s minutes read in %s as %s', (minutes, language, text) => {
  expect(formatMinutes(minutes, language)).toBe(text);
});

// 10,752 bytes are 10.5 KB; from ten upwards no decimal is kept, giving 11. GB is the last unit,
// so 2 ** 41 stays at 2,048.
test.each([
  [formatWorkDate('2024-03-09T22:00:00Z', 'en'), 'Mar 9, 2024'],
  [formatWorkDate('2024-03-09', 'ar', { day: 'numeric', month: 'long' }), '9 مارس'],
  [formatWorkDate('tomorrow', 'en'), '—'],
  [formatCount(12_345, 'ar'), '12,345'],
  [countOf(1200, 'goals', 'en'), '1,200 goals'],
  [countOf(1, 'goals', 'en'), '1 goal'],
  [countOf(1, 'in progress', 'en'), '1 in progress'],
  [countOf('3/11', 'المهام', 'ar'), 'المهام: 3/11'],
  [formatPercent(0, 'en'), '0%'],
  [formatPercent(null, 'en'), '—'],
  [formatByteSize(null, 'en'), '0 B'],
  [formatByteSize('1536', 'ar'), '1.5 KB'],
  [formatByteSize(10_752, 'en'), '11 KB'],
  [formatByteSize(2 ** 41, 'en'), '2,048 GB'],
  [formatByteSize('many', 'en'), '—'],
])('%s is written %s', (written, expected) => expect(written).toBe(expected));

// A time ahead of the clock also reads as "this minute", and one 30 days back as a date.
test.each([
  ['2024-05-11T12:00:00Z', 'this minute'],
  ['2024-05-10T11:59:10Z', 'this minute'],
  ['2024-05-10T11:55:20Z', '5 minutes ago'],
  ['2024-05-09T11:00:00Z', 'yesterday'],
  ['2024-04-10T12:00:00Z', 'Apr 10, 2024'],
  ['never', '—'],
])('at noon on 10 May, %s is "%s"', (timestamp, expected) => {
  vi.setSystemTime('2024-05-10T12:00:00Z');
  expect(formatRelativeTime(timestamp, 'en')).toBe(expected);
});
