import { DAY_MS, HOUR_MS, MINUTE_MS } from '#contracts/durations.ts';
import type { Language } from '#contracts/language.ts';
import { formatMediumDate, localeOf } from '#rules/texts/formats.ts';

const UNITS = [
  { unit: 'day', ms: DAY_MS },
  { unit: 'hour', ms: HOUR_MS },
  { unit: 'minute', ms: MINUTE_MS },
] as const;

type Length = 'long' | 'short';

/** "in 5 minutes", "yesterday". Less than a minute, either way, is "this minute". */
export function formatDistance(fromNowMs: number, language: Language, length: Length = 'long') {
  const scale = UNITS.find(({ ms }) => Math.abs(fromNowMs) >= ms);
  const count = scale ? Math.round(fromNowMs / scale.ms) : 0;
  return distanceFormat(language, length).format(count, scale?.unit ?? 'minute');
}

/** "5 minutes ago", "yesterday"; from thirty days on, the date. The future counts as now. */
export function formatRelativeTime(timestamp: string, language: Language): string {
  const agoMs = Date.now() - Date.parse(timestamp);
  if (agoMs < 30 * DAY_MS) return formatDistance(-Math.max(0, agoMs), language);
  return formatMediumDate(timestamp, language);
}

/** Making a format is slow, and a long list shows hundreds of times. */
const formats = new Map<string, Intl.RelativeTimeFormat>();

function distanceFormat(language: Language, style: Length): Intl.RelativeTimeFormat {
  const key = `${language} ${style}`;
  const options = { numeric: 'auto', style } as const;
  const format = formats.get(key) ?? new Intl.RelativeTimeFormat(localeOf(language), options);
  formats.set(key, format);
  return format;
}
