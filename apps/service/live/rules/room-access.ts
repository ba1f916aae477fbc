import type { WorldRoom } from '#rules/office/world-document.ts';
import { LiveRefusal } from '#service/live/live-refusal.ts';
import type { LiveSession } from '#service/live/live-session.ts';
import { isInside, type Place } from './office-layout.ts';

/**
 * Why somebody may not go to this place, if a room around it keeps them out. Whoever is turned
 * away from a private room has knocked by that: pages have no button for it.
 */
export function findEntryRefusal(session: LiveSession, place: Place): LiveRefusal | undefined {
  if (!session.reaches('floorIds', place.floorId)) return new LiveRefusal('WORLD_ACCESS_DENIED');
  for (const room of session.room.layout.roomsAt(place)) {
    const refusal = tryDoorOf(session, room);
    if (refusal) return refusal;
  }
  return undefined;
}

/** Asks without walking there. A yes comes as a decision, at once or when a knock is answered. */
export function askToEnter(session: LiveSession, { roomId }: { roomId: string }): void {
  const room = session.room.layout.document.rooms.find(({ id }) => id === roomId);
  const refusal = room ? tryDoorOf(session, room) : new LiveRefusal('ROOM_ACCESS_DENIED');
  if (refusal) throw refusal;
  session.send('room.decision', { accepted: true });
}

function tryDoorOf(session: LiveSession, room: WorldRoom): LiveRefusal | undefined {
  if (isInside(session.state, room)) return undefined;
  // An open area has no door to stop at, and the way to other rooms may lead across it.
  if (room.enclosed && placesTakenIn(session, room) >= room.capacity) {
    return new LiveRefusal('ROOM_FULL');
  }
  if (hasAccess(session, room)) return undefined;
  session.room.knocks.knock(session, room.id, whoAnswers(session, room));
  return new LiveRefusal('ROOM_ACCESS_DENIED');
}

function hasAccess(session: LiveSession, room: WorldRoom): boolean {
  if (session.admittedTo.has(room.id) || session.may('world.room.manage')) return true;
  const passesDoor = session.may('world.room.enter') && session.reaches('roomIds', room.id);
  return session.satisfies(room.permissions) && (!room.enclosed || passesDoor);
}

/** The members in the room; when there are none, those in the office who manage rooms. */
function whoAnswers(knocker: LiveSession, room: WorldRoom): LiveSession[] {
  const canHear = ({ link, state }: LiveSession) => link !== null && state.actorType === 'human';
  const inside = peopleIn(knocker, room).filter(canHear);
  if (inside.length > 0) return inside;
  const others = knocker.room.othersThan(knocker).filter(canHear);
  return others.filter((other) => other.may('world.room.manage'));
}

/** Somebody who sat down just outside the door stands up into the room again. */
function placesTakenIn(asker: LiveSession, room: WorldRoom): number {
  const holdsPlace = ({ state, seat }: LiveSession) =>
    isInside(state, room) || (seat !== null && isInside(seat.standAt, room));
  return asker.room.othersThan(asker).filter(holdsPlace).length;
}

function peopleIn(asker: LiveSession, room: WorldRoom): LiveSession[] {
  return asker.room.othersThan(asker).filter(({ state }) => isInside(state, room));
}
