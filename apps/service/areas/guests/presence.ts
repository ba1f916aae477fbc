import { MINUTE_MS, timestamp } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { liveChannelOf } from '#service/live/live-channel.ts';
import type { StoredVisit } from './visits.ts';

/** An open page reports every 15 seconds, one in the background every minute. */
const GONE_AFTER_MS = 3 * MINUTE_MS;

/** Tells of an open visit whether somebody is there: in the office, or with its page still open. */
export function presenceIn(company: CompanyContext) {
  const since = timestamp(company.clock, -GONE_AFTER_MS);
  const sessions = liveChannelOf(company).sessions(company.organizationId);
  const standing = new Set(sessions.map(({ participant }) => participant.credentialId));
  return ({ id, lastSeenAt = '' }: Pick<StoredVisit, 'id' | 'lastSeenAt'>) =>
    standing.has(id) || lastSeenAt >= since;
}

/** Tells who asked to come in and closed the page. They may come back to the same request. */
export function hasGivenUpIn(company: CompanyContext) {
  const isThere = presenceIn(company);
  return (visit: StoredVisit) => visit.status === 'requested' && !isThere(visit);
}

/**
 * Gives visits as people see them. Whoever closed the page has left when it last reported, though
 * their visit stays open until its time is up: they may come back.
 */
export function asSeenIn(company: CompanyContext) {
  const isThere = presenceIn(company);
  return (visit: StoredVisit): StoredVisit =>
    visit.status === 'active' && !isThere(visit)
      ? { ...visit, status: 'ended', endedAt: visit.lastSeenAt }
      : visit;
}
