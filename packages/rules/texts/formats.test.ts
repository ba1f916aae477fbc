import { afterEach, expect, test, vi } from 'vitest';
import { countryName, formatMediumDate, formatMinorUnits, formatMinutes } from './formats.ts';

afterEach(() => vi.unstubAllEnvs());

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

test.each([
  ['2027-03-01', 'Mar 1, 2027'],
  ['2027-03-01T00:00:00Z', 'Feb 28, 2027'],
  ['soon', '—'],
  ['', '—'],
])('west of Greenwich, %s reads %s', (value, text) => {
  vi.stubEnv('TZ', 'America/Los_Angeles');
  expect(formatMediumDate(value, 'en')).toBe(text);
});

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
