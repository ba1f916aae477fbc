/*
 * Gives a component a function that names a weekday in the user's current language, short unless
 * the caller asks for narrow.
 */
import type { Weekday } from '#contracts/calendar-days.ts';
import { useLanguage } from '#core/preferences/preferences.ts';
import { weekdayName } from '#rules/texts/weekday-name.ts';

export function useWeekdayName(width: 'short' | 'narrow' = 'short') {
  const language = useLanguage();
  return (day: Weekday) => weekdayName(day, language, width);
}
