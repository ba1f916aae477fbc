import type { Language } from '#contracts/language.ts';
import { isolateText } from './bidi.ts';

const NOTHING = '—';
const BYTE_UNITS = ['B', 'KB', 'MB', 'GB'];
const DATE_AND_TIME = { dateStyle: 'medium', timeStyle: 'short' } as const;

const DURATION_UNITS = [
  { unit: 'day', minutes: 24 * 60 },
  { unit: 'hour', minutes: 60 },
];

type Missing = null | undefined;

/** For `Intl`: Arabic words with Latin digits. */
export function localeOf(language: Language): string {
  return language === 'ar' ? 'ar-u-nu-latn' : 'en';
}

/** The day that the first ten characters name, wherever the device is. */
export function formatWorkDate(
  day: string | Missing,
  language: Language,
  options: Intl.DateTimeFormatOptions = { dateStyle: 'medium' },
): string {
  const parts = day?.match(/^(\d{4})-(\d{2})-(\d{2})/);
  if (!parts) return NOTHING;
  const date = Date.UTC(Number(parts[1]), Number(parts[2]) - 1, Number(parts[3]));
  return dateFormat(localeOf(language), { ...options, timeZone: 'UTC' }).format(date);
}

/** A day at whose end something stops, for somebody who may be elsewhere. */
export function formatDeadline(day: string, timeZone: string, language: Language): string {
  return `${formatWorkDate(day, language, { dateStyle: 'long' })} (${zoneName(timeZone)})`;
}

/** In the device's time zone, and empty when there is no time. */
export function formatDateTime(
  time: string | number | Date | Missing,
  language: Language,
  options: Intl.DateTimeFormatOptions = DATE_AND_TIME,
): string {
  const date = new Date(time ?? '');
  if (Number.isNaN(date.getTime())) return '';
  return dateFormat(localeOf(language), options, date.getTimezoneOffset()).format(date);
}

/** "2:30 PM" */
export function formatTime(time: string | number | Date | Missing, language: Language): string {
  return formatDateTime(time, language, { timeStyle: 'short' });
}

export function formatWorkDateTime(timestamp: string | Missing, language: Language): string {
  return formatDateTime(timestamp, language) || NOTHING;
}

/** From when to when, for somebody who may be elsewhere: with the name of the zone. */
export function formatPeriod(
  { startsAt, endsAt }: { startsAt: string; endsAt: string },
  language: Language,
  timeZone: string,
): string {
  const options = { dateStyle: 'full', timeStyle: 'short', timeZone } as const;
  const format = dateFormat(localeOf(language), options);
  const period = format.formatRange(new Date(startsAt), new Date(endsAt));
  return `${period} (${zoneName(timeZone)})`;
}

/** From the first to the last day, as "Jan 7 – 11, 2027". */
export function formatDayRange([first, last]: readonly [string, string], language: Language) {
  const options = { day: 'numeric', month: 'short', year: 'numeric', timeZone: 'UTC' } as const;
  const format = dateFormat(localeOf(language), options);
  return format.formatRange(Date.parse(first), Date.parse(last));
}

export function zoneName(timeZone: string): string {
  return timeZone.replaceAll('_', ' ');
}

/** A moment is shown in the device's time zone; a bare YYYY-MM-DD as the day it names. */
export function formatMediumDate(
  value: string | number | Date | Missing,
  language: Language,
): string {
  const isBareDay = typeof value === 'string' && /^\d{4}-\d{2}-\d{2}$/.test(value);
  if (isBareDay) return formatWorkDate(value, language);
  return formatDateTime(value || null, language, { dateStyle: 'medium' }) || NOTHING;
}

export function formatCount(count: number | Missing, language: Language): string {
  return numberFormat(localeOf(language), { maximumFractionDigits: 0 }).format(count ?? 0);
}

/** "3 goals", "1 goal". A noun behind its number bends in Arabic, so there it comes first. */
export function countOf(count: number | string, noun: string, language: Language): string {
  const figure = typeof count === 'number' ? formatCount(count, language) : count;
  if (language === 'ar') return `${noun}: ${figure}`;
  return `${figure} ${figure === '1' ? noun.replace(/(?<=[^s])s$/, '') : noun}`;
}

/** On a badge, which has room for two digits. */
export function shownCount(count: number): string {
  return count > 99 ? '99+' : String(count);
}

/** "red, blue": Arabic has a comma of its own. */
export function joinWords(words: readonly string[], language: Language): string {
  return words.join(language === 'ar' ? '، ' : ', ');
}

