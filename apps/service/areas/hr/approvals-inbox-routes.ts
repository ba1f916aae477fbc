/*
 * Serves the approvals inbox: one call lists what waits for the caller, the other passes a
 * decision on to the source the request came from, which carries it out.
 */
import type { Hono } from 'hono';
import { HR_CALLS } from '#contracts/people/hr-calls.ts';
import { conflict } from '#service/frame/refusals.ts';
import { may, requires, type ServiceEnv } from '#service/frame/route.ts';
import { serving } from '#service/frame/serving.ts';
import { revise } from '#service/frame/versions.ts';
import { approvalsFor, waitingInAllAreas } from './approvals-inbox.ts';
import { selfApproval } from './approvers.ts';
import { leaveWaitingFor } from './leave/leave-view.ts';

export function serveInbox(company: Hono<ServiceEnv>): void {
  const serve = serving(company, HR_CALLS);
  const reads = requires('people.read');

  serve('GET company/hr/approvals', reads, (c) => ({
    leave: leaveWaitingFor(c.var),
    approvals: approvalsFor(c.var),
    canDecideAi: may(c.var, 'ai.approve') && c.var.company.modules.includes('module.ai'),
  }));

  serve('POST company/approval-requests/:id/decision', reads, (c, { id, input }) => {
    const { version, ...verdict } = input;
    // Unlike approvalsFor, this keeps the caller's own requests, so the check below can answer
    // them with the self-approval refusal instead of this conflict.
    const found = waitingInAllAreas(c.var).find(({ request }) => request.id === id);
    // The one code for which the page says "This request was already decided."
    if (!found) throw conflict('LEAVE_NOT_PENDING', 'This request does not wait for you.');
    if (found.request.requestedBy === c.var.account.id) throw selfApproval();
    // The result is dropped; the version is used up here, since decide gets only the verdict.
    revise(found.request, version, {});
    found.source.decide(c.var, id, verdict);
    return { id };
  });
}
