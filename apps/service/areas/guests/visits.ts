import type { GuestPolicy } from '#contracts/visitors/guest-policy.ts';
import type { VisitRecord } from '#contracts/visitors/visitor-records.ts';
import type { VisitPurpose, VisitStatus } from '#contracts/visitors/vocabulary.ts';
import { visitorSettingsOf } from '#service/areas/visitors/visitor-settings.ts';
import { accountsIn } from '#service/directory/accounts.ts';
import { timestamp } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { conflict } from '#service/frame/refusals.ts';
import { companyCollection } from '#service/store/collection.ts';

/** One person's stay, from asking at the door to leaving. */
export interface StoredVisit {
  id: string;
  kind: VisitRecord['kind'];
  status: VisitStatus;
  displayName: string;
  /** The link's, as it was on arrival. It names the host. */
  policy: GuestPolicy;
  /** Of a guest who is signed in. */
  accountId?: string | undefined;
  eventId?: string | undefined;
  email?: string | undefined;
  company?: string | undefined;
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
  indexes: [['createdAt'], ['status', 'createdAt'], ['admittedAt']],
});

export function hostNameOf(company: CompanyContext, { policy }: StoredVisit): string | null {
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
  const now = timestamp(company.clock);
  return visitsOf(company).save({
    ...visit,
    status,
    decidedAt: now,
    admittedAt: approve ? now : undefined,
  });
}

/** A visit that is over stays as it ended. */
export function endVisit(
  company: CompanyContext,
  visit: StoredVisit,
  status: 'ended' | 'revoked',
): StoredVisit {
  if (!OPEN_STATUSES.includes(visit.status)) return visit;
  return visitsOf(company).save({ ...visit, status, endedAt: timestamp(company.clock) });
}
