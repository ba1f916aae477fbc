/*
 * Holds the rules of the home page as functions without side effects: which tiles a member's
 * permissions open, how task lists are merged and cut, how workloads are scaled, and how starts
 * and leave are read against a day. LISTED caps both tasks and workload rows here.
 */
import type { Permission } from '#contracts/accounts/session.ts';
import { daysBetween, todayIso } from '#contracts/calendar-days.ts';
import type { Language } from '#contracts/language.ts';
import type { Absence } from '#contracts/people/hr.ts';
import type { MyWork, TeamRow } from '#contracts/work/work.ts';
import { leaveFirstDay, leaveLastDay } from '#rules/people/first-and-last-day.ts';
import { formatTime, formatWorkDateTime, localeOf } from '#rules/texts/formats.ts';

export const HOME_MEMBER_CAP = 500;
export const LISTED = 5;

export function homeTiles({ permissions }: { permissions: readonly Permission[] }) {
  const may = (permission: Permission) => permissions.includes(permission);
  return {
    office: may('world.join'),
    myTasks: may('tasks.read'),
    meetings: may('communications.read'),
    chats: may('communications.read'),
    team: may('tasks.read') && (may('tasks.approve') || may('tasks.admin')),
    company: may('people.admin'),
  };
}

/**
 * The order of the lists is the order of urgency: five overdue tasks fill the card, and nothing
 * from the later lists is seen.
 */
export function tasksOfDay({ overdue, blocked, today, upcoming, later }: MyWork) {
  return firstTasks(overdue, blocked, today, upcoming, later);
}

/** A task that stands in several lists keeps its first place. */
export function firstTasks<Task extends { id: string }>(...lists: (readonly Task[])[]): Task[] {
  // A Map keeps a repeated id at the place where it was first set, though with the object that
  // came last. Ids a, b and then c, a, d, e, f give a, b, c, d, e after the cut.
  return [...new Map(lists.flat().map((task) => [task.id, task])).values()].slice(0, LISTED);
}

/** `share` is measured against the fullest of those shown. */
export function workloads<Row extends Pick<TeamRow, 'open' | 'in_progress' | 'blocked'>>(
  team: readonly Row[],
) {
  const rows = team
    .slice(0, LISTED)
    .map((row) => ({ ...row, load: row.open + row.in_progress + row.blocked }));
  // The floor of 1 prevents 0 / 0 when nobody has work. Loads of 3 and 6 give shares of 0.5 and 1.
  const scale = Math.max(1, ...rows.map(({ load }) => load));
  return rows.map((row) => ({ ...row, share: row.load / scale }));
}

/** "Today · 2:30 PM", by the device's calendar; after tomorrow, the date. */
export function formatStart(startsAt: string, language: Language, now = new Date()): string {
  const start = new Date(startsAt);
  // Counts calendar days and not hours: from 23:30 to 00:10 is 1, and reads as tomorrow.
  const days = daysBetween(todayIso(now), todayIso(start));
  if (days !== 0 && days !== 1) return formatWorkDateTime(startsAt, language);
  const day = new Intl.RelativeTimeFormat(localeOf(language), { numeric: 'auto' }).format(
    days,
    'day',
  );
  return `${day.charAt(0).toUpperCase()}${day.slice(1)} · ${formatTime(start, language)}`;
}

/** By the device's calendar: leave names days, and no hours. */
export function isAway(
  { starts_at, ends_at }: Pick<Absence, 'starts_at' | 'ends_at'>,
  today: string,
) {
  // ISO days sort as text in date order. Both ends count: a leave that ends at midnight on 4 March
  // has 3 March as its last day.
  return leaveFirstDay(starts_at) <= today && today <= leaveLastDay(ends_at);
}
