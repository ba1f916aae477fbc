import { WEEKDAY_KEYS, type Weekday } from '#contracts/people/work-schedules.ts';
import { usePreferences } from '#core/preferences/preferences.ts';

/** 1 January of this year was a Sunday. */
const REFERENCE_YEAR = 2023;

export function useWeekdayName(width: 'short' | 'narrow' = 'short') {
  const language = usePreferences((preferences) => preferences.language);
  const names = new Intl.DateTimeFormat(language, { weekday: width, timeZone: 'UTC' });
  return (day: Weekday) => names.format(Date.UTC(REFERENCE_YEAR, 0, 1 + WEEKDAY_KEYS.indexOf(day)));
}
