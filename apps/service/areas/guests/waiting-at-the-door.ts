/*
 * Handles a visitor who has to be let in: whether a visit needs a decision, how long it may wait,
 * and who hears of it. tellOfRequest notifies the host, or the members who manage visitors, and
 * after the store commits it offers the decision to their open sessions. settleRequest marks that
 * news read and withdraws the offer. Who receives is worked out afresh on each call, not kept with
 * the visit.
 */
import { REQUESTED_VISIT_KEEP_MS } from '#contracts/visitors/visit-times.ts';
import { linkFor } from '#rules/people/area-permissions.ts';
import { markNewsRead, notify } from '#service/areas/notifications/notifications.ts';
import { activeMembers, findMember, permissionsOf } from '#service/directory/members.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { liveChannelOf } from '#service/live/live-channel.ts';
import type { LiveSession } from '#service/live/live-session.ts';
import type { StoredVisit } from './visits.ts';

const QUEUE = 'admin/visitors/waiting';

/** A link outlasts its host's time at the company, but opens no door by itself any more. */
export function mustBeLetIn(
  company: CompanyContext,
  { policy, eventId }: Pick<StoredVisit, 'policy' | 'eventId'>,
): boolean {
  const { hostUserId } = policy.scope;
  // Only a named host can have left: with a null hostUserId, or on an event visit,
  // approvalRequired alone decides.
  const hasHostLeft = !eventId && hostUserId !== null && !findMember(company, hostUserId);
  return policy.validity.approvalRequired || hasHostLeft;
}

/** Nobody waits longer than their link lasts. */
export function longestWaitMs(company: CompanyContext, { policy }: StoredVisit): number {
  const linkLeftMs = Date.parse(policy.validity.expiresAt) - company.clock.now();
  // Zero or negative once the link has run out; with two minutes left it is at most 120000.
  return Math.min(linkLeftMs, REQUESTED_VISIT_KEEP_MS);
}

/** The host; without one, those who look after visitors. */
function receiversOf(company: CompanyContext, { policy }: StoredVisit) {
  const host = findMember(company, policy.scope.hostUserId ?? '');
  if (host) return [host];
  return activeMembers(company).filter((one) =>
    permissionsOf(company, one).includes('visitors.manage'),
  );
}

export function tellOfRequest(company: CompanyContext, visit: StoredVisit): void {
  // A push shows the title alone.
  const title = { says: 'atDoor', about: visit.displayName } as const;
  // The notification goes out in the name of the visit, whose id settleRequest later hands to
  // markNewsRead.
  const guest = { ...company, account: { id: visit.id, name: visit.displayName } };
  for (const member of receiversOf(company, visit)) {
    const rights = permissionsOf(company, member);
    const seesQueue = rights.includes('visitors.read') && linkFor(rights, QUEUE) === QUEUE;
    const link = seesQueue ? QUEUE : `world/${visit.policy.scope.worldId}`;
    notify(guest, [member.accountId], { kind: 'visit_requested', title, link });
  }
  // Sessions are looked up inside the callback, so the offer reaches those open at that moment,
  // not those open when the request was made.
  company.store.afterCommit(() => offerDecision(company, visit, sessionsOf(company)));
}

/** To those among `sessions` whose decision it is. */
export function offerDecision(
  company: CompanyContext,
  visit: StoredVisit,
  sessions: readonly LiveSession[],
): void {
  const receivers = receiversOf(company, visit).map(({ accountId }) => accountId);
  for (const session of sessions) {
    // A member with several open sessions gets the offer in each of them.
    if (!receivers.includes(session.participant.actorId)) continue;
    session.send('guest.visit_requested', { visitId: visit.id, name: visit.displayName });
  }
}

/** Once one of them has decided. Of a visitor who gave up waiting they still learn. */
export function settleRequest(company: CompanyContext, visit: StoredVisit): void {
  const receivers = receiversOf(company, visit).map(({ accountId }) => accountId);
  markNewsRead(company, receivers, visit.id);
  withdrawRequest(company, visit.id);
}

export function withdrawRequest(company: CompanyContext, visitId: string): void {
  company.store.afterCommit(() => {
    // Goes to each human session of the company, not just to the receivers, and carries the id
    // without the name.
    for (const session of sessionsOf(company)) session.send('guest.visit_decided', { visitId });
  });
}

function sessionsOf(company: CompanyContext): LiveSession[] {
  return liveChannelOf(company)
    .sessions(company.organizationId)
    .filter(({ participant }) => participant.actorType === 'human');
}
