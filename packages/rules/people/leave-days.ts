import { addDays, daysBetween, type Weekday } from '#contracts/calendar-days.ts';
import type { DayCount, LeaveView } from '#contracts/people/hr.ts';
import { weekdayKeyOf } from './schedule-rules.ts';

type Balances = Pick<LeaveView, 'workdays' | 'year'>;

export function leaveFirstDay(startsAt: string): string {
  return startsAt.slice(0, 10);
}

/** The end is exclusive: it is the start of the day after. */
export function leaveLastDay(endsAt: string): string {
  return addDays(new Date(endsAt).toISOString().slice(0, 10), -1);
}

/** From the first to the last day, both included; none when either is missing. */
export function daysFrom(first: string, last: string): string[] {
  const length = first && last ? Math.max(0, daysBetween(first, last) + 1) : 0;
  return Array.from({ length }, (_, index) => addDays(first, index));
}

/** Knows no holidays: the service's own count is the one that is charged. */
export function countWorkingDays(first: string, last: string, workdays: readonly Weekday[]) {
  return daysFrom(first, last).filter((day) => workdays.includes(weekdayKeyOf(day))).length;
}

/** Of these working days, those that the balances of `year` pay for. */
export function countChargedDays(first: string, last: string, { workdays, year = '' }: Balances) {
  const inYear = daysFrom(first, last).filter((day) => day.startsWith(year));
  return countWorkingDays(inYear[0] ?? '', inYear.at(-1) ?? '', workdays);
}

export function formatDays(value: DayCount): string {
  return Number(value).toLocaleString(undefined, {
    maximumFractionDigits: 1,
    numberingSystem: 'latn',
  });
}
