/*
 * Turns raw analytics numbers into display text and works out the widget rates. Durations are in
 * minutes unless the name says seconds, and percentages run from 0 to 100. ratePercent produces
 * that scale, and formatSupportPercent divides by 100 again because the locale's percent style
 * expects a fraction.
 */
import type { Language } from '#contracts/language.ts';
import type { WidgetFigures } from '#contracts/support/analytics.ts';
import { formatWorkDate, localeOf } from '#rules/texts/formats.ts';
import { formatSupportNumber } from '#support/model/support-formats.ts';
import type { SupportText } from '#support/support-texts.ts';

const [HOUR, DAY] = [60, 1440];

export function formatDuration(minutes: number | null, language: Language, s: SupportText): string {
  if (minutes === null || !Number.isFinite(minutes)) return '—';
  // Negative input counts as 0. With 90 minutes and a unit of 60, n is 1.5.
  const per = (unit: number) => ({
    n: formatSupportNumber(Math.max(0, minutes) / unit, language, 1),
  });
  if (minutes < HOUR) return s('durMinutes', per(1));
  // Hours run up to two full days, so 1500 minutes read as 25 hours and not as one day.
  return minutes < 2 * DAY ? s('durHours', per(HOUR)) : s('durDays', per(DAY));
}

export function formatSeconds(seconds: number, language: Language, s: SupportText): string {
  if (seconds >= 60) return formatDuration(seconds / 60, language, s);
  return s('durSeconds', { n: formatSupportNumber(Math.max(0, seconds), language, 1) });
}

export function formatSupportPercent(value: number, language: Language): string {
  return (value / 100).toLocaleString(localeOf(language), {
    style: 'percent',
    maximumFractionDigits: 1,
  });
}

export function formatDayLabel(day: string, language: Language): string {
  return formatWorkDate(day, language, { month: 'short', day: 'numeric' });
}

/** Not capped: one page load can bring several opens. */
export function ratePercent(part: number, whole: number): number | null {
  // A zero divisor gives null, which callers can tell apart from a real rate of 0.
  const isDefined = Number.isFinite(part) && Number.isFinite(whole) && whole > 0;
  return isDefined ? (Math.max(0, part) / whole) * 100 : null;
}

/**
 * Opens serve both rates: 200 loads, 50 opens and 5 conversations give 25 and 10.
 */
export function widgetRates({ loads, opens, conversations }: WidgetFigures) {
  return {
    openRate: ratePercent(opens, loads),
    conversationRate: ratePercent(conversations, opens),
  };
}
