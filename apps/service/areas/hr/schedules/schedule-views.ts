/*
 * Builds the two pictures of working hours that the schedule routes send out. The larger one lists
 * the schedules with the one that holds for each person and department, the smaller one shows the
 * company week alone. Both carry versions, which a later save sends back to show what it was based
 * on.
 */
import type { CompanyWorkingHours, SchedulesView } from '#contracts/people/work-schedules.ts';
import { DEFAULT_RULES } from '#rules/people/schedule-rules.ts';
import { activeDepartments } from '#service/areas/hr/departments.ts';
import { staffOf } from '#service/areas/hr/staff.ts';
import type { MemberContext } from '#service/frame/context.ts';
import { may } from '#service/frame/route.ts';
import { withVersion } from '#service/frame/versions.ts';
import { assignmentsOf, findCompanyWeek, holidaysOf, schedulesOf } from './schedules.ts';
import { WorkCalendar } from './working-days-and-holidays.ts';

export function schedulesView(caller: MemberContext): SchedulesView {
  const calendar = new WorkCalendar(caller);
  const departments = activeDepartments(caller);
  return {
    schedules: schedulesOf(caller).all().map(withVersion),
    people: staffOf(caller).map((person) => {
      // The calendar settles which schedule holds and says whether it came from the person, the
      // department or the company.
      const { id, name, source } = calendar.scheduleOf(person);
      return {
        userId: person.userId,
        name: person.name,
        department: departments.get(person.profile.departmentId)?.name ?? null,
        personalScheduleId: source === 'person' ? id : null,
        effective: { id, name, source },
      };
    }),
    departments: [...departments.values()].map(({ id, name }) => ({
      id,
      name,
      work_schedule_id: assignmentsOf(caller).find(id)?.scheduleId ?? null,
    })),
    holidays: holidaysOf(caller)
      .where({}, { orderBy: 'day' })
      .map(({ id, day, name }) => ({ id, day, name })),
    canManage: may(caller, 'people.admin'),
    timezone: caller.company.timezone,
  };
}

/** A week with split days or flexible hours is read-only here: saving would flatten it. */
export function workingHoursView(caller: MemberContext) {
  const week = findCompanyWeek(caller);
  // Without a stored week the default rules are shown in the company's time zone, with null for
  // the id and the time of the last save.
  const { kind, days } = week?.rules ?? DEFAULT_RULES;
  // Plain means fixed hours with one slot a day at most. The sample care shift has ten slots on
  // five different days, so it would not count as plain.
  const isPlain = kind === 'fixed' && new Set(days.map(({ day }) => day)).size === days.length;
  return withVersion<CompanyWorkingHours>({
    timezone: week?.timezone ?? caller.company.timezone,
    days,
    scheduleId: week?.id ?? null,
    canManage: isPlain && may(caller, 'people.admin', 'company.settings.manage'),
    updatedAt: week?.updatedAt ?? null,
  });
}
