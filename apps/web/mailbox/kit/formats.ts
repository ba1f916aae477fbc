/*
 * Turns times and byte counts into short texts for the mailbox, leaving the wording of dates to
 * the shared formatters.
 */
import type { Language } from '#contracts/language.ts';
import { formatDateTime, formatTime } from '#rules/texts/formats.ts';

type Time = string | null | undefined;

const KB = 1024;
const MB = 1024 * KB;
const MEDIUM_DATE = { dateStyle: 'medium' } as const;

export function formatListDate(time: Time, language: Language, now = new Date()): string {
  // A missing time becomes an invalid date, which matches neither today nor this year and so falls
  // through to the medium style.
  const date = new Date(time ?? Number.NaN);
  if (date.toDateString() === now.toDateString()) {
    return formatTime(time, language);
  }
  const isThisYear = date.getFullYear() === now.getFullYear();
  const style = isThisYear ? ({ month: 'short', day: 'numeric' } as const) : MEDIUM_DATE;
  return formatDateTime(time, language, style);
}

export function formatMonth(time: Time, language: Language): string {
  return formatDateTime(time, language, { month: 'long', year: 'numeric' });
}

export function formatSize(bytes: number): string {
  if (!Number.isFinite(bytes) || bytes < 0) return '—';
  if (bytes < KB) return `${bytes} B`;
  if (bytes < MB) return `${Math.round(bytes / KB)} KB`;
  // One decimal below 10 MB, none from there on: 1,572,864 bytes give "1.5 MB".
  return `${(bytes / MB).toFixed(bytes < 10 * MB ? 1 : 0)} MB`;
}
