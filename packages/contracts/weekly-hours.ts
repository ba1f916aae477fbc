import { z } from 'zod';
import { addDays, WEEKDAYS, type Weekday, weekdayOf } from '#contracts/calendar-days.ts';
import { END_TIME_PATTERN } from '#contracts/times-of-day.ts';
import { isValidTimeZone, zonedLocalToIso } from './time-zones.ts';

export const MAX_INTERVALS_A_DAY = 4;

/** From and to, as HH:MM. An end may be "24:00". */
export type HoursInterval = [from: string, to: string];
/** A day without intervals is closed. */
export type WeeklyHours = Partial<Record<Weekday, HoursInterval[]>>;
/** In milliseconds, the end not included. */
export type Span = [from: number, to: number];
export type IntervalProblem = 'count' | 'time' | 'order' | 'overlap';

/** The first problem of one day. An interval may start exactly where another ends. */
export function checkIntervals(intervals: readonly HoursInterval[]): IntervalProblem | null {
  if (intervals.length > MAX_INTERVALS_A_DAY) return 'count';
  for (const [from, to] of intervals) {
    if (!END_TIME_PATTERN.test(from) || !END_TIME_PATTERN.test(to)) return 'time';
    if (from >= to) return 'order';
  }
  const sorted = byStart(intervals);
  const overlaps = sorted.some(([from], index) => from < (sorted[index - 1]?.[1] ?? from));
  return overlaps ? 'overlap' : null;
}

/** In milliseconds. `time` is one of an interval: "24:00" is the next day's midnight. */
export function instantIn(zone: string, day: string, time = '00:00'): number {
  const wall = time === '24:00' ? `${addDays(day, 1)}T00:00` : `${day}T${time}`;
  return Date.parse(zonedLocalToIso(wall, zone) ?? '');
}

export function intervalsOn(day: string, schedule: WeeklyHours): HoursInterval[] {
  return schedule[WEEKDAYS[weekdayOf(day)] ?? 'sun'] ?? [];
}

export function spansOn(day: string, intervals: readonly HoursInterval[], zone: string): Span[] {
  return intervals.map(([from, to]) => [instantIn(zone, day, from), instantIn(zone, day, to)]);
}

/** Days and intervals in their order, without the closed days. */
export function sortSchedule(schedule: WeeklyHours): WeeklyHours {
  const days = WEEKDAYS.map((day) => [day, byStart(schedule[day] ?? [])] as const);
  return Object.fromEntries(days.filter(([, intervals]) => intervals.length > 0));
}

/** With an entry for each day, so that a form can have a field for each. */
export function wholeWeek(schedule: WeeklyHours): Record<Weekday, HoursInterval[]> {
  const days = WEEKDAYS.map((day) => [day, schedule[day] ?? []]);
  return Object.fromEntries(days) as Record<Weekday, HoursInterval[]>;
}

function byStart(intervals: readonly HoursInterval[]): HoursInterval[] {
  return [...intervals].sort(([one], [other]) => one.localeCompare(other));
}

const daySchema = z
  .array(z.tuple([z.string(), z.string()]))
  .refine((intervals) => checkIntervals(intervals) === null, 'These hours are not valid');

export const weeklyHoursSchema = z.partialRecord(z.enum(WEEKDAYS), daySchema);

export const timeZoneSchema = z.string().max(64).refine(isValidTimeZone, 'Unknown time zone');
