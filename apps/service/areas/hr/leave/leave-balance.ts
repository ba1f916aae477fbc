import type { LeaveStatus } from '#contracts/people/hr.ts';
import type { WorkCalendar } from '#service/areas/hr/schedules/working-days-and-holidays.ts';
import type { StoredLeave } from './leave.ts';
import type { StoredLeaveType } from './leave-types.ts';

/** A holiday that was announced since gives its day back. */
export function withoutHolidays(calendar: WorkCalendar) {
  return (leave: StoredLeave): StoredLeave => ({
    ...leave,
    chargedDays: leave.chargedDays.filter((day) => !calendar.isHoliday(day)),
  });
}

/** Each day is charged to its own year. Days that wait for approval are not left to ask for. */
export function balanceOf(own: readonly StoredLeave[], type: StoredLeaveType, year: string) {
  const daysWith = (status: LeaveStatus) =>
    own
      .filter((leave) => leave.typeId === type.id && leave.status === status)
      .flatMap((leave) => leave.chargedDays)
      .filter((day) => day.startsWith(year)).length;
  const [used, pending] = [daysWith('approved'), daysWith('submitted')];
  return { used, pending, remaining: type.annualDays && type.annualDays - used - pending };
}
