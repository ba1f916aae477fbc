/*
 * Decides whether one person in an office is shown to another, and what a visitor learns about
 * whom they see. The lookup of a session's visit comes first in these decisions, because no visit
 * means that no visitor rule applies. The rest combines the company's settings with those of the
 * single desk.
 */
import { aliasOf, showsAvailability } from '#service/areas/guests/guest-views.ts';
import { type StoredVisit, visitsOf } from '#service/areas/guests/visits.ts';
import { aiDeskOf, staffDeskOf } from '#service/areas/visitors/desk-settings.ts';
import { officeSettingsOf } from '#service/areas/visitors/office-settings.ts';
import { isWalkIn } from '#service/areas/visitors/office-visitors.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import type { LiveSession } from '#service/live/live-session.ts';
import { liveEventsIn, roleIn } from './stage/event-rules.ts';

/** Nothing for a member. */
export function visitOf(company: CompanyContext, session: LiveSession): StoredVisit | undefined {
  // The credential id of a guest's session is the key of the visit. A guest whose visit is not
  // found gives undefined too.
  const { actorType, credentialId } = session.participant;
  return actorType === 'guest' ? visitsOf(company).find(credentialId) : undefined;
}

/**
 * The company's setting goes first: under 'all_members' the member's own desk is not asked.
 */
export function seesVisitors(company: CompanyContext, userId: string): boolean {
  const isForAll = officeSettingsOf(company).visitorsVisibleTo === 'all_members';
  return isForAll || staffDeskOf(company, userId).seesVisitors;
}

/**
 * Both switches must be on, the company's and the desk's.
 */
export function isAgentShown(company: CompanyContext, agentId: string): boolean {
  return officeSettingsOf(company).aiInteraction && aiDeskOf(company, agentId).visible;
}

export function sightingOf(company: CompanyContext, viewer: LiveSession, seen: LiveSession) {
  const isSeen = isInSight(company, viewer, seen);
  // Alias and hidden status are added just for a visitor who does see the other; a member gets
  // `isSeen` alone.
  const visit = isSeen ? visitOf(company, viewer) : undefined;
  if (!visit) return { isSeen };
  const userId = seen.participant.actorId;
  return {
    isSeen,
    alias: aliasOf(company, visit, userId),
    hidesStatus: !showsAvailability(company, visit, userId),
  };
}

/** Members see each other, and so do visitors. A host and their guest always do. */
function isInSight(company: CompanyContext, viewer: LiveSession, seen: LiveSession) {
  const isMemberLooking = viewer.participant.actorType === 'human';
  // Sorts a mixed pair by who is looking, so that the rules below work in both directions. Between
  // two members `visitor` has no visit, and the answer is yes.
  const [member, visitor] = isMemberLooking ? [viewer, seen] : [seen, viewer];
  const visit = visitOf(company, visitor);
  const userId = member.participant.actorId;
  if (!visit || visit.policy.scope.hostUserId === userId) return true;
  if (isMemberLooking) return seesVisitors(company, userId);
  // A walk-in is held to visible staff whatever the scope says; an invited visitor is so under
  // 'all_visitors'.
  const seesStaffOnly =
    isWalkIn(company, visit.id) ||
    officeSettingsOf(company).staffVisibilityScope === 'all_visitors';
  // A member whose desk is hidden still shows while they have a part other than audience in a live
  // event of their room.
  return (
    !seesStaffOnly ||
    staffDeskOf(company, userId).visibleToVisitors ||
    liveEventsIn(company, member.room).some((event) => roleIn(event, userId) !== 'audience')
  );
}
