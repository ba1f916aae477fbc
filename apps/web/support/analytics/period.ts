/*
 * Settles which days the analytics cover, turning a range name into a pair of ISO days, or into
 * null when custom dates do not hold.
 */
import { addDays, daysBetween, isDay, todayIso } from '#contracts/calendar-days.ts';
import type { Period } from '#contracts/support/analytics.ts';
import { MAX_RANGE_DAYS } from '#contracts/support/support-limits.ts';

export const RANGE_PRESETS = ['today', '7', '30', 'custom'] as const;
export type RangePreset = (typeof RANGE_PRESETS)[number];

export function presetRange(preset: Exclude<RangePreset, 'custom'>, today = todayIso()): Period {
  // Both ends count, so '7' goes back only 6 days.
  return { from: preset === 'today' ? today : addDays(today, 1 - Number(preset)), to: today };
}

export function validRange(from: string, to: string): boolean {
  // The plain string comparison orders dates correctly only in year-month-day form, so isDay has
  // to come first.
  return isDay(from) && isDay(to) && from <= to && daysBetween(from, to) <= MAX_RANGE_DAYS;
}

/** What the address asks for. An invalid custom period is none. */
export function periodInForce({ range, from, to }: Period & { range: string }, today: string) {
  // An empty or unknown range counts as '7'.
  const preset = RANGE_PRESETS.find((one) => one === range) ?? '7';
  if (preset !== 'custom') return { preset, period: presetRange(preset, today) };
  return { preset, period: validRange(from, to) ? { from, to } : null };
}
