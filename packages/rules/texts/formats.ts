import type { Language } from '#contracts/language.ts';
import { dateFormat, numberFormat } from './kept-formats.ts';

const NOTHING = '—';

/** `amount` counts the currency's smallest unit. It never passes through a floating-point number. */
export function formatMinorUnits(
  amount: string | number | bigint | null | undefined,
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
export function countryName(
  code: string | null | undefined,
  language: Language,
): string | undefined {
  if (!code || !/^[a-z]{2}$/i.test(code)) return undefined;
  const names = new Intl.DisplayNames(language, { type: 'region', fallback: 'none' });
  return names.of(code.toUpperCase());
}

/** A moment is shown in the device's time zone; a bare YYYY-MM-DD as the day it names. */
export function formatMediumDate(
  value: string | number | Date | null | undefined,
  language: Language,
): string {
  if (!value) return NOTHING;
  const date = new Date(value);
  if (Number.isNaN(date.getTime())) return NOTHING;
  const isBareDay = typeof value === 'string' && /^\d{4}-\d{2}-\d{2}$/.test(value);
  const format = isBareDay
    ? dateFormat(language, { dateStyle: 'medium', timeZone: 'UTC' })
    : dateFormat(language, { dateStyle: 'medium' }, date.getTimezoneOffset());
  return format.format(date);
}

const DURATION_UNITS = [
  { unit: 'day', minutes: 24 * 60 },
  { unit: 'hour', minutes: 60 },
];

/** In the largest unit that fits without a rest, so that a limit is never shown rounded. */
export function formatMinutes(minutes: number | null | undefined, language: Language): string {
  if (minutes === null || minutes === undefined) return NOTHING;
  const fitting = DURATION_UNITS.find((step) => minutes > 0 && minutes % step.minutes === 0);
  const unit = fitting?.unit ?? 'minute';
  const format = new Intl.NumberFormat(language, { style: 'unit', unit, unitDisplay: 'long' });
  return format.format(minutes / (fitting?.minutes ?? 1));
}
