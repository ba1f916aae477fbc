import type { LeaveStatus } from '#contracts/people/hr.ts';
import type { WorkCalendar } from '#service/areas/hr/schedules/working-days-and-holidays.ts';
import type { Employee } from '#service/areas/hr/staff.ts';
import type { StoredLeave } from './leave.ts';
import type { StoredLeaveType } from './leave-types.ts';

export interface ChargedLeave extends StoredLeave {
  /** The working days among its days. */
  chargedDays: string[];
}

/** By the hours and holidays as they stand now: both may have changed since it was asked for. */
export function charging(calendar: WorkCalendar, person: Employee) {
  return (leave: StoredLeave): ChargedLeave => ({
    ...leave,
    chargedDays: calendar.workingDays(person, leave.firstDay, leave.lastDay),
  });
}

/** Each day is charged to its own year. Days that wait for approval are not left to ask for. */
export function balanceOf(own: readonly ChargedLeave[], type: StoredLeaveType, year: string) {
  const daysWith = (status: LeaveStatus) =>
    own
      .filter((leave) => leave.typeId === type.id && leave.status === status)
      .flatMap((leave) => leave.chargedDays)
      .filter((day) => day.startsWith(year)).length;
  const [used, pending] = [daysWith('approved'), daysWith('submitted')];
  return { used, pending, remaining: type.annualDays && type.annualDays - used - pending };
}
