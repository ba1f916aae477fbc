/*
 * Derives who may speak, share a screen and be connected with whom on an event's stage. Everything
 * is read from the attendance at the moment of asking and nothing is stored here, so a change must
 * be on the attendee before reviewStage is called.
 */
import { mediaRoomsOf } from '#service/areas/media/media-rooms.ts';
import type { RoomKind } from '#service/areas/media/passes.ts';
import { officeEventsOf } from '#service/areas/visitors/office-events.ts';
import { mayVisitorSpeak } from '#service/areas/visitors/office-visitors.ts';
import { aliasForVisitor } from '#service/areas/voice/voice-rooms.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { type Attendee, attendanceOf } from './attendance.ts';

const isHeard = ({ role, hand }: Attendee) => role !== 'audience' || hand === 'has-floor';

/** One room for each live event. Listeners are connected with the speakers, not with each other. */
export const stageRooms: RoomKind = {
  name: 'stage',
  rightsOf(company, { subjectId, identity }) {
    const attendee = attendanceOf(company).find(subjectId, identity);
    if (!attendee) return undefined;
    const { actorType, actorId } = attendee.session.participant;
    // Having the floor isn't enough for a visitor, who must also be allowed to speak by
    // mayVisitorSpeak.
    const audio = isHeard(attendee) && (actorType === 'human' || mayVisitorSpeak(company, actorId));
    // Goes by role alone: a listener given the floor gets audio but no screen.
    const screen =
      attendee.role !== 'audience' && officeEventsOf(company).get(subjectId).allowScreen;
    return { audio, screen, video: false, data: false, subscribe: true };
  },
  neighboursOf(company, { subjectId, identity }) {
    const everybody = attendanceOf(company).at(subjectId);
    // With speaker S and listeners L and M, S gets L and M, while L gets only S.
    const speaks = everybody.some((one) => one.identity === identity && isHeard(one));
    return everybody
      .filter((other) => other.identity !== identity && (speaks || isHeard(other)))
      .map((other) => other.identity);
  },
  aliasFor: aliasForVisitor,
};

export function reviewStage(company: CompanyContext, subjectId: string): void {
  const { organizationId } = company;
  mediaRoomsOf(company).find({ organizationId, kind: stageRooms.name, subjectId })?.review();
}
