/*
 * Goes through the leave and corrections still submitted when a member may have stopped deciding.
 * For each, isGranted acts for the requester, asks the present deciders where needed, and reports
 * whether the request is granted at once because nobody else can decide. A granted one is then
 * approved here.
 */
import { onBehalfOf } from '#service/directory/members.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { askForDecision, decidersFor } from './approvers.ts';
import { correctionsOf, decideCorrection } from './attendance/corrections.ts';
import { decideLeave } from './leave/deciding-leave.ts';
import { leaveOf } from './leave/leave.ts';
import { ownEmployee } from './staff.ts';

/** After somebody left or got another role: what they alone were asked goes to whoever decides now. */
export function askOthersInsteadOf(company: CompanyContext, accountId: string): void {
  const waiting = { status: 'submitted' } as const;
  for (const leave of leaveOf(company).where(waiting)) {
    const { userId, version, firstDay, lastDay } = leave;
    if (isGranted(company, accountId, userId, 'leave_request', [firstDay, lastDay])) {
      decideLeave(company, leave, { version, decision: 'approved', note: '' });
    }
  }
  for (const correction of correctionsOf(company).where(waiting)) {
    const { user_id: userId, version, work_date: day } = correction;
    if (isGranted(company, accountId, userId, 'approval_requested', [day, day])) {
      decideCorrection(company, correction, { version, decision: 'approved', note: '' });
    }
  }
}

function isGranted(
  company: CompanyContext,
  formerDecider: string,
  requesterId: string,
  ...request: [kind: string, days: [first: string, last: string]]
): boolean {
  const requester = onBehalfOf(company, requesterId);
  // A requester who can't be acted for keeps the request as it is.
  if (!requester) return false;
  const deciders = decidersFor(requester);
  const wasTheirs = ownEmployee(requester).profile.managerUserId === formerDecider;
  // The request stays with those asked unless the former decider was the manager and is no longer
  // among the deciders. With no deciders at all it counts as not asked, and askForDecision then
  // returns approved.
  const isAsked = deciders.length > 0 && (!wasTheirs || deciders.includes(formerDecider));
  return !isAsked && askForDecision(requester, ...request) === 'approved';
}
