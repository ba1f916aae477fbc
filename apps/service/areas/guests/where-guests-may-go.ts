import type { GuestPolicy } from '#contracts/visitors/guest-policy.ts';
import type { WorldDocument } from '#rules/office/world-document.ts';
import type { Reach } from '#service/live/connection-tickets.ts';

/** Where a policy lets somebody go in this version of the office. What it leaves open is open. */
export function reachOf({ scope, visitor, world }: GuestPolicy, office: WorldDocument): Reach {
  const zones = office.zones.filter(({ id }) => visitor?.zoneIds.includes(id));
  const namedRooms = [scope.roomId, ...(visitor?.roomIds ?? []), ...zones.map((z) => z.roomId)];
  const rooms = office.rooms.filter(({ id }) => namedRooms.includes(id));
  const namedFloors = [
    ...(scope.floorId ? [scope.floorId] : []),
    ...[...rooms, ...zones].map(({ floorId }) => floorId),
    ...(visitor?.floorIds ?? []),
  ];
  const spawn = arrivalOn(namedFloors, office);
  const floorIds = world.moveBetweenAllowedFloors
    ? [spawn.floorId, ...namedFloors]
    : [spawn.floorId];
  // By what is named, not by what is found: a room that was removed must not open all others.
  const limitsRooms = scope.roomId || visitor?.roomIds.length || visitor?.zoneIds.length;
  const alwaysOpen = office.rooms.filter(
    ({ type, floorId }) => type === 'lobby' || visitor?.floorIds.includes(floorId),
  );
  return {
    spawnId: spawn.id,
    floorIds: world.moveBetweenAllowedFloors && namedFloors.length === 0 ? null : floorIds,
    roomIds: limitsRooms ? [...rooms, ...alwaysOpen].map(({ id }) => id) : null,
    seatIds: visitor?.seatIds.length ? visitor.seatIds : null,
  };
}

/** The office's entrance, unless the visit is for other floors only. */
function arrivalOn(floorIds: readonly string[], { spawnPoints, settings }: WorldDocument) {
  const entrance = spawnPoints.find(({ id }) => id === settings.defaultSpawnPoint);
  if (!entrance) throw new Error('A published office has no entrance.');
  const isAllowed = ({ floorId }: { floorId: string }) => floorIds.includes(floorId);
  return [entrance, ...spawnPoints].find(isAllowed) ?? entrance;
}
