/*
 * Holds the small sums behind the analytics: local days, minutes, percentiles, averages and
 * counts. Percentiles and averages give null for an empty list, so that nothing measured differs
 * from zero.
 */
import { dayInZone, deviceTimeZone } from '#contracts/time-zones.ts';
import { MINUTE_MS } from '#service/frame/clock.ts';

/**
 * Read once on loading; a later change of zone is not noticed.
 */
const ZONE = deviceTimeZone();

/** Periods are the member's days, and the member sits at this machine. */
export function localDay(time: string): string {
  return dayInZone(time, ZONE);
}

export function minutesBetween(from: string, to: string): number {
  // Fractions are kept, and a reversed pair gives a negative number.
  return (Date.parse(to) - Date.parse(from)) / MINUTE_MS;
}

/** Between two values it lies in proportion. Null without values. */
export function percentile(values: readonly number[], percent: number): number | null {
  const sorted = values.toSorted((one, other) => one - other);
  // For 10, 20 and 40 at 95 percent the place is 1.9, which gives 20 + 20 × 0.9 = 38.
  const place = ((sorted.length - 1) * percent) / 100;
  const [below, above] = [sorted[Math.floor(place)], sorted[Math.ceil(place)]];
  return below === undefined || above === undefined ? null : below + (above - below) * (place % 1);
}

export function median(values: readonly number[]): number | null {
  return percentile(values, 50);
}

export function average(values: readonly number[]): number | null {
  return values.length > 0 ? values.reduce((sum, value) => sum + value) / values.length : null;
}

export function countOf<Item>(items: readonly Item[], counts: (item: Item) => unknown): number {
  return items.filter(counts).length;
}
