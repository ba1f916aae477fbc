/*
 * Formats counts and times for the visitors pages in the chosen language, with a dash for what is
 * missing. The hook supplies the language; the plain function does the work and can be used
 * without React.
 */
import type { Language } from '#contracts/language.ts';
import { isValidTimeZone } from '#contracts/time-zones.ts';
import { useLanguage } from '#core/preferences/preferences.ts';
import { isolateText, stripBidiMarks } from '#rules/texts/bidi.ts';
import { formatDateTime, localeOf, numberFormat } from '#rules/texts/formats.ts';

const NOTHING = '—';

export type Count = number | string | null | undefined;

export function useVisitorsFormat() {
  return visitorsFormat(useLanguage());
}

export function visitorsFormat(language: Language) {
  /** Digit texts are exact at any length. */
  function count(value: Count): string {
    const numbers = numberFormat(localeOf(language), {});
    // Numbers are handled before the test for emptiness, or 0 would turn into a dash.
    if (typeof value === 'number') return numbers.format(value);
    if (!value) return NOTHING;
    // `BigInt` keeps all digits where `Number` would round. Anything but whole digits, such as
    // "n/a" or "1.5", comes back unchanged.
    return /^-?\d+$/.test(value) ? numbers.format(BigInt(value)) : value;
  }

  /** Without a known zone, in the device's. */
  function dateTime(value: string | null | undefined, zone = ''): string {
    const timeZone = isValidTimeZone(zone) ? zone : undefined;
    const options = { dateStyle: 'medium', timeStyle: 'short', timeZone } as const;
    // A time that cannot be read, such as "soon", ends as the dash too.
    return formatDateTime(value, language, options) || NOTHING;
  }

  return {
    count,
    /** For a count inside a sentence. */
    countText: (value: Count) => isolateText(stripBidiMarks(count(value))),
    dateTime,
  };
}
