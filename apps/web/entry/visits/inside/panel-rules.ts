/*
 * Holds the panel's decisions apart from its display: the badge, the minutes left and the places a
 * visitor may be sent to. Everything is worked out from the arguments alone, with no state. The
 * kind of entrance matters throughout, as only an event makes certain rooms into a hall.
 */
import { MINUTE_MS } from '#contracts/durations.ts';
import type { GuestEntrance, VisitScope } from '#contracts/visitors/visits.ts';
import type { RoomType, WorldRoom } from '#rules/office/world-document.ts';

const EVENT_HALL_ROOM_TYPES: readonly RoomType[] = ['showroom', 'training', 'social'];

export const DESTINATION_KEYS = {
  reception: 'destReception',
  event_hall: 'destEventHall',
  meeting_room: 'destMeetingRoom',
} as const;

export type EntranceKind = GuestEntrance['kind'] | undefined;

export interface VisitDestination {
  kind: keyof typeof DESTINATION_KEYS;
  roomId: string;
  room: WorldRoom;
}

export function visitBadgeKey(kind: EntranceKind) {
  if (kind === 'event') return 'badgeEvent';
  return kind === 'office' ? 'badgeVisitor' : 'badgeGuest';
}

export function minutesLeft(time: number, now: number): number {
  // Rounds up: 90 seconds left give 2, a single millisecond gives 1, and 0 means that the time has
  // come. A time in the past stays at 0. `NaN` passes through, and callers have to deal with it.
  return Math.max(0, Math.ceil((time - now) / MINUTE_MS));
}

/** The room that the link names; else the first reception and the first hall that are open to all. */
export function visitDestinations(
  scope: VisitScope,
  rooms: readonly WorldRoom[],
  entranceKind: EntranceKind,
): VisitDestination[] {
  const isEvent = entranceKind === 'event';
  if (scope.roomId) {
    const room = rooms.find(({ id }) => id === scope.roomId);
    // Also the case while the rooms are still loading. There is no falling back to other rooms.
    if (!room) return [];
    // A named room is offered whatever its type, so a type without a kind gets the usual one for
    // the entrance.
    const kind = kindOfRoom(room, isEvent) ?? (isEvent ? 'event_hall' : 'meeting_room');
    return [{ kind, roomId: room.id, room }];
  }
  const found: VisitDestination[] = [];
  for (const room of rooms) {
    const kind = kindOfRoom(room, isEvent);
    const isOpen = room.permissions.public && (!scope.floorId || room.floorId === scope.floorId);
    // Meeting rooms are offered only when the link names one.
    if (!isOpen || !kind || kind === 'meeting_room') continue;
    // One of each kind, in the order of the rooms: two public lobbies and a public showroom give
    // an event guest the first lobby and the showroom.
    if (!found.some((taken) => taken.kind === kind)) found.push({ kind, roomId: room.id, room });
  }
  return found;
}

function kindOfRoom({ type }: WorldRoom, isEvent: boolean): VisitDestination['kind'] | null {
  if (type === 'lobby') return 'reception';
  if (type === 'meeting') return 'meeting_room';
  return isEvent && EVENT_HALL_ROOM_TYPES.includes(type) ? 'event_hall' : null;
}
