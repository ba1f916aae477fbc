import { addDays, daysBetween } from '#contracts/calendar-days.ts';
import type { DayCount } from '#contracts/people/hr.ts';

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

export function formatDays(value: DayCount): string {
  return Number(value).toLocaleString(undefined, {
    maximumFractionDigits: 1,
    numberingSystem: 'latn',
  });
}
