import { randomUUID } from 'node:crypto';
import { GUEST_PREFIX } from '#contracts/communications/media.ts';
import type { GuestPolicy } from '#contracts/visitors/guest-policy.ts';
import type { VisitRecord } from '#contracts/visitors/visitor-records.ts';
import type { VisitPurpose, VisitStatus } from '#contracts/visitors/vocabulary.ts';
import { mediaRoomsOf } from '#service/areas/media/media-rooms.ts';
import { unseatVisitor } from '#service/areas/meetings/visitor-seats.ts';
import { officeEventsOf } from '#service/areas/visitors/office-events.ts';
import { visitorSettingsOf } from '#service/areas/visitors/visitor-settings.ts';
import { accountsIn } from '#service/directory/accounts.ts';
import { MINUTE_MS, timestamp } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { conflict } from '#service/frame/refusals.ts';
import { digest, randomSecret } from '#service/frame/secrets.ts';
import { defineJob } from '#service/jobs/job.ts';
import { liveChannelOf } from '#service/live/live-channel.ts';
import { companyCollection } from '#service/store/collection.ts';
import { presenceIn } from './presence.ts';
import {
  longestWaitMs,
  mustBeLetIn,
  settleRequest,
  tellOfRequest,
  withdrawRequest,
} from './waiting-at-the-door.ts';

/** One person's stay, from asking at the door to leaving. */
export interface StoredVisit {
  id: string;
  kind: VisitRecord['kind'];
  status: VisitStatus;
  displayName: string;
  /** The link's, as it was on arrival. It names the host, and once they are in, their time. */
  policy: GuestPolicy;
  tokenDigest?: string;
  /** Absent for somebody who came without one. */
  linkId?: string;
  /** Of a guest who is signed in. */
  accountId?: string | undefined;
  /** How an event's doors know this browser again, as a digest. */
  visitorKey?: string | undefined;
  eventId?: string | undefined;
  email?: string | undefined;
  company?: string | undefined;
  phone?: string | undefined;
  jobTitle?: string | undefined;
  purpose?: VisitPurpose | undefined;
  createdAt: string;
  requestedAt?: string | undefined;
  decidedAt?: string | undefined;
  admittedAt?: string | undefined;
  lastSeenAt?: string | undefined;
  endedAt?: string | undefined;
  filesExchanged?: number;
  meetingsJoined?: number;
  signEnvelopeIds?: string[];
  /** Without an invitation, the guest became a member at once. */
  promotion?: { targetRole: string; createdAt: string; invitationId?: string };
}

export const OPEN_STATUSES: readonly VisitStatus[] = ['requested', 'approved', 'active'];

export const visitsOf = companyCollection<StoredVisit>('guest-visits', {
  indexes: [
    ['createdAt'],
    ['status', 'createdAt'],
    ['admittedAt'],
    ['tokenDigest'],
    ['linkId'],
    ['eventId'],
  ],
});

export function hostNameOf(
  company: CompanyContext,
  { policy }: Pick<StoredVisit, 'policy'>,
): string | null {
  const { hostUserId } = policy.scope;
  return hostUserId && accountsIn(company).get(hostUserId).name;
}

/** Meeting guests never enter the office, so its settings do not hold for them. */
export function demandAdmissible(company: CompanyContext, kind: StoredVisit['kind']): void {
  const { emergencyDisabledAt, officeVisitorsEnabled } = visitorSettingsOf(company);
  if (kind !== 'meeting' && emergencyDisabledAt) {
    throw conflict('VISITORS_PAUSED', 'Visitor access is stopped.');
  }
  if (kind === 'office' && !officeVisitorsEnabled) {
    throw conflict('VISITORS_PAUSED', 'This company receives no office visitors.');
  }
}

/** Of somebody who came into a meeting from their visit. */
export function visitInSeat(
  company: CompanyContext,
  seat: { id: string },
): StoredVisit | undefined {
  return visitsOf(company).find(seat.id.slice(GUEST_PREFIX.length));
}

