import { todayIso, type Weekday } from '#contracts/calendar-days.ts';
import type { LeaveView } from '#contracts/people/hr.ts';
import { daysFrom } from '#rules/people/first-and-last-day.ts';
import { weekdayKeyOf } from '#rules/people/schedule-rules.ts';

type Balances = Pick<LeaveView, 'workdays' | 'year'>;

/** Knows no holidays: the service's own count is the one that is charged. */
export function countWorkingDays(first: string, last: string, workdays: readonly Weekday[]) {
  return daysFrom(first, last).filter((day) => workdays.includes(weekdayKeyOf(day))).length;
}

/** Of these working days, those that the balances of `year` pay for: mostly the current one. */
export function countChargedDays(first: string, last: string, balances: Balances) {
  const { workdays, year = todayIso().slice(0, 4) } = balances;
  const inYear = daysFrom(first, last).filter((day) => day.startsWith(year));
  return countWorkingDays(inYear[0] ?? '', inYear.at(-1) ?? '', workdays);
}
