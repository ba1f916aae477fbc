/*
 * Issues, renews and revokes the links that lead to an event. A link with a registrant is personal
 * and one without is public. The terms of both kinds are derived from the event by termsOf, so
 * they can be written again when it changes. Links are revoked by a flag and stay stored, which
 * the attendee list relies on.
 */
import type { GuestPolicy } from '#contracts/visitors/guest-policy.ts';
import type { EventInvitations } from '#contracts/visitors/office-events.ts';
import type {
  EventInvitationResult,
  OfficeEventRecord,
} from '#contracts/visitors/visitor-records.ts';
import { policyPartsOf } from '#rules/visitors/guest-policy-rules.ts';
import {
  guestLinksOf,
  type StoredGuestLink,
  saveNewLink,
} from '#service/areas/guests/guest-links.ts';
import { timestamp } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { type EventNews, mailAttendee } from './event-mails.ts';

type Invitee = EventInvitations['invitees'][number];

export function workingLinksOf(company: CompanyContext, eventId: string): StoredGuestLink[] {
  return guestLinksOf(company).where({ eventId, isRevoked: false });
}

/**
 * Revoked links are left out, so an empty list means that the event needs a new public link.
 */
export function publicLinksOf(company: CompanyContext, eventId: string): StoredGuestLink[] {
  return workingLinksOf(company, eventId).filter(({ registrant }) => !registrant);
}

export function revokeLinks(company: CompanyContext, links: readonly StoredGuestLink[]): void {
  for (const link of links) guestLinksOf(company).save({ ...link, isRevoked: true });
}

/** Each address once, of those who registered or were invited. */
export function tellAttendees(
  company: CompanyContext,
  event: OfficeEventRecord,
  news: EventNews,
): void {
  // The map keeps one language for each address, that of the last link read. Links without an
  // address share the undefined key, which the loop passes over.
  const languages = new Map(
    workingLinksOf(company, event.id).map(({ guestEmail, language }) => [
      guestEmail?.toLowerCase(),
      language,
    ]),
  );
  for (const [to, language] of languages)
    if (to) mailAttendee(company, event, news, { to, language });
}

/** It ends the one before. Personal links go on working. */
export function issuePublicLink(company: CompanyContext, event: OfficeEventRecord): string {
  // This has to come first: afterwards the new link would be among the public ones and be revoked
  // too.
  revokeLinks(company, publicLinksOf(company, event.id));
  return saveNewLink(company, termsOf(event)).link;
}

/** Links that are out already follow a change of time, place or admission. */
export function updateLinks(company: CompanyContext, event: OfficeEventRecord): void {
  for (const link of workingLinksOf(company, event.id)) {
    // The terms replace event, office and policy; name, address, registrant and the link itself
    // stay.
    guestLinksOf(company).save({ ...link, ...termsOf(event) });
  }
}

export function savePersonalLink(
  company: CompanyContext,
  event: OfficeEventRecord,
  { email, name }: Invitee,
) {
  // The registrant is what makes this link personal. Without it, issuePublicLink would revoke it
  // as a public one.
  return saveNewLink(company, {
    ...termsOf(event),
    displayName: name,
    guestEmail: email,
    isInvitation: true,
    registrant: { registeredAt: timestamp(company.clock) },
  });
}

/** One link for each address, whatever its case. Inviting again replaces the earlier invitation. */
export function inviteToEvent(
  company: CompanyContext,
  event: OfficeEventRecord,
  invitees: readonly Invitee[],
): EventInvitationResult {
  // If an address comes twice, also in another case, one entry remains with the last name given.
  const byAddress = new Map(invitees.map(({ email, name }) => [email.toLowerCase(), name]));
  // Invitations are saved with the lower-case address from this map, so the plain lookup finds
  // them. Links from somebody's own registration are kept.
  const earlier = workingLinksOf(company, event.id).filter(
    ({ isInvitation, guestEmail = '' }) => isInvitation && byAddress.has(guestEmail),
  );
  // The earlier ones are already picked out, and end before the new ones are saved.
  revokeLinks(company, earlier);
  const invited = [...byAddress].map(([email, name]) => {
    // The mail carries the link, so the link is saved first.
    const { id, link } = savePersonalLink(company, event, { email, name });
    mailAttendee(company, event, 'invited', { to: email, link });
    return { id, email, link };
  });
  return { invited, emailsQueued: invited.length };
}

function termsOf(event: OfficeEventRecord) {
  return { eventId: event.id, worldId: event.worldId, policy: policyOf(event) };
}

/**
 * Translates the event's settings into the policy of a guest link, starting from the workspace
 * visitor's parts for chat, meetings and world.
 */
function policyOf(event: OfficeEventRecord): GuestPolicy {
  const { worldId, hostUserId, floorIds, roomIds, zoneIds, seatIds } = event;
  const { chat, meetings, world } = policyPartsOf('workspace_visitor');
  // Without areas of its own, an event keeps its attendees on the floor of the entrance.
  const hasAreas = floorIds.length + roomIds.length + zoneIds.length > 0;
  // A link expires when the event ends and may be used any number of times until then. Chat with
  // the host needs both the permission and a host. Seats alone do not open other floors, as
  // hasAreas leaves them out.
  return {
    preset: 'custom',
    scope: { worldId, hostUserId, floorId: null, roomId: null },
    chat: { ...chat, host: event.allowChatHost && hostUserId !== null },
    meetings: {
      ...meetings,
      camera: event.allowCamera,
      microphone: event.allowMicrophone,
      meetingChat: event.allowChat,
    },
    world: { ...world, moveBetweenAllowedFloors: hasAreas },
    validity: {
      expiresAt: event.endsAt,
      maxUses: null,
      approvalRequired: event.approvalMode === 'host',
    },
    visitor: { purpose: 'event', visitMinutes: null, floorIds, roomIds, zoneIds, seatIds },
  };
}
