import { WEEKDAYS, type Weekday } from '#contracts/calendar-days.ts';
import { useLanguage } from '#core/preferences/preferences.ts';

/** 1 January of this year was a Sunday. */
const REFERENCE_YEAR = 2023;

export function useWeekdayName(width: 'short' | 'narrow' = 'short') {
  const language = useLanguage();
  const names = new Intl.DateTimeFormat(language, { weekday: width, timeZone: 'UTC' });
  return (day: Weekday) => names.format(Date.UTC(REFERENCE_YEAR, 0, 1 + WEEKDAYS.indexOf(day)));
}
