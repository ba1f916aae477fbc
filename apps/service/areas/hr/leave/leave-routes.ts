import { randomUUID } from 'node:crypto';
import type { Hono } from 'hono';
import { daysBetween } from '#contracts/calendar-days.ts';
import { HR_CALLS, type NewLeave } from '#contracts/people/hr-calls.ts';
import {
  askForDecision,
  daysInWords,
  demandDecider,
  verdictInWords,
} from '#service/areas/hr/approvers.ts';
import { WorkCalendar } from '#service/areas/hr/schedules/who-works-when.ts';
import { ownEmployee } from '#service/areas/hr/staff.ts';
import { notify } from '#service/areas/notifications/notifications.ts';
import type { MemberContext } from '#service/frame/context.ts';
import { conflict, invalid, notFound, Refusal } from '#service/frame/refusals.ts';
import { requires, type ServiceEnv } from '#service/frame/route.ts';
import { serving } from '#service/frame/serving.ts';
import { revise } from '#service/frame/versions.ts';
import { balanceOf, isStanding, LEAVE_TYPES, leaveOf, type StoredLeave } from './leave.ts';
import { leaveView } from './leave-view.ts';

const LONGEST_LEAVE_DAYS = 3 * 366;

export function serveLeave(company: Hono<ServiceEnv>): void {
  const serve = serving(company, HR_CALLS);
  const reads = requires('people.read');

  serve('GET company/hr/leave', reads, (c) => leaveView(c.var));

  serve('POST company/hr/leave', reads, (c, { input }) => {
    const leave = draftLeave(c.var, input);
    checkAgainstOwnLeave(c.var, leave);
    leaveOf(c.var).save(leave);
    askForDecision(c.var, 'leave_request', daysInWords(c.var, leave.firstDay, leave.lastDay));
    return { id: leave.id };
  });

  serve('POST company/hr/leave/:id/decision', reads, (c, { id, input }) => {
    const leave = leaveOf(c.var).get(id);
    demandDecider(c.var, leave.userId);
    if (leave.status !== 'submitted') throw conflict('LEAVE_NOT_PENDING', 'It no longer waits.');
    leaveOf(c.var).save(
      revise(leave, input.version, {
        status: input.decision,
        decidedByName: c.var.account.name,
        decisionNote: input.note,
      }),
    );
    notify(c.var, [leave.userId], {
      kind: 'leave_decided',
      title: verdictInWords(c.var, input.decision, leave.firstDay, leave.lastDay),
      body: input.note || undefined,
      link: 'people?tab=leave',
    });
    return { id };
  });

  serve('POST company/hr/leave/:id/cancel', reads, (c, { id, input }) => {
    const leave = leaveOf(c.var).get(id);
    if (leave.userId !== c.var.account.id) throw notFound();
    if (leave.status === 'cancelled') return { id }; // the first answer may have been lost
    const today = new WorkCalendar(c.var).todayOf(ownEmployee(c.var));
    if (!isStanding(leave) || leave.firstDay <= today) {
      throw conflict('LEAVE_NOT_CANCELLABLE', 'It has started or was declined.');
    }
    leaveOf(c.var).save(revise(leave, input.version, { status: 'cancelled' }));
    return { id };
  });
}

function draftLeave(caller: MemberContext, asked: NewLeave): StoredLeave {
  const { leaveTypeId: typeId, startsOn: firstDay, endsOn: lastDay, reason } = asked;
  if (lastDay < firstDay) throw new Refusal(400, 'LEAVE_DATES_INVALID', 'It ends too early.');
  if (daysBetween(firstDay, lastDay) > LONGEST_LEAVE_DAYS) throw invalid('It is too long.');
  const me = ownEmployee(caller);
  const chargedDays = new WorkCalendar(caller).workingDays(me, firstDay, lastDay);
  if (chargedDays.length === 0) throw conflict('LEAVE_NO_WORKING_DAYS', 'Nobody works then.');
  return {
    id: randomUUID(),
    userId: me.userId,
    typeId,
    firstDay,
    lastDay,
    chargedDays,
    reason,
    status: 'submitted',
    decidedByName: null,
    decisionNote: '',
    version: 1,
  };
}

function checkAgainstOwnLeave(caller: MemberContext, leave: StoredLeave): void {
  const type = LEAVE_TYPES.find(({ id }) => id === leave.typeId);
  if (!type) throw invalid('There is no such leave type.');
  const own = leaveOf(caller).where({ userId: leave.userId }).filter(isStanding);
  if (own.some((other) => other.firstDay <= leave.lastDay && leave.firstDay <= other.lastDay)) {
    throw conflict('LEAVE_OVERLAP', 'Some of these days are leave already.');
  }
  for (const year of new Set(leave.chargedDays.map((day) => day.slice(0, 4)))) {
    const { remaining } = balanceOf([...own, leave], type, year);
    if (remaining !== null && remaining < 0) {
      throw conflict('LEAVE_BALANCE_EXCEEDED', `Not enough days are left in ${year}.`);
    }
  }
}
