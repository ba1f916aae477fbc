/*
 * Names a weekday in either language by formatting a real date that falls on it.
 */
import { addDays, WEEKDAYS, type Weekday } from '#contracts/calendar-days.ts';
import type { Language } from '#contracts/language.ts';
import { formatWorkDate } from './formats.ts';

const A_SUNDAY = '2023-01-01';

export function weekdayName(
  day: Weekday,
  language: Language,
  weekday: 'long' | 'short' | 'narrow' = 'short',
): string {
  // The index is the number of days after that Sunday, so WEEKDAYS has to begin with Sunday: index
  // 3 gives 2023-01-04, a Wednesday.
  return formatWorkDate(addDays(A_SUNDAY, WEEKDAYS.indexOf(day)), language, { weekday });
}
