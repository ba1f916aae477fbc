/*
 * Counts leave days as plain ISO dates: a day counts when its weekday is worked and it is no
 * holiday.
 */
import { todayIso } from '#contracts/calendar-days.ts';
import type { LeaveView } from '#contracts/people/hr.ts';
import { daysFrom } from '#rules/people/first-and-last-day.ts';
import { weekdayKeyOf } from '#rules/people/schedule-rules.ts';

type WorkingDays = Pick<LeaveView, 'workdays' | 'holidays'>;

export function countWorkingDays(first: string, last: string, view: WorkingDays) {
  const { workdays, holidays = [] } = view;
  return daysFrom(first, last).filter(
    (day) => workdays.includes(weekdayKeyOf(day)) && !holidays.includes(day),
  ).length;
}

/** Of these working days, those that the balances of the view's year pay for: mostly this one. */
export function countChargedDays(
  first: string,
  last: string,
  view: WorkingDays & Pick<LeaveView, 'year'>,
) {
  // ISO days begin with their year, so a prefix is enough to pick them.
  const { year = todayIso().slice(0, 4) } = view;
  const inYear = daysFrom(first, last).filter((day) => day.startsWith(year));
  // No day in the year leaves two empty ends, which count as 0.
  return countWorkingDays(inYear[0] ?? '', inYear.at(-1) ?? '', view);
}
