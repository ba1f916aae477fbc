import type { Language } from '#contracts/language.ts';
import { localeOf } from '#core/texts/work-formats.ts';

type Time = string | null | undefined;

const KB = 1024;
const MB = 1024 * KB;

const DATE_STYLES = {
  time: { timeStyle: 'short' },
  day: { month: 'short', day: 'numeric' },
  date: { dateStyle: 'medium' },
  dateTime: { dateStyle: 'medium', timeStyle: 'short' },
  month: { month: 'long', year: 'numeric' },
} satisfies Record<string, Intl.DateTimeFormatOptions>;

// Making a formatter takes far longer than using it, and a list has hundreds of rows.
const formatters = new Map<string, Intl.DateTimeFormat>();

function format(time: Time, language: Language, style: keyof typeof DATE_STYLES): string {
  const date = new Date(time ?? Number.NaN);
  if (Number.isNaN(date.getTime())) return '';
  const key = `${language} ${style}`;
  const formatter =
    formatters.get(key) ?? new Intl.DateTimeFormat(localeOf(language), DATE_STYLES[style]);
  formatters.set(key, formatter);
  return formatter.format(date);
}

export function formatListDate(time: Time, language: Language, now = new Date()): string {
  const date = new Date(time ?? Number.NaN);
  if (date.toDateString() === now.toDateString()) return format(time, language, 'time');
  return format(time, language, date.getFullYear() === now.getFullYear() ? 'day' : 'date');
}

export function formatDateTime(time: Time, language: Language): string {
  return format(time, language, 'dateTime');
}

export function formatMonth(time: Time, language: Language): string {
  return format(time, language, 'month');
}

export function formatSize(bytes: number): string {
  if (!Number.isFinite(bytes) || bytes < 0) return '—';
  if (bytes < KB) return `${bytes} B`;
  if (bytes < MB) return `${Math.round(bytes / KB)} KB`;
  return `${(bytes / MB).toFixed(bytes < 10 * MB ? 1 : 0)} MB`;
}
