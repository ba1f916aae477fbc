import { DAY_MS, HOUR_MS, MINUTE_MS } from '#contracts/durations.ts';
import type { Language } from '#contracts/language.ts';
import {
  formatByteSize,
  formatDateTime,
  formatWorkDateTime,
  localeOf,
} from '#rules/texts/formats.ts';

const NOTHING = '—';

type Time = string | null | undefined;

const clock = inBoth(
  (locale) =>
    new Intl.DateTimeFormat(locale === 'en' ? 'en-GB' : locale, {
      hour: '2-digit',
      minute: '2-digit',
      hourCycle: 'h23',
    }),
);
const shortDistance = inBoth(
  (locale) => new Intl.RelativeTimeFormat(locale, { numeric: 'auto', style: 'short' }),
);
const longDistance = inBoth((locale) => new Intl.RelativeTimeFormat(locale, { numeric: 'auto' }));

export function formatSupportRelativeTime(
  time: Time,
  language: Language,
  now = Date.now(),
): string {
  const ms = read(time);
  if (ms === null) return '';
  if (Math.abs(ms - now) >= 30 * DAY_MS)
    return formatDateTime(time, language, { dateStyle: 'medium' });
  return shortDistance(language).format(...distanceOf(ms - now));
}

/** With the weekday, unless it is today. */
export function formatClockTime(time: Time, language: Language, now = Date.now()): string {
  const ms = read(time);
  if (ms === null) return '';
  const isToday = new Date(ms).toDateString() === new Date(now).toDateString();
  const day = isToday ? '' : `${formatDateTime(ms, language, { weekday: 'short' })} `;
  return day + clock(language).format(ms);
}

export function formatDue(time: Time, language: Language, now = Date.now()): string {
  const ms = read(time);
  if (ms === null || Math.abs(ms - now) >= 45 * DAY_MS) return formatWorkDateTime(time, language);
  return longDistance(language).format(...distanceOf(ms - now));
}

export function formatSupportNumber(
  value: number | null | undefined,
  language: Language,
  maximumFractionDigits = 0,
): string {
  return value?.toLocaleString(localeOf(language), { maximumFractionDigits }) ?? NOTHING;
}

export function formatSupportFileSize(bytes: number | null, language: Language): string {
  return bytes === null || !Number.isFinite(bytes) ? '' : formatByteSize(bytes, language);
}

function distanceOf(ms: number): [number, Intl.RelativeTimeFormatUnit] {
  const size = Math.abs(ms);
  if (size < MINUTE_MS) return [0, 'minute'];
  if (size < HOUR_MS) return [Math.round(ms / MINUTE_MS), 'minute'];
  return size < DAY_MS ? [Math.round(ms / HOUR_MS), 'hour'] : [Math.round(ms / DAY_MS), 'day'];
}

function read(time: Time): number | null {
  const ms = Date.parse(time ?? '');
  return Number.isNaN(ms) ? null : ms;
}

/** Making a format is slow, and a thread shows hundreds of times. */
function inBoth<Format>(make: (locale: string) => Format): (language: Language) => Format {
  const made: Partial<Record<Language, Format>> = {};
  return (language) => {
    made[language] ??= make(localeOf(language));
    return made[language];
  };
}
