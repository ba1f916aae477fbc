/*
 * Pins down how typed money is read, how stored amounts are shown, and how sums and decimal digits
 * per currency are worked out. Expected amounts are strings of minor units, several of them too
 * large for an exact floating-point number.
 */
import { expect, test } from 'vitest';
import {
  currencyExponent,
  currencyExponentMap,
  formatMoney,
  parseMoneyToMinor,
  sumByCurrency,
} from './money.ts';

// The digits of the currency decide an unclear separator: "1.234" is 1234 whole units with two
// digits, but 1 and 234 thousandths with three. Decimals beyond the limit are refused even when
// zero, as in "12.0" with none.
test.each<readonly [string, number, string | null]>([
  ['12.5', 2, '1250'],
  ['.5', 2, '50'],
  ['5.', 2, '500'],
  ['0.00', 2, '0'],
  ['007.10', 2, '710'],
  ['١٫٥', 2, '150'],
  ['١٬٢٣٤', 0, '1234'],
  ['۱۲', 0, '12'],
  ["1'234\u00a0567", 0, '1234567'],
  ['99,90', 2, '9990'],
  ['1 234,50 €', 2, '123450'],
  ['1.234', 2, '123400'],
  ['1.234', 3, '1234'],
  ['1,234', 3, '1234000'],
  ['1,5', 0, null],
  ['1234567890123456789012345.678', 3, '1234567890123456789012345678'],
  ['12.0', 0, null],
  ['1', 5, null],
  ['1', 2.5, null],
  ...['1.2345', '-1', '10%', '1e3', '1.2.3', '.', '', ' '].map((text) => [text, 2, null] as const),
])('"%s" typed with %s digits is %s', (text, exponent, minor) => {
  expect(parseMoneyToMinor(text, exponent)).toBe(minor);
});

// All of these have three digits. "12,500" is twelve and a half beside TND, but twelve thousand
// five hundred beside KWD.
test.each([
  ['TND', '12,500', '12500'],
  ['LYD', '1.250,500', '1250500'],
  ['TND', '12.500', '12500'],
  ['KWD', '12,500', '12500000'],
])('beside %s, "%s" is %s', (currency, text, minor) => {
  expect(parseMoneyToMinor(text, 3, currency)).toBe(minor);
});

// Unreadable amounts and lower-case codes come back unchanged. IQD drops its decimals only when
// they are all zero.
test.each([
  [null, 'USD', undefined, '—'],
  ['12a', 'USD', undefined, '12a'],
  ['1050', 'usd', undefined, '1050'],
  ['-5', 'USD', undefined, '-$0.05'],
  ['1200', 'JPY', undefined, '¥1,200'],
  ['5000', 'IQD', 3, 'IQD\u00a05'],
  ['5250', 'IQD', 3, 'IQD\u00a05.250'],
  ['1234567890123456789012345', 'USD', 2, '$12,345,678,901,234,567,890,123.45'],
])('%s of %s with %s digits reads %s', (amount, currency, exponent, text) => {
  expect(formatMoney(amount, currency, 'en', exponent)).toBe(text);
});

test('Arabic reads the figure before its currency, whatever letters that has', () => {
  const texts = ['USD', 'AED'].map((currency) => formatMoney('1250', currency, 'ar'));
  // The expected texts contain invisible direction marks and non-breaking spaces, which an edit
  // must keep.
  expect(texts).toEqual(['\u200f12.50\u00a0⁨US$⁩', '\u200f12.50\u00a0⁨د.إ.⁩\u200f']);
});

test('sums stay per currency and exact, and leave out what cannot be read', () => {
  const items = ['USD 9007199254740993', 'EUR 1', 'USD 2', 'usd 7', 'EUR 1.5', 'AED 4', 'AED -4']
    .map((item) => item.split(' '))
    .map(([currency = '', amount = '']) => ({ currency, amount }));
  // "usd" and "1.5" are skipped, and AED is absent because 4 and -4 cancel out.
  expect(sumByCurrency(items)).toEqual([
    { currency: 'EUR', amount: '1' },
    { currency: 'USD', amount: '9007199254740995' },
  ]);
});

test('the company’s digits hold where they are possible ones', () => {
  const exponents = currencyExponentMap([
    { code: 'USD', minor_exponent: 0 },
    { code: 'KWD', minor_exponent: 7 },
  ]);
  // 0 is accepted for USD. 7 is above the highest exponent allowed, so KWD falls back to its usual
  // 3, and the unknown ZZZ to 2.
  expect(['USD', 'KWD', 'ZZZ'].map((code) => currencyExponent(code, exponents))).toEqual([0, 3, 2]);
});
