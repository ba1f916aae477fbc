/*
 * Turns stored visits into the two shapes shown to others: a record for the visitors' log and a
 * fuller view of one guest with policy and capabilities. The log and the overview's average share
 * one reading of when somebody came in and left, so their lengths agree.
 */
import type { GuestPromotion, GuestVisit } from '#contracts/visitors/guests.ts';
import type { VisitRecord } from '#contracts/visitors/visitor-records.ts';
import { guestCapabilities } from '#rules/visitors/guest-policy-rules.ts';
import { hasGivenUpIn } from '#service/areas/guests/presence.ts';
import { hostNameOf, type StoredVisit } from '#service/areas/guests/visits.ts';
import { invitationsOf, statusOf } from '#service/areas/members/invitations.ts';
import { accountsIn } from '#service/directory/accounts.ts';
import { MINUTE_MS } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { officeEventsOf } from './office-events.ts';

/** Nobody came in who had given up waiting by then, admitted or not. */
function hasComeIn({ admittedAt, endedAt }: StoredVisit): boolean {
  // The timestamps are compared as text, which holds while they share one ISO format. An end equal
  // to the admission still counts as having come in.
  return !!admittedAt && !(endedAt && endedAt < admittedAt);
}

/**
 * Null both for somebody still inside and for somebody who never came in.
 */
const leftAt = (visit: StoredVisit) => (hasComeIn(visit) && visit.endedAt) || null;

/**
 * A very short visit gives 0, so callers must test for null and not for a falsy value.
 */
export function minutesInside(visit: StoredVisit): number | null {
  const left = leftAt(visit);
  if (!visit.admittedAt || !left) return null;
  return Math.round((Date.parse(left) - Date.parse(visit.admittedAt)) / MINUTE_MS);
}

export function visitRecord(company: CompanyContext, visit: StoredVisit): VisitRecord {
  const { id, kind, status, email, purpose, eventId, requestedAt, createdAt } = visit;
  // A visit that ended at 10:05 and was admitted at 10:07 shows no admission, no end and no
  // length, though its status stays as stored.
  return {
    id,
    kind,
    status,
    email,
    purpose,
    eventId,
    requestedAt,
    createdAt,
    name: visit.displayName,
    company: visit.company,
    eventName: eventId && officeEventsOf(company).find(eventId)?.name,
    hostName: hostNameOf(company, visit),
    admittedAt: (hasComeIn(visit) && visit.admittedAt) || null,
    endedAt: leftAt(visit),
    durationMinutes: minutesInside(visit),
    filesExchanged: visit.filesExchanged ?? 0,
    meetingsJoined: visit.meetingsJoined ?? 0,
    signEnvelopes: visit.signEnvelopeIds?.length ?? 0,
    hasClosedPage: hasGivenUpIn(company)(visit),
  };
}

export function guestVisit(company: CompanyContext, visit: StoredVisit): GuestVisit {
  const { id, displayName, status, policy, createdAt, requestedAt, decidedAt, lastSeenAt } = visit;
  const account = visit.accountId ? accountsIn(company).get(visit.accountId) : undefined;
  const user = account && {
    name: account.name,
    email: account.email,
    verified: !!account.addressProven,
  };
  // The one stored end time appears as revokedAt for a revoked visit and as endedAt for any other,
  // never as both.
  return {
    id,
    displayName,
    status,
    policy,
    createdAt,
    requestedAt,
    decidedAt,
    lastSeenAt,
    user: user ?? null,
    preset: policy.preset,
    capabilities: guestCapabilities(policy),
    hostName: hostNameOf(company, visit),
    expiresAt: policy.validity.expiresAt,
    [status === 'revoked' ? 'revokedAt' : 'endedAt']: visit.endedAt,
    promotion: promotionOf(company, visit),
  };
}

/** It follows its invitation. */
function promotionOf(company: CompanyContext, { promotion }: StoredVisit): GuestPromotion | null {
  if (!promotion) return null;
  // The invitation's id is taken out, so it does not reach the view.
  const { invitationId, ...shown } = promotion;
  const invitation = invitationId && statusOf(company, invitationsOf(company).get(invitationId));
  // No invitation means the guest became a member at once. Otherwise accepted gives completed,
  // pending gives invited, and any other state gives revoked.
  if (!invitation || invitation === 'accepted') return { ...shown, status: 'completed' };
  return { ...shown, status: invitation === 'pending' ? 'invited' : 'revoked' };
}
