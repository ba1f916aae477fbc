/*
 * Answers questions about working time for one person at a time: their zone and today, when a day
 * starts for them, whether they are on leave, and when that leave begins and ends. Schedules and
 * the work calendar give the hours, and approved leave is laid over them. `workingDaysOf` settles
 * zone, rules and today when it is called, so its result is for use at once and not for keeping
 * past midnight.
 */
import { addDays, type Weekday } from '#contracts/calendar-days.ts';
import {
  workingDaysOf as daysOfWeek,
  rulesToWeek,
  weekdayKeyOf,
} from '#rules/people/schedule-rules.ts';
import type { CompanyContext, MemberContext } from '#service/frame/context.ts';
import { absencesBetween } from './leave/absences.ts';
import { leaveOf } from './leave/leave.ts';
import { findCompanyWeek } from './schedules/schedules.ts';
import { WorkCalendar } from './schedules/working-days-and-holidays.ts';
import { type Employee, findEmployee, ownEmployee } from './staff.ts';

/** A person's own calendar, for areas that address them at work. */
export function workingDaysOf(company: CompanyContext, person: Employee) {
  const calendar = new WorkCalendar(company);
  const { timezone, rules } = calendar.scheduleOf(person);
  const today = calendar.todayOf(person);
  return {
    timezone,
    today,
    // Asks about the day and not the hour: on a working day without leave it is true at night as
    // well.
    isAtWork: () =>
      calendar.workingDays(person, today, today).length > 0 && !isOnLeave(company, person, today),
    /** As hh:mm; nothing where the hours are the person's own choice. */
    startOn(day: string): string | undefined {
      const slots = rules.kind === 'fixed' ? rules.days : [];
      const starts = slots
        .filter((slot) => slot.day === weekdayKeyOf(day))
        .map(({ start }) => start);
      // Times as hh:mm sort by the clock, so slots from 13:00 and 09:00 give 09:00. A day without
      // slots gives nothing.
      return starts.sort()[0];
    },
    instantOf: (day: string, time: string) => calendar.instantOf(day, time, timezone),
  };
}

export const ownWorkingDays = (member: MemberContext) => workingDaysOf(member, ownEmployee(member));

/** On which the company's own week ends, whatever hours single people have. */
export function lastWeekdayOf(company: CompanyContext): Weekday {
  const saved = findCompanyWeek(company);
  // Friday stands in for a week that has no working days at all.
  return daysOfWeek(rulesToWeek(saved?.rules)).at(-1) ?? 'fri';
}

/**
 * The same day at both ends finds leave that covers it. Leave that still waits for approval does
 * not count.
 */
export function isOnLeave(company: CompanyContext, { userId }: Employee, day: string): boolean {
  return absencesBetween(company, day, day).some(({ user_id }) => user_id === userId);
}

/** Approved leave that touches these days, from midnight to midnight where each person works. */
export function leaveTimesOf(
  company: CompanyContext,
  userIds: readonly string[],
  [from, upTo]: [from: string, upTo: string],
) {
  const touching = { status: 'approved', lastDay: { from }, firstDay: { upTo } } as const;
  // Asked person by person, so the result follows the order of `userIds` and not that of the
  // dates.
  const leave = userIds.flatMap((userId) => leaveOf(company).where({ userId, ...touching }));
  if (leave.length === 0) return [];
  const calendar = new WorkCalendar(company);
  return leave.flatMap(({ userId, firstDay, lastDay }) => {
    const person = findEmployee(company, userId);
    if (!person) return [];
    const { timezone } = calendar.scheduleOf(person);
    // Differs from `spanOf`, whose midnights are in UTC: 2 June in Auckland starts at
    // `2026-06-01T12:00:00.000Z`.
    const midnight = (day: string) =>
      new Date(calendar.instantOf(day, '00:00', timezone)).toISOString();
    // The day is added before the zone is applied, so the leave ends at a local midnight even if
    // its last day has 23 or 25 hours.
    return [{ userId, startsAt: midnight(firstDay), endsAt: midnight(addDays(lastDay, 1)) }];
  });
}
