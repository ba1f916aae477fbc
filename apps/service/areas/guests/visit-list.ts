import type { CompanyContext } from '#service/frame/context.ts';
import { asSeenIn, hasGivenUpIn } from './presence.ts';
import { type StoredVisit, visitsOf } from './visits.ts';

interface VisitFilters {
  status?: StoredVisit['status'] | undefined;
  eventId?: string | undefined;
  limit?: number | undefined;
}

/** Newest first. */
export function listVisits(
  company: CompanyContext,
  { status, eventId, limit }: VisitFilters,
): StoredVisit[] {
  const read = (stored: StoredVisit['status'] | undefined, most?: number) =>
    visitsOf(company)
      .where({ status: stored, eventId }, { orderBy: 'createdAt', descending: true, limit: most })
      .map(asSeenIn(company));
  if (status !== 'active' && status !== 'ended') return read(status, limit);
  // Open ones are few. Those of people who have gone count as ended.
  const open = read('active').filter((visit) => visit.status === status);
  const ended = status === 'ended' ? read('ended', limit) : [];
  return [...open, ...ended]
    .sort((one, other) => other.createdAt.localeCompare(one.createdAt))
    .slice(0, limit);
}

/** Everybody who stands at the door now. */
export function visitsWaiting(company: CompanyContext): StoredVisit[] {
  const hasGivenUp = hasGivenUpIn(company);
  const requested = visitsOf(company).where({ status: 'requested' });
  return requested.filter((visit) => !hasGivenUp(visit));
}

/** Everybody who is in the office now, or in a meeting with their visit's page open. */
export function visitsInside(company: CompanyContext): StoredVisit[] {
  return listVisits(company, { status: 'active' });
}
