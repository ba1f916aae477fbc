import { DAY_MS } from '#contracts/durations.ts';

// A day is a text of the form YYYY-MM-DD. It names no instant, so counting days happens in UTC,
// where none is shorter or longer than another.

/** In the order of `weekdayOf`. */
export const WEEKDAYS = ['sun', 'mon', 'tue', 'wed', 'thu', 'fri', 'sat'] as const;
export type Weekday = (typeof WEEKDAYS)[number];

export function isDay(text: string): boolean {
  const ms = /^\d{4}-\d{2}-\d{2}$/.test(text) ? Date.parse(text) : Number.NaN;
  return !Number.isNaN(ms) && dayAt(ms) === text;
}

/** The day on this device's calendar. */
export function todayIso(now = new Date()): string {
  return dayAt(Date.UTC(now.getFullYear(), now.getMonth(), now.getDate()));
}

export function addDays(day: string, count: number): string {
  return dayAt(Date.parse(day) + count * DAY_MS);
}

/** Negative when `to` lies before `from`. */
export function daysBetween(from: string, to: string): number {
  return (Date.parse(to) - Date.parse(from)) / DAY_MS;
}

/** 0 is Sunday. */
export function weekdayOf(day: string): number {
  return new Date(day).getUTCDay();
}

/** Weeks begin on Sunday, in both languages. */
export function weekStart(day: string): string {
  return addDays(day, -weekdayOf(day));
}

function dayAt(ms: number): string {
  return new Date(ms).toISOString().slice(0, 10);
}
