import { useMemo } from 'react';
import type { Language } from '#contracts/language.ts';
import { isValidTimeZone } from '#contracts/time-zones.ts';
import { useLanguage } from '#core/preferences/preferences.ts';
import { isolateText, stripBidiMarks } from '#rules/texts/bidi.ts';
import { localeOf } from '#rules/texts/formats.ts';

const NOTHING = '—';
const DATE_AND_TIME = { dateStyle: 'medium', timeStyle: 'short' } as const;

export type Count = number | string | null | undefined;
type Moment = string | null | undefined;

export function useVisitorsFormat() {
  const language = useLanguage();
  return useMemo(() => visitorsFormat(language), [language]);
}

export function visitorsFormat(language: Language) {
  const locale = localeOf(language);
  const numbers = new Intl.NumberFormat(locale);
  const days = new Intl.DateTimeFormat(locale, { dateStyle: 'medium' });
  const times = new Intl.DateTimeFormat(locale, DATE_AND_TIME);
  const timesIn = (timeZone?: string) =>
    timeZone && isValidTimeZone(timeZone)
      ? new Intl.DateTimeFormat(locale, { ...DATE_AND_TIME, timeZone })
      : times;

  /** Digit texts are exact at any length. */
  function count(value: Count): string {
    if (typeof value === 'number') return numbers.format(value);
    if (!value) return NOTHING;
    return /^-?\d+$/.test(value) ? numbers.format(BigInt(value)) : value;
  }

  return {
    language,
    count,
    /** For a count inside a sentence. */
    countText: (value: Count) => isolateText(stripBidiMarks(count(value))),
    date: (value: Moment) => formatMoment(value, days),
    /** Without a known zone, in the device's. */
    dateTime: (value: Moment, zone?: string) => formatMoment(value, timesIn(zone)),
  };
}

function formatMoment(value: Moment, format: Intl.DateTimeFormat): string {
  const ms = Date.parse(value ?? '');
  return Number.isNaN(ms) ? NOTHING : format.format(ms);
}
