import { clamp } from '#rules/office/geometry/plane.ts';

/** From the cheapest to the richest rendering. */
export const QUALITY_TIERS = ['low', 'medium', 'high', 'ultra'] as const;

export type QualityTier = (typeof QUALITY_TIERS)[number];

export function lowerTier(tier: QualityTier): QualityTier {
  return QUALITY_TIERS[QUALITY_TIERS.indexOf(tier) - 1] ?? tier;
}

export function higherTier(tier: QualityTier): QualityTier {
  return QUALITY_TIERS[QUALITY_TIERS.indexOf(tier) + 1] ?? tier;
}

export function cappedTier(tier: QualityTier, cap: QualityTier): QualityTier {
  return QUALITY_TIERS.indexOf(tier) < QUALITY_TIERS.indexOf(cap) ? tier : cap;
}

/** By nearest rank, so always one of the values; 0 when there are none. */
export function percentile(values: readonly number[], p: number): number {
  const rank = Math.ceil((p * values.length) / 100);
  return values.toSorted((a, b) => a - b)[clamp(rank - 1, 0, values.length - 1)] ?? 0;
}
