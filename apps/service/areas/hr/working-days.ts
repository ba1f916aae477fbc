import { addDays } from '#contracts/calendar-days.ts';
import { weekdayKeyOf } from '#people/hr/schedule-rules.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { absencesBetween } from './leave/absences.ts';
import { WorkCalendar } from './schedules/work-calendar.ts';
import type { Employee } from './staff.ts';

const LOOKS_AHEAD_DAYS = 14;

/** A person's own calendar, for areas that address them at work. */
export function workingDaysOf(company: CompanyContext, person: Employee) {
  const calendar = new WorkCalendar(company);
  const { timezone, rules } = calendar.scheduleOf(person);
  const today = calendar.todayOf(person);
  return {
    timezone,
    today,
    /** From today on. */
    comingDays: () => calendar.workingDays(person, today, addDays(today, LOOKS_AHEAD_DAYS)),
    /** As hh:mm; nothing where the hours are the person's own choice. */
    startOn(day: string): string | undefined {
      const slots = rules.kind === 'fixed' ? rules.days : [];
      const starts = slots
        .filter((slot) => slot.day === weekdayKeyOf(day))
        .map(({ start }) => start);
      return starts.sort()[0];
    },
    isOnLeave: () =>
      absencesBetween(company, today, today).some(({ user_id }) => user_id === person.userId),
    instantOf: (day: string, time: string) => calendar.instantOf(day, time, timezone),
  };
}
