/*
 * Lets employees ask for other clock times on a past or current day, and writes those times into
 * the recorded workday once they are approved. A request is checked against the policy and the
 * schedule, then stored with whatever status the approval step returns. If that is already
 * approved, the day is rewritten at once; otherwise it stays untouched until a later decision. A
 * request can be decided or withdrawn only while it is submitted, and both paths store a revised
 * copy.
 */
import { randomUUID } from 'node:crypto';
import { daysBetween } from '#contracts/calendar-days.ts';
import type { AttendanceCorrection } from '#contracts/people/attendance.ts';
import type { Decision } from '#contracts/people/hr.ts';
import type { NewCorrection } from '#contracts/people/hr-calls.ts';
import { correctedStints } from '#rules/people/corrected-stints.ts';
import { askForDecision } from '#service/areas/hr/approvers.ts';
import { WorkCalendar } from '#service/areas/hr/schedules/working-days-and-holidays.ts';
import { ownEmployee } from '#service/areas/hr/staff.ts';
import { notify } from '#service/areas/notifications/notifications.ts';
import type { ActorContext, CompanyContext, MemberContext } from '#service/frame/context.ts';
import { conflict, notFound, Refusal } from '#service/frame/refusals.ts';
import { revise } from '#service/frame/versions.ts';
import { companyCollection } from '#service/store/collection.ts';
import { requireRecording } from './attendance-policy.ts';
import { findWorkday, saveWorkday } from './clocked-days.ts';

export interface StoredCorrection extends Omit<AttendanceCorrection, 'name'> {
  user_id: string;
  /**
   * May be absent; the requested end then stands in for it when the day is corrected.
   */
  askedAt?: number;
}

export const correctionsOf = companyCollection<StoredCorrection>('attendance-corrections', {
  indexes: [['user_id'], ['status']],
});

/** Its times are those of the schedule's zone. */
export function requestCorrection(caller: MemberContext, asked: NewCorrection): StoredCorrection {
  const { correctionDays } = requireRecording(caller);
  const { workDate, checkIn, checkOut, wholeDay, reason } = asked;
  const me = ownEmployee(caller);
  const calendar = new WorkCalendar(caller);
  // Counted in days up to the employee's own today. Today gives 0 and passes; with a limit of 7, a
  // day 7 back passes and one 8 back is refused.
  const daysBack = daysBetween(workDate, calendar.todayOf(me));
  if (daysBack < 0) throw conflict('CORRECTION_FUTURE', 'This day is still to come.');
  if (daysBack > correctionDays) throw conflict('CORRECTION_TOO_OLD', 'This day is too long ago.');
  const hours = calendar.hoursOn(me, workDate);
  const from = calendar.instantOf(workDate, checkIn, hours.timezone);
  const to = calendar.endOf(workDate, checkOut, hours);
  if (to <= from) throw new Refusal(400, 'CORRECTION_TIMES', 'It ends too early.');
  // Serves both as the filter for a request already waiting and as the base of the new record,
  // where the status below must come after the spread to replace this one.
  const waiting = { user_id: me.userId, work_date: workDate, status: 'submitted' } as const;
  if (correctionsOf(caller).count(waiting) > 0) {
    throw conflict('CORRECTION_PENDING', 'One for this day is waiting already.');
  }
  const correction = {
    id: randomUUID(),
    ...waiting,
    status: askForDecision(caller, 'approval_requested', [workDate, workDate]),
    timezone: hours.timezone,
    checked_in: new Date(from).toISOString(),
    checked_out: new Date(to).toISOString(),
    wholeDay,
    reason,
    askedAt: caller.clock.now(),
    decision_note: null,
    version: 1,
  };
  if (correction.status === 'approved') correctDay(caller, correction);
  return correctionsOf(caller).save(correction);
}

export function decideCorrection(
  actor: ActorContext,
  correction: StoredCorrection,
  { version, decision, note }: { version: number; decision: Decision; note: string },
): StoredCorrection {
  const { user_id: userId, work_date: date } = correction;
  if (correction.status !== 'submitted') throw conflict('LEAVE_NOT_PENDING', 'It no longer waits.');
  const decided = revise(correction, version, { status: decision, decision_note: note || null });
  // The workday is rewritten before the decision is stored; a rejection leaves it as it was.
  if (decision === 'approved') correctDay(actor, decided);
  notify(actor, [userId], {
    kind: 'approval_decided',
    title: { says: actor.account ? decision : 'approvedAlone', days: [date, date] },
    body: note || undefined,
    link: 'people?tab=attendance',
  });
  return correctionsOf(actor).save(decided);
}

function correctDay(company: CompanyContext, correction: StoredCorrection): void {
  const { user_id: userId, work_date: date, checked_in, checked_out, wholeDay } = correction;
  const asked = { from: Date.parse(checked_in), to: Date.parse(checked_out) };
  // With this fallback the requested end never lies after the time of asking, so it is not taken
  // for a guess about hours still ahead.
  const askedAt = correction.askedAt ?? asked.to;
  // A day without a record counts as empty, so a correction can also create one.
  const recorded = findWorkday(company, userId, date)?.stints ?? [];
  const stints = correctedStints(recorded, { ...asked, askedAt, wholeDay });
  saveWorkday(company, { userId, date, stints, edited: true });
}

export function cancelCorrection(caller: MemberContext, id: string, version: number) {
  const correction = correctionsOf(caller).get(id);
  // Somebody else's request is answered as if it did not exist.
  if (correction.user_id !== caller.account.id) throw notFound();
  // Comes before the revision, so a repeated call with the old version still succeeds.
  if (correction.status === 'cancelled') return correction; // the first answer may have been lost
  if (correction.status !== 'submitted') throw conflict('INVALID_TRANSITION', 'It was decided.');
  return correctionsOf(caller).save(revise(correction, version, { status: 'cancelled' }));
}
