import type { GuestPolicy } from '#contracts/visitors/guest-policy.ts';
import type { VisitorProfile } from '#contracts/visitors/public-office.ts';
import type { EntryRequest } from '#contracts/visitors/visit-calls.ts';
import type { VisitorProfileField } from '#contracts/visitors/vocabulary.ts';
import { demandEventDoorsOpen } from '#service/areas/visitors/event-doors.ts';
import { visitorSettingsOf } from '#service/areas/visitors/visitor-settings.ts';
import { publishedWorld } from '#service/areas/worlds/worlds.ts';
import { timestamp } from '#service/frame/clock.ts';
import { conflict, invalid } from '#service/frame/refusals.ts';
import { guestLinksOf } from './guest-links.ts';
import { type LinkHolder, visitDenied } from './guest-tokens.ts';
import { beginVisit, demandAdmissible, endVisit, type StoredVisit, visitsOf } from './visits.ts';
import { entranceOf } from './what-guests-are-asked.ts';

/** Uses the link once. `known` tells what a browser shows: an account's session, and its mark. */
export function enterByLink(
  holder: LinkHolder,
  request: EntryRequest,
  known: Pick<StoredVisit, 'accountId' | 'visitorKey'>,
) {
  const { company, link } = holder;
  const { profile = {} } = request;
  const entrance = entranceOf(company, link);
  const kind = entrance.kind === 'guest' ? 'office' : entrance.kind;
  demandAdmissible(company, kind);
  if (wasDeclined(holder, known.accountId)) throw visitDenied();
  // It holds one place in the hall: passed on, it must not let in a crowd.
  if (link.registrant) {
    for (const visit of visitsOf(company).where({ linkId: link.id }))
      endVisit(company, visit, 'ended');
  }
  const email = profile.email ?? link.guestEmail;
  demandEventDoorsOpen(holder, { ...known, email });
  if (entrance.termsRequired && !request.acceptTerms) {
    throw conflict('TERMS_REQUIRED', 'Accept the visit terms.');
  }
  demandComplete(profile, entrance.profileFields);

  const lastUsedAt = timestamp(company.clock);
  guestLinksOf(company).save({ ...link, useCount: link.useCount + 1, lastUsedAt });
  return beginVisit(company, {
    kind,
    ...known,
    linkId: link.id,
    eventId: link.eventId,
    policy: confinedPolicy(holder),
    displayName: link.displayName ?? request.name,
    email,
    company: profile.company ?? link.registrant?.company,
    phone: profile.phone ?? link.registrant?.phone,
    jobTitle: profile.jobTitle ?? link.registrant?.jobTitle,
    purpose: kind === 'meeting' ? undefined : (profile.purpose ?? entrance.purpose),
  });
}

/** An office visitor whose link names no place keeps to the company's default zones. */
function confinedPolicy({ company, link: { policy, eventId } }: LinkHolder): GuestPolicy {
  const { scope, visitor } = policy;
  if (!visitor || eventId) return policy;
  const { floorIds, roomIds, zoneIds, seatIds } = visitor;
  const named = [floorIds, roomIds, zoneIds, seatIds].flat();
  const namesPlace = scope.floorId || scope.roomId || named.length > 0;
  if (namesPlace) return policy;
  // The defaults name zones of all the company's offices.
  const defaults = visitorSettingsOf(company).defaultZoneIds;
  const { zones } = publishedWorld(company, scope.worldId).snapshot;
  const inThisOffice = defaults.filter((zoneId) => zones.some(({ id }) => id === zoneId));
  return { ...policy, visitor: { ...visitor, zoneIds: inThisOffice } };
}

/** The page reads the names after "Complete:". */
export function demandComplete(told: VisitorProfile, asked: readonly VisitorProfileField[]): void {
  const missing = asked.filter((field) => !told[field === 'job_title' ? 'jobTitle' : field]);
  if (missing.length > 0) throw invalid(`Complete: ${missing.join(', ')}`);
}

/** A no to one person does not close a link that is meant for many. */
export function wasDeclined({ company, link }: LinkHolder, accountId: string | undefined): boolean {
  const isPersonal = Boolean(link.displayName ?? link.guestEmail);
  return visitsOf(company)
    .where({ linkId: link.id, status: 'denied' })
    .some((visit) => isPersonal || (accountId !== undefined && visit.accountId === accountId));
}
