/*
 * Builds what people see of leave: their own balances and requests beside who is away, and the
 * requests of others that they may decide. Both ways load stored leave, charge it by the work
 * calendar as it stands and shape it with `requestOf`, so a count of days can change after a
 * request was made. Nothing is saved here.
 */
import { addDays } from '#contracts/calendar-days.ts';
import type { LeaveRequest, LeaveView, WaitingLeave } from '#contracts/people/hr.ts';
import { zoneOffsetMinutes } from '#contracts/time-zones.ts';
import { addMinutesCapped, rulesToWeek, workingDaysOf } from '#rules/people/schedule-rules.ts';
import { mayDecideFor } from '#service/areas/hr/approvers.ts';
import { WorkCalendar } from '#service/areas/hr/schedules/working-days-and-holidays.ts';
import { ownEmployee, staffEver } from '#service/areas/hr/staff.ts';
import { termsOf } from '#service/directory/members.ts';
import type { MemberContext } from '#service/frame/context.ts';
import { absencesBetween } from './absences.ts';
import { leaveOf, spanOf } from './leave.ts';
import { balanceOf, type ChargedLeave, charging } from './leave-balance.ts';
import { LEAVE_TYPES } from './leave-types.ts';

const COMING_DAYS = 42;
const RECENT_DAYS = 31;

export function leaveView(caller: MemberContext): LeaveView {
  const me = ownEmployee(caller);
  const calendar = new WorkCalendar(caller);
  const today = calendar.todayOf(me);
  const year = today.slice(0, 4);
  // What waited at New Year is not to vanish, nor what is decided of it then.
  const [since = today] = [`${year}-01-01`, addDays(today, -RECENT_DAYS)].sort();
  // `since` is the earlier of 1 January and 31 days ago. On 4 January 2027 that is 4 December
  // 2026, so leave that ended on 30 December is still listed; submitted leave stays however old it
  // is.
  const own = leaveOf(caller)
    .where({ userId: me.userId }, { orderBy: 'lastDay', descending: true })
    .filter(({ lastDay, status }) => lastDay >= since || status === 'submitted')
    .map(charging(calendar, me));
  // Taken from the person's own schedule: the zone sets when their leave starts, and the rules set
  // which weekdays the page shows as working days.
  const { timezone, rules } = calendar.scheduleOf(me);
  return {
    year,
    types: LEAVE_TYPES.map((type) => ({
      id: type.id,
      name: type.name,
      annual_days: type.annualDays,
      ...balanceOf(own, type, year),
    })),
    // Pages offer cancelling until it starts, and it starts where the person works.
    requests: own.map((leave) => ({
      ...requestOf(leave),
      starts_at: midnightIn(timezone, leave.firstDay),
    })),
    away: absencesBetween(caller, today, addDays(today, COMING_DAYS)),
    // The viewer's own, or somebody who works on Sundays could not ask for one.
    workdays: workingDaysOf(rulesToWeek(rules)),
    holidays: calendar.holidays(),
  };
}

/** Of somebody who has left, only what began while they were there: it counts for their pay. */
export function leaveWaitingFor(caller: MemberContext): WaitingLeave[] {
  const waiting = leaveOf(caller).where({ status: 'submitted' }, { orderBy: 'firstDay' });
  const calendar = new WorkCalendar(caller);
  // Includes those who have left, whose earlier requests may still need a decision. With nothing
  // waiting, the staff are not read at all.
  const everybody = waiting.length > 0 ? staffEver(caller) : [];
  return waiting.flatMap((leave) => {
    const requester = everybody.find(({ userId }) => userId === leave.userId);
    if (!requester || !mayDecideFor(caller, requester)) return [];
    // One term that ends after the first day is enough. If somebody left during 10 June, leave
    // from 9 June still waits for a decision, and leave from 11 June is dropped.
    if (!termsOf(requester.member).some(({ to }) => Date.parse(leave.firstDay) < to)) return [];
    return [
      {
        ...requestOf(charging(calendar, requester)(leave)),
        requester_name: requester.name,
        requester_user_id: leave.userId,
        reason: leave.reason || null,
      },
    ];
  });
}

/**
 * `days` counts the charged days, not the length of the span: Friday to Monday is 2 for somebody
 * who works Monday to Friday. A type that is not in `LEAVE_TYPES` is shown by its id.
 */
function requestOf(leave: ChargedLeave): LeaveRequest {
  return {
    id: leave.id,
    type_name: LEAVE_TYPES.find(({ id }) => id === leave.typeId)?.name ?? leave.typeId,
    ...spanOf(leave),
    days: leave.chargedDays.length,
    status: leave.status,
    decided_by_name: leave.decidedByName,
    decision_note: leave.decisionNote || null,
    version: leave.version,
  };
}

/**
 * Writes the local midnight with its offset, which is looked up at midnight UTC of that day.
 * Auckland on 2 June is 720 minutes ahead, which gives `2026-06-02T00:00:00+12:00`; an offset of
 * -210 would end in `-03:30`.
 */
function midnightIn(zone: string, day: string): string {
  const offset = zoneOffsetMinutes(new Date(day), zone);
  return `${day}T00:00:00${offset < 0 ? '-' : '+'}${addMinutesCapped('00:00', Math.abs(offset))}`;
}
