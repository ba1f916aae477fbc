/*
 * Formats times, numbers and file sizes for the support pages, with a fixed answer for values that
 * are absent or cannot be read. Times pass through `read` first, and the sign of their distance to
 * `now` tells past from future.
 */
import { DAY_MS } from '#contracts/durations.ts';
import type { Language } from '#contracts/language.ts';
import {
  formatByteSize,
  formatDateTime,
  formatWorkDateTime,
  localeOf,
} from '#rules/texts/formats.ts';
import { formatDistance } from '#rules/texts/relative-time.ts';

const NOTHING = '—';

type Time = string | null | undefined;

const CLOCK = { hour: '2-digit', minute: '2-digit', hourCycle: 'h23' } as const;

export function formatSupportRelativeTime(
  time: Time,
  language: Language,
  now = Date.now(),
): string {
  const ms = read(time);
  if (ms === null) return '';
  // 29 days away still reads as a distance, 30 days or more as a date, in either direction.
  if (Math.abs(ms - now) >= 30 * DAY_MS)
    return formatDateTime(time, language, { dateStyle: 'medium' });
  return formatDistance(ms - now, language, 'short');
}

/** With the weekday, unless it is today. */
export function formatClockTime(time: Time, language: Language, now = Date.now()): string {
  const ms = read(time);
  if (ms === null) return '';
  // Compares calendar days in the browser's time zone, not 24 hours: at 00:10, a time of 23:50
  // already gets its weekday.
  const isToday = new Date(ms).toDateString() === new Date(now).toDateString();
  const day = isToday ? '' : `${formatDateTime(ms, language, { weekday: 'short' })} `;
  return day + formatDateTime(ms, language, CLOCK);
}

export function formatDue(time: Time, language: Language, now = Date.now()): string {
  const ms = read(time);
  if (ms === null || Math.abs(ms - now) >= 45 * DAY_MS) return formatWorkDateTime(time, language);
  return formatDistance(ms - now, language);
}

export function formatSupportNumber(
  value: number | null | undefined,
  language: Language,
  maximumFractionDigits = 0,
): string {
  // Only null and undefined give the dash; 0 is shown as a number.
  return value?.toLocaleString(localeOf(language), { maximumFractionDigits }) ?? NOTHING;
}

export function formatSupportFileSize(bytes: number | null, language: Language): string {
  return bytes === null || !Number.isFinite(bytes) ? '' : formatByteSize(bytes, language);
}

function read(time: Time): number | null {
  // `Date.parse` gives NaN for an absent or malformed time, which would slip through the
  // comparisons above; null makes callers handle it.
  const ms = Date.parse(time ?? '');
  return Number.isNaN(ms) ? null : ms;
}
