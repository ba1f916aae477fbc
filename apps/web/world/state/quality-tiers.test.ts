/*
 * Checks the ends of the tier list, where a step returns the tier itself, and the rank arithmetic
 * of the percentile.
 */
import { expect, test } from 'vitest';
import { cappedTier, higherTier, lowerTier, percentile, QUALITY_TIERS } from './quality-tiers.ts';

test('tiers step without leaving their range', () => {
  expect(QUALITY_TIERS.map(lowerTier)).toEqual(['low', 'low', 'medium', 'high']);
  expect(QUALITY_TIERS.map(higherTier)).toEqual(['medium', 'high', 'ultra', 'ultra']);
  expect(QUALITY_TIERS.map((tier) => cappedTier(tier, 'medium'))).toEqual([
    'low',
    'medium',
    'medium',
    'medium',
  ]);
});

test('a percentile is the value of nearest rank', () => {
  // Ranks for three values are 3, 2 and 0; rank 0 is clamped to the smallest value.
  expect([95, 50, 0].map((p) => percentile([50, 9, 30], p))).toEqual([50, 30, 9]);
  expect(
    percentile(
      Array.from({ length: 20 }, (_, index) => index + 1),
      95,
    ),
  ).toBe(19);
  // No index of an empty list holds a value, so the fallback 0 answers.
  expect(percentile([], 95)).toBe(0);
});