/** Each in its own direction, so that Arabic and Latin names keep their order. */
export function joinNames(names: readonly string[], language: Language): string {
  return joinWords(names.map(isolateText), language);
}

/** "1 day", "14 days", in the form that Arabic gives each number. */
export function formatDays(count: number, language: Language): string {
  return count.toLocaleString(localeOf(language), {
    style: 'unit',
    unit: 'day',
    unitDisplay: 'long',
  });
}

/** In the largest unit that fits without a rest, so that a limit is never shown rounded. */
export function formatMinutes(minutes: number | Missing, language: Language): string {
  if (minutes === null || minutes === undefined) return NOTHING;
  const fitting = DURATION_UNITS.find((step) => minutes > 0 && minutes % step.minutes === 0);
  const unit = fitting?.unit ?? 'minute';
  const format = numberFormat(localeOf(language), { style: 'unit', unit, unitDisplay: 'long' });
  return format.format(minutes / (fitting?.minutes ?? 1));
}

/** `ratio` runs from 0 to 1. */
export function formatPercent(ratio: number | Missing, language: Language): string {
  if (ratio === null || ratio === undefined) return NOTHING;
  return ratio.toLocaleString(localeOf(language), { style: 'percent', maximumFractionDigits: 0 });
}

/** Arabic writes the figure first, also before a currency in Latin letters. */
export function formatCurrency(
  amount: number | Intl.StringNumericLiteral,
  language: Language,
  options: Intl.NumberFormatOptions,
): string {
  const format = numberFormat(localeOf(language), { style: 'currency', ...options });
  if (language === 'en') return format.format(amount);
  const parts = format.formatToParts(amount);
  return parts
    .map(({ type, value }) => (type === 'currency' ? isolateText(value) : value))
    .join('');
}

/** `amount` counts the currency's smallest unit. It never passes through a floating-point number. */
export function formatMinorUnits(
  amount: string | number | bigint | Missing,
  currency: string,
  locale: string,
): string {
  const text = String(amount ?? '');
  if (text === '') return NOTHING;
  if (!/^-?\d+$/.test(text) || !/^[A-Z]{3}$/.test(currency)) return text;

  const digits = minorDigitsOf(currency);
  const minorUnits = BigInt(text);
  // Fils are out of use: whole dinars are written without them.
  const hidesDecimals = currency === 'IQD' && minorUnits % 10n ** BigInt(digits) === 0n;
  return numberFormat(locale, {
    style: 'currency',
    currency,
    minimumFractionDigits: hidesDecimals ? 0 : digits,
    maximumFractionDigits: digits,
  }).format(`${minorUnits}e-${digits}` as Intl.StringNumericLiteral);
}

function minorDigitsOf(currency: string): number {
  const format = numberFormat('en', { style: 'currency', currency });
  return format.resolvedOptions().maximumFractionDigits ?? 2;
}

/** Undefined for what names no country. */
export function countryName(code: string | Missing, language: Language): string | undefined {
  if (!code || !/^[a-z]{2}$/i.test(code)) return undefined;
  const names = new Intl.DisplayNames(language, { type: 'region', fallback: 'none' });
  return names.of(code.toUpperCase());
}

export function formatByteSize(bytes: number | string | Missing, language: Language): string {
  let size = Number(bytes ?? 0);
  if (!Number.isFinite(size)) return NOTHING;
  let unit = 0;
  for (; size >= 1024 && unit < BYTE_UNITS.length - 1; unit++) size /= 1024;
  const maximumFractionDigits = size < 10 && unit > 0 ? 1 : 0;
  return `${size.toLocaleString(localeOf(language), { maximumFractionDigits })} ${BYTE_UNITS[unit]}`;
}

// Making a format costs far more than using it, and a long list writes thousands of them.

const numbers = new Map<string, Intl.NumberFormat>();
const dates = new Map<string, Intl.DateTimeFormat>();

export function numberFormat(locale: string, options: Intl.NumberFormatOptions): Intl.NumberFormat {
  const key = JSON.stringify([locale, options]);
  const format = numbers.get(key) ?? new Intl.NumberFormat(locale, options);
  numbers.set(key, format);
  return format;
}

/** A format keeps the time zone in which it was made, so one is needed for each `zoneOffset`. */
function dateFormat(
  locale: string,
  options: Intl.DateTimeFormatOptions,
  zoneOffset = 0,
): Intl.DateTimeFormat {
  const key = JSON.stringify([locale, options, zoneOffset]);
  const format = dates.get(key) ?? new Intl.DateTimeFormat(locale, options);
  dates.set(key, format);
  return format;
}
