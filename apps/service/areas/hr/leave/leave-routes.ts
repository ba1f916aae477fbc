/*
 * Serves leave to members: seeing it, asking for it, deciding on it and taking it back. A new
 * request is drafted and checked before a decision is asked for, and stored last, so a refused one
 * leaves nothing behind. Deciding and cancelling load the stored leave first, because who may do
 * it depends on whose it is.
 */
import type { Hono } from 'hono';
import { HR_CALLS } from '#contracts/people/hr-calls.ts';
import { askForDecision, demandDecider } from '#service/areas/hr/approvers.ts';
import { WorkCalendar } from '#service/areas/hr/schedules/working-days-and-holidays.ts';
import { ownEmployee } from '#service/areas/hr/staff.ts';
import { conflict, notFound } from '#service/frame/refusals.ts';
import { requires, type ServiceEnv } from '#service/frame/route.ts';
import { serving } from '#service/frame/serving.ts';
import { revise } from '#service/frame/versions.ts';
import { decideLeave } from './deciding-leave.ts';
import { isStanding, leaveOf } from './leave.ts';
import { leaveView } from './leave-view.ts';
import { checkAgainstOwnLeave, draftLeave } from './new-leave.ts';

export function serveLeave(company: Hono<ServiceEnv>): void {
  const serve = serving(company, HR_CALLS);
  const reads = requires('people.read');

  serve('GET company/hr/leave', reads, (c) => leaveView(c.var));

  serve('POST company/hr/leave', reads, (c, { input }) => {
    const leave = draftLeave(c.var, input);
    checkAgainstOwnLeave(c.var, leave);
    // The status comes from here and replaces the 'submitted' of the draft.
    const status = askForDecision(c.var, 'leave_request', [leave.firstDay, leave.lastDay]);
    leaveOf(c.var).save({ ...leave, status });
    return { id: leave.id };
  });

  serve('POST company/hr/leave/:id/decision', reads, (c, { id, input }) => {
    const leave = leaveOf(c.var).get(id);
    // Everybody with `people.read` gets this far, so the right to decide is checked against the
    // person whose leave it is.
    demandDecider(c.var, leave.userId);
    decideLeave(c.var, leave, input);
    return { id };
  });

  serve('POST company/hr/leave/:id/cancel', reads, (c, { id, input }) => {
    const leave = leaveOf(c.var).get(id);
    // To anybody else the leave does not exist, not even to the manager who approved it.
    if (leave.userId !== c.var.account.id) throw notFound();
    // Stands before `revise`, since a repeated call still carries the version from before the
    // first one.
    if (leave.status === 'cancelled') return { id }; // the first answer may have been lost
    const today = new WorkCalendar(c.var).todayOf(ownEmployee(c.var));
    // Today is the day where the person works. If that is 2 June, leave from 2 June is refused and
    // leave from 3 June can be cancelled.
    if (!isStanding(leave) || leave.firstDay <= today) {
      throw conflict('LEAVE_NOT_CANCELLABLE', 'It has started or was declined.');
    }
    leaveOf(c.var).save(revise(leave, input.version, { status: 'cancelled' }));
    return { id };
  });
}
