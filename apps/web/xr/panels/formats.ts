/*
 * Formats numbers and times for the panels. Both use Intl, and times lose their bidi marks before
 * they are returned.
 */
import type { Language } from '#contracts/language.ts';
import { stripBidiMarks } from '#rules/texts/bidi.ts';

export type XrTimeMode = 'datetime' | 'time' | 'day';

const CLOCK = { hour: '2-digit', minute: '2-digit' } as const;
const TIME_FORMATS: Readonly<Record<XrTimeMode, Intl.DateTimeFormatOptions>> = {
  time: CLOCK,
  day: { weekday: 'long', day: 'numeric', month: 'long' },
  datetime: { weekday: 'short', day: 'numeric', month: 'short', ...CLOCK },
};
const NUMBER_FORMAT = new Intl.NumberFormat('en-US');

/** With Latin digits in both languages. */
export function formatNumber(value: number): string {
  return NUMBER_FORMAT.format(value);
}

/** An invalid time gives an empty text. */
export function formatXrTime(
  language: Language,
  time: string | number | Date,
  mode: XrTimeMode = 'datetime',
): string {
  const date = new Date(time);
  // Has to come before formatting, since Intl throws a RangeError on an invalid date.
  if (Number.isNaN(date.getTime())) return '';
  // The nu-latn extension asks for Latin digits, whatever the default for Arabic is.
  const locale = language === 'ar' ? 'ar-u-nu-latn' : 'en-GB';
  return stripBidiMarks(new Intl.DateTimeFormat(locale, TIME_FORMATS[mode]).format(date));
}
