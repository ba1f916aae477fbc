import { DAY_MS, HOUR_MS, MINUTE_MS } from '#contracts/durations.ts';
import type { Language } from '#contracts/language.ts';
import { formatWorkDate, localeOf } from '#rules/texts/formats.ts';

const UNITS = [
  { unit: 'minute', ms: MINUTE_MS, belowMs: HOUR_MS },
  { unit: 'hour', ms: HOUR_MS, belowMs: DAY_MS },
  { unit: 'day', ms: DAY_MS, belowMs: 30 * DAY_MS },
] as const;

/** "5 minutes ago", "yesterday"; from thirty days on, the date. The future counts as now. */
export function formatRelativeTime(timestamp: string, language: Language): string {
  const agoMs = Date.now() - Date.parse(timestamp);
  const scale = UNITS.find(({ belowMs }) => agoMs < belowMs);
  if (!scale) return formatWorkDate(timestamp, language);
  const format = new Intl.RelativeTimeFormat(localeOf(language), { numeric: 'auto' });
  return format.format(agoMs < MINUTE_MS ? 0 : -Math.round(agoMs / scale.ms), scale.unit);
}
