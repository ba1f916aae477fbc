/*
 * Pins down how typed text becomes a number: rounding at whole steps, clamping to both limits,
 * fractions kept for smaller steps, and undefined for words or blanks.
 */
import { expect, test } from 'vitest';
import { numberTyped } from './number-rules.ts';

test.each([
  { text: '7.6', limits: { max: 120 }, number: 8 },
  { text: '500', limits: { max: 120 }, number: 120 },
  { text: '6', limits: { min: 320, max: 800 }, number: 320 },
  { text: '1.25', limits: { min: 0.8, max: 3, step: 0.1 }, number: 1.25 },
  { text: 'ten', limits: {}, number: undefined },
  { text: ' ', limits: {}, number: undefined },
])('"$text" counts as $number', ({ text, limits, number }) => {
  expect(numberTyped(text, limits)).toBe(number);
});
