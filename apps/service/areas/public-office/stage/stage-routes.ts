/*
 * Serves the stage calls for visitors and for members: getting a media grant, moving a visitor's
 * hand and giving somebody the floor. Each call first finds the attendee in the attendance, so it
 * is refused until settle has admitted that person to the event.
 */
import {
  EVENT_STAGE_CALLS,
  type EventGrant,
  PUBLIC_OFFICE_CALLS,
} from '#contracts/visitors/public-office-calls.ts';
import { admittedVisitorOf, type Visitor } from '#service/areas/guests/guest-tokens.ts';
import { issueGrant } from '#service/areas/media/passes.ts';
import { officeEventsOf } from '#service/areas/visitors/office-events.ts';
import { voiceIdentity } from '#service/areas/voice/hearing.ts';
import type { AreaHost } from '#service/frame/area.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { conflict } from '#service/frame/refusals.ts';
import { demand, forAnybody, requires } from '#service/frame/route.ts';
import { serving } from '#service/frame/serving.ts';
import { type Attendee, attendanceOf } from './attendance.ts';
import { roleIn } from './event-rules.ts';
import { giveFloor, moveHand } from './raised-hands.ts';
import { stageRooms } from './stage-rooms.ts';

export function serveStage(host: AreaHost): void {
  const serveVisitors = serving(host.api, PUBLIC_OFFICE_CALLS);
  const serveMembers = serving(host.company, EVENT_STAGE_CALLS);

  serveVisitors('POST communications/visit/events/:id/media', forAnybody, (c, { id }) => {
    const visitor = admittedVisitorOf(c);
    return grantFor(visitor.company, visitorIn(visitor, id));
  });

  serveVisitors('POST communications/visit/events/:id/hand', forAnybody, (c, { id, input }) => {
    const visitor = admittedVisitorOf(c);
    // The attendee is found from the visitor's own visit, so a visitor can move no hand but their
    // own.
    moveHand(visitor.company, visitorIn(visitor, id), input.raised);
    return input;
  });

  // A member is looked up by the bare account id, whereas a visitor's identity has to be built
  // with voiceIdentity.
  serveMembers('POST communications/events/:id/media', requires('world.join'), (c, { id }) =>
    grantFor(c.var, attendeeOf(c.var, id, c.var.account.id)),
  );

  serveMembers(
    'POST communications/events/:id/attendees',
    requires('world.join'),
    (c, { id, input: { identity } }) => {
      // Read from the event and not from the attendance, so a moderator can give the floor without
      // being in the event. Others need the visitors.manage permission.
      const role = roleIn(officeEventsOf(c.var).get(id), c.var.account.id);
      if (role !== 'moderator') demand(c.var, 'visitors.manage');
      const attendee = attendeeOf(c.var, id, identity);
      giveFloor(c.var, attendee);
      return { ok: true as const };
    },
  );
}

function attendeeOf(company: CompanyContext, eventId: string, identity: string): Attendee {
  const attendee = attendanceOf(company).find(eventId, identity);
  // A missing attendee makes the left side undefined, so this one test refuses both absence and
  // another organization, with the same answer.
  if (attendee?.session.room.organizationId !== company.organizationId) {
    throw conflict('EVENT_NOT_OPEN', 'This person is not in the event.');
  }
  return attendee;
}

function visitorIn({ company, visit }: Visitor, eventId: string): Attendee {
  return attendeeOf(company, eventId, voiceIdentity({ actorId: visit.id, actorType: 'guest' }));
}

/**
 * The pass names the room and the person but carries no rights; those are worked out by
 * stageRooms.rightsOf. Name and credential come from the live session, not from the request.
 */
function grantFor(company: CompanyContext, { eventId, identity, session }: Attendee): EventGrant {
  const { name, credentialId } = session.participant;
  const pass = { kind: stageRooms.name, subjectId: eventId, identity, name, credentialId };
  const { screenEntityId, audienceSpeech } = officeEventsOf(company).get(eventId);
  return { ...issueGrant(company, pass), event: { screenEntityId, audienceSpeech } };
}