/** Lets somebody in, or has them wait where the policy asks for a yes. The token is told once. */
export function beginVisit(
  company: CompanyContext,
  arrival: Omit<StoredVisit, 'id' | 'status' | 'createdAt'>,
): { visit: StoredVisit; token: string } {
  demandAdmissible(company, arrival.kind);
  const token = randomSecret();
  const now = timestamp(company.clock);
  const visit: StoredVisit = {
    ...arrival,
    id: randomUUID(),
    tokenDigest: digest(token),
    status: 'requested',
    createdAt: now,
    requestedAt: now,
    lastSeenAt: now,
  };
  const begin = mustBeLetIn(company, visit) ? keepWaiting : admit;
  return { visit: begin(company, visit), token };
}

/** The same decision again changes nothing: the first answer may have been lost. */
export function decideVisit(
  company: CompanyContext,
  visit: StoredVisit,
  { approve }: { approve: boolean },
): StoredVisit {
  const status = approve ? 'active' : 'denied';
  if (visit.status === status) return visit;
  if (visit.status !== 'requested')
    throw conflict('INVALID_TRANSITION', `This visit is ${visit.status}.`);
  if (approve) demandAdmissible(company, visit.kind);
  settleRequest(company, visit);
  const decided = { ...visit, decidedAt: timestamp(company.clock) };
  return approve ? admit(company, decided) : visitsOf(company).save({ ...decided, status });
}

/** The one way out. A visit that is over stays as it ended. */
export function endVisit(
  company: CompanyContext,
  visit: StoredVisit,
  status: 'ended' | 'revoked',
): StoredVisit {
  if (!OPEN_STATUSES.includes(visit.status)) return visit;
  runningOut.cancel(company, visit.id);
  if (visit.status === 'requested') withdrawRequest(company, visit.id);
  if (visit.meetingsJoined) unseatVisitor(company, visit.id);
  company.store.afterCommit(() => {
    liveChannelOf(company).revoke(visit.id);
    mediaRoomsOf(company).revoke(visit.id);
  });
  // Whoever closed the page before has left then, and not when their time was up.
  const endedAt = presenceIn(company)(visit) ? timestamp(company.clock) : visit.lastSeenAt;
  return visitsOf(company).save({ ...visit, status, endedAt });
}

export function openVisitsOf(company: CompanyContext): StoredVisit[] {
  return OPEN_STATUSES.flatMap((status) => visitsOf(company).where({ status }));
}

export const runningOut = defineJob({
  name: 'guests/run-out',
  run(company, { id }: { id: string }): void {
    endVisit(company, visitsOf(company).get(id), 'ended');
  },
});

function keepWaiting(company: CompanyContext, visit: StoredVisit): StoredVisit {
  const { id } = visit;
  runningOut.schedule(company, { id }, { inMs: longestWaitMs(company, visit), key: id });
  tellOfRequest(company, visit);
  return visitsOf(company).save(visit);
}

/** The time counts from coming in, not from waiting. A plain guest stays as long as the link lasts. */
function admit(company: CompanyContext, visit: StoredVisit): StoredVisit {
  const admittedAt = timestamp(company.clock);
  return saveTime(company, { ...visit, status: 'active', admittedAt }, admittedAt);
}

/** For those inside an event whose times have changed. */
export function retimeVisits(company: CompanyContext, eventId: string): void {
  for (const visit of visitsOf(company).where({ eventId, status: 'active' })) {
    if (visit.admittedAt) saveTime(company, visit, visit.admittedAt);
  }
}

function saveTime(company: CompanyContext, visit: StoredVisit, admittedAt: string): StoredVisit {
  const { id, policy } = visit;
  const expiresAt = endOfStay(company, visit, admittedAt);
  runningOut.schedule(company, { id }, { at: expiresAt, key: id });
  const validity = { ...policy.validity, expiresAt };
  return visitsOf(company).save({ ...visit, policy: { ...policy, validity } });
}

function endOfStay(
  company: CompanyContext,
  { eventId, policy: { visitor, validity } }: StoredVisit,
  admittedAt: string,
): string {
  const event = eventId && officeEventsOf(company).get(eventId);
  if (!event && !visitor) return validity.expiresAt;
  const usual = visitor?.visitMinutes ?? visitorSettingsOf(company).defaultVisitMinutes;
  const minutes = event ? event.visitMinutes : usual;
  const lastsUntil = Date.parse(admittedAt) + minutes * MINUTE_MS;
  const endsAt = event ? Date.parse(event.endsAt) : Infinity;
  return new Date(Math.min(lastsUntil, endsAt)).toISOString();
}
