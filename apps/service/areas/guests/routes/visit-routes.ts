/*
 * Serves the requests of a guest's own browser, from the first look at a link to leaving the
 * office. The routes are declared open to anybody, so each handler first works out who is calling:
 * the holder of a link, a visitor, or a visitor already admitted, sometimes with a capability that
 * must be held. The company and visit found that way decide what the rest of the handler reads,
 * saves and answers. Live tickets and voice grants are built from the same participant, so the two
 * agree on who the guest is.
 */
import { LANGUAGES } from '#contracts/language.ts';
import { WORLD_PERMISSIONS } from '#contracts/office/live.ts';
import { VISIT_CALLS } from '#contracts/visitors/visit-calls.ts';
import { VISITOR_MARK_HEADER } from '#contracts/visitors/visits.ts';
import { guestCapabilities } from '#rules/visitors/guest-policy-rules.ts';
import { enterByLink, wasDeclined } from '#service/areas/guests/entering-by-link.ts';
import {
  admittedVisitorOf,
  holderOf,
  linkHolderOf,
  visitAllows,
  visitDenied,
  visitorOf,
} from '#service/areas/guests/guest-tokens.ts';
import { contactsOf, linkView, visitView } from '#service/areas/guests/guest-views.ts';
import { joinHostsMeeting, meetingOnOffer } from '#service/areas/guests/host-meetings.ts';
import { endVisit, type StoredVisit, visitsOf } from '#service/areas/guests/visits.ts';
import { reachOf } from '#service/areas/guests/where-guests-may-go.ts';
import { registerForEvent } from '#service/areas/visitors/event-registration.ts';
import { issueVoiceGrant } from '#service/areas/voice/voice-rooms.ts';
import { publishedWorld } from '#service/areas/worlds/worlds.ts';
import type { AreaHost } from '#service/frame/area.ts';
import { timestamp } from '#service/frame/clock.ts';
import { findBrowserSession } from '#service/frame/credentials.ts';
import { forAnybody } from '#service/frame/route.ts';
import { digest } from '#service/frame/secrets.ts';
import { serving } from '#service/frame/serving.ts';
import { issueTicket, type Participant } from '#service/live/connection-tickets.ts';

export function serveVisits({ api }: AreaHost): void {
  const serve = serving(api, VISIT_CALLS);

  serve('GET live/guest/world', forAnybody, (c) => {
    const holder = holderOf(c, { afterEvent: true });
    if ('link' in holder) {
      // Not only after a whole form was filled in.
      const accountId = findBrowserSession(c.var, c.req.raw)?.accountId;
      if (wasDeclined(holder, accountId)) throw visitDenied();
      return linkView(holder.company, holder.link);
    }
    const { company, visit } = holder;
    // A guest who still waits gets no office: `office` is then false, and spreading false below
    // adds no keys to the answer.
    const seesOffice = visit.status === 'active' && visitAllows(visit, 'world.join');
    const office = seesOffice && publishedWorld(company, visit.policy.scope.worldId);
    return { ...visitView(holder), ...office };
  });

  serve('POST live/guest/enter', forAnybody, (c, { input }) => {
    const holder = linkHolderOf(c);
    const accountId = findBrowserSession(c.var, c.req.raw)?.accountId;
    const mark = c.req.raw.headers.get(VISITOR_MARK_HEADER);
    // Only the digest of the browser's mark goes further. Without the header the key stays
    // undefined.
    const visitorKey = mark ? digest(mark) : undefined;
    const { visit, token } = enterByLink(holder, input, { accountId, visitorKey });
    return visitView({ company: holder.company, visit }, token);
  });

  serve('POST live/guest/register', forAnybody, (c, { input }) => {
    // `ar-AE,en` is cut to `ar`. A missing header or a language not on the list leaves `language`
    // undefined.
    const wished = c.req.header('Accept-Language')?.slice(0, 2);
    const language = LANGUAGES.find((one) => one === wished);
    return registerForEvent(linkHolderOf(c), input, language);
  });

  serve('GET live/guest/visit', forAnybody, (c) => {
    const { company, visit } = visitorOf(c);
    // Asking for the status also marks the guest as seen. `endVisit` falls back on this time for
    // somebody whose page is already closed.
    visitsOf(company).save({ ...visit, lastSeenAt: timestamp(company.clock) });
    return {
      status: visit.status,
      capabilities: guestCapabilities(visit.policy),
      expiresAt: visit.policy.validity.expiresAt,
      meetingId: meetingOnOffer({ company, visit })?.id,
    };
  });

  serve('POST live/guest/leave', forAnybody, (c) => {
    const { company, visit } = visitorOf(c);
    // `endVisit` saves the visit it is handed, so the fresh time goes in first. Otherwise a guest
    // no longer counted as present would be recorded as gone since their last check.
    const leaving = { ...visit, lastSeenAt: timestamp(company.clock) };
    return { status: endVisit(company, leaving, 'ended').status };
  });

  serve('POST live/guest/ticket', forAnybody, (c) => {
    const { company, visit } = admittedVisitorOf(c, 'world.join');
    const { worldId } = visit.policy.scope;
    // Worked out anew for each ticket, from the policy and the office as published at that moment.
    const reach = reachOf(visit.policy, publishedWorld(company, worldId).snapshot);
    return issueTicket(company, worldId, { ...participantOf(visit), reach });
  });

  serve('POST communications/visit/voice/token', forAnybody, (c) => {
    const { company, visit } = admittedVisitorOf(c, 'world.join');
    return issueVoiceGrant(company, visit.policy.scope.worldId, participantOf(visit));
  });

  serve('GET live/guest/directory', forAnybody, (c) => {
    const visitor = admittedVisitorOf(c);
    // Being admitted is enough to ask. The capability does not refuse the call but is handed on as
    // a flag.
    return contactsOf(visitor, visitAllows(visitor.visit, 'guest.directory.host'));
  });

  serve('POST live/guest/meeting', forAnybody, (c, { input: { meetingId } }) => {
    const visitor = admittedVisitorOf(c, 'communications.meeting.join');
    return { link: joinHostsMeeting(visitor, meetingId) };
  });
}

/**
 * The visit's id is both actor and credential. `endVisit` revokes live and media access by that
 * same id, so the two must stay equal.
 */
function participantOf(visit: StoredVisit): Participant {
  // Widened to strings because guests also hold capabilities that are no world permissions. The
  // filter below drops those.
  const held: readonly string[] = guestCapabilities(visit.policy);
  return {
    actorId: visit.id,
    actorType: 'guest',
    name: visit.displayName,
    credentialId: visit.id,
    roles: [],
    permissions: WORLD_PERMISSIONS.filter((permission) => held.includes(permission)),
  };
}
