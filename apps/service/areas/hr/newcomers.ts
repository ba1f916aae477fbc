/*
 * Checks what was agreed for somebody before they join, and carries it over to their profile and
 * hours once they are staff. The check refuses what is wrong, while the later step refuses nothing
 * and falls back on what the person already has. Profile and schedule are changed inside one
 * `keepingPastHours` call, because it compares everybody's hours before and after the change it is
 * given.
 */
import { randomUUID } from 'node:crypto';
import { MAX_SCHEDULE_NAME_LENGTH } from '#contracts/people/hr-limits.ts';
import { timestamp } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { invalid } from '#service/frame/refusals.ts';
import { activeDepartments } from './departments.ts';
import { keepingPastHours } from './past-hours.ts';
import { assignmentsOf, schedulesOf } from './schedules/schedules.ts';
import { WorkCalendar } from './schedules/working-days-and-holidays.ts';
import { type Employee, findEmployee, profilesOf } from './staff.ts';

/** What was settled for somebody before they joined. */
export interface Placement {
  /**
   * In each of these fields `null` leaves the person with what they have.
   */
  departmentId: string | null;
  hours: { start: string; end: string } | null;
  workLocation: string | null;
}

export function demandSoundPlacement(
  company: CompanyContext,
  { departmentId, hours }: Placement,
): void {
  if (departmentId && !activeDepartments(company).has(departmentId))
    throw invalid('departmentId: no such department');
  // Compared as hh:mm text, so both times lie on one day: 22:00 to 06:00 is refused, and so is
  // 09:00 to 09:00.
  if (hours && hours.end <= hours.start) throw invalid('Working hours end after they start.');
}

/** A department that was closed meanwhile is left out. */
export function placeNewcomer(
  company: CompanyContext,
  accountId: string,
  placement: Placement,
): void {
  const employee = findEmployee(company, accountId);
  if (!employee) return;
  const before = employee.profile;
  keepingPastHours(company, () => {
    const profile = profilesOf(company).save({
      ...before,
      departmentId:
        activeDepartments(company).get(placement.departmentId)?.id ?? before.departmentId,
      workLocation: placement.workLocation ?? before.workLocation,
      version: before.version + 1,
    });
    // Passes the profile as just saved, so that the schedule is looked up for the new department
    // and not the old one.
    if (placement.hours) giveOwnHours(company, { ...employee, profile }, placement.hours);
  });
}

/** On the days on which they would work anyway. */
function giveOwnHours(
  company: CompanyContext,
  employee: Employee,
  hours: NonNullable<Placement['hours']>,
): void {
  // Read before the new schedule is assigned: its zone and weekdays come from the one that held
  // until now.
  const { timezone, rules } = new WorkCalendar(company).scheduleOf(employee);
  // A set, because a weekday can have several slots: Monday 09:00 to 12:00 and 13:00 to 17:00
  // becomes one Monday with the given hours.
  const workdays = new Set(rules.days.map(({ day }) => day));
  const schedule = schedulesOf(company).save({
    id: randomUUID(),
    name: employee.name.slice(0, MAX_SCHEDULE_NAME_LENGTH),
    timezone,
    isDefault: false,
    rules: { kind: 'fixed', days: [...workdays].map((day) => ({ day, ...hours })) },
    updatedAt: timestamp(company.clock),
  });
  // The assignment has the person's id as its own, so it is stored per person and not per
  // schedule.
  assignmentsOf(company).save({ id: employee.userId, scheduleId: schedule.id });
}
