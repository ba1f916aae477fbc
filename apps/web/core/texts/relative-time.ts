/*
 * Words a point in time by its distance from now, in the finest unit that fits.
 */
import type { Language } from '#contracts/language.ts';
import { formatMediumDate } from './formats.ts';

const MINUTE_MS = 60_000;
const HOUR_MS = 60 * MINUTE_MS;
const DAY_MS = 24 * HOUR_MS;

const UNITS = [
  { unit: 'minute', ms: MINUTE_MS, belowMs: HOUR_MS },
  { unit: 'hour', ms: HOUR_MS, belowMs: DAY_MS },
  { unit: 'day', ms: DAY_MS, belowMs: 30 * DAY_MS },
] as const;

/** "5 minutes ago", "yesterday"; from thirty days on, the date. */
export function formatRelativeTime(timestamp: string, language: Language): string {
  const fromNowMs = Date.parse(timestamp) - Date.now();
  // Units run from small to large, so the first match is the finest. An unreadable timestamp gives
  // NaN, matches none and goes to the date formatter.
  const scale = UNITS.find(({ belowMs }) => Math.abs(fromNowMs) < belowMs);
  if (!scale) return formatMediumDate(timestamp, language);
  const format = new Intl.RelativeTimeFormat(`${language}-u-nu-latn`, { numeric: 'auto' });
  // Cutting towards zero turns 90 seconds ago into -1 minute, and 40 seconds ago into 0, "this
  // minute".
  return format.format(Math.trunc(fromNowMs / scale.ms), scale.unit);
}
