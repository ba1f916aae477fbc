/*
 * Gathers what waits for the caller's decision: leave comes from leaveWaitingFor, the rest from
 * the approval sources of the areas, each request paired with its source so that a decision can go
 * back there.
 */
import type { ApprovalRequest } from '#contracts/people/hr.ts';
import { accountsIn } from '#service/directory/accounts.ts';
import type { MemberContext } from '#service/frame/context.ts';
import { leaveWaitingFor } from './leave/leave-view.ts';

export function countWaitingApprovals(caller: MemberContext): number {
  return leaveWaitingFor(caller).length + approvalsFor(caller).length;
}

export function waitingInAllAreas(caller: MemberContext) {
  const sources = caller.areas.flatMap((area) => area.approvals ?? []);
  return sources.flatMap((source) =>
    source.waitingFor(caller).map((request) => ({ source, request })),
  );
}

/**
 * Sorted by created_at as text. The caller's own requests are left out, while one without a
 * requestedBy stays in.
 */
export function approvalsFor(caller: MemberContext): ApprovalRequest[] {
  return waitingInAllAreas(caller)
    .filter(({ request }) => request.requestedBy !== caller.account.id)
    .map(({ source, request }) => ({
      id: request.id,
      entity_type: source.entityType,
      entity_name: request.name,
      requested_by_name: request.requestedBy && accountsIn(caller).get(request.requestedBy).name,
      created_at: request.createdAt,
      version: request.version,
    }))
    .sort((one, other) => one.created_at.localeCompare(other.created_at));
}
