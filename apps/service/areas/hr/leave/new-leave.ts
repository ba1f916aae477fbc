/*
 * Turns what a member asks for into a leave record and checks it against the leave they already
 * have. The draft comes first and looks only at the dates; the check then needs the work calendar
 * and the stored leave. Neither saves anything, so the caller stores the leave once both have
 * passed.
 */
import { randomUUID } from 'node:crypto';
import { daysBetween } from '#contracts/calendar-days.ts';
import type { NewLeave } from '#contracts/people/hr-calls.ts';
import { WorkCalendar } from '#service/areas/hr/schedules/working-days-and-holidays.ts';
import { ownEmployee } from '#service/areas/hr/staff.ts';
import type { MemberContext } from '#service/frame/context.ts';
import { conflict, invalid, Refusal } from '#service/frame/refusals.ts';
import { isStanding, leaveOf, type StoredLeave } from './leave.ts';
import { balanceOf, charging } from './leave-balance.ts';
import { LEAVE_TYPES } from './leave-types.ts';

const LONGEST_LEAVE_DAYS = 3 * 366;

export function draftLeave(caller: MemberContext, asked: NewLeave): StoredLeave {
  const { leaveTypeId: typeId, startsOn: firstDay, endsOn: lastDay, reason } = asked;
  // Compared as text, which is also the order of the dates. The same day twice passes as one day
  // of leave.
  if (lastDay < firstDay) throw new Refusal(400, 'LEAVE_DATES_INVALID', 'It ends too early.');
  if (daysBetween(firstDay, lastDay) > LONGEST_LEAVE_DAYS) throw invalid('It is too long.');
  const me = ownEmployee(caller);
  return {
    id: randomUUID(),
    userId: me.userId,
    typeId,
    firstDay,
    lastDay,
    reason,
    status: 'submitted',
    decidedByName: null,
    decisionNote: '',
    version: 1,
  };
}

export function checkAgainstOwnLeave(caller: MemberContext, asked: StoredLeave): void {
  const charge = charging(new WorkCalendar(caller), ownEmployee(caller));
  const leave = charge(asked);
  if (leave.chargedDays.length === 0) throw conflict('LEAVE_NO_WORKING_DAYS', 'Nobody works then.');
  const type = LEAVE_TYPES.find(({ id }) => id === leave.typeId);
  if (!type) throw invalid('There is no such leave type.');
  // Declined and cancelled leave takes no days. The new leave must not be stored yet, or it would
  // overlap with itself here.
  const own = leaveOf(caller).where({ userId: leave.userId }).filter(isStanding).map(charge);
  // Both ends count: leave up to 28 August and leave from 28 August overlap.
  if (own.some((other) => other.firstDay <= leave.lastDay && leave.firstDay <= other.lastDay)) {
    throw conflict('LEAVE_OVERLAP', 'Some of these days are leave already.');
  }
  // The new leave is submitted and so counts as pending, which is why 0 still passes: with one day
  // left, asking for one gives 0 and asking for two gives -1. Leave over New Year is checked in
  // each year in which it has charged days.
  for (const year of new Set(leave.chargedDays.map((day) => day.slice(0, 4)))) {
    const { remaining } = balanceOf([...own, leave], type, year);
    if (remaining !== null && remaining < 0) {
      throw conflict('LEAVE_BALANCE_EXCEEDED', `Not enough days are left in ${year}.`);
    }
  }
}
