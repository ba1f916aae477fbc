// What can be wrong with an office although it validates. Each check gives one line a fault.

import { obstaclesOf } from '#content/offices/plan/obstacles.ts';
import { assetRegistry } from '#rules/office/catalogue/asset-registry.ts';
import { colliderFootprints, entityFootprint, mountedOn } from '#rules/office/editing/entities.ts';
import { validatePlacement } from '#rules/office/editing/placement-rules.ts';
import { changeRoom } from '#rules/office/editing/room-edits.ts';
import { changeWall } from '#rules/office/editing/wall-edits.ts';
import { footprintOverlap, toWorld, wallLength } from '#rules/office/geometry/footprint.ts';
import { planarDistance, pointInRect } from '#rules/office/geometry/plane.ts';
import { GridNavigator } from '#rules/office/navigation/grid-navigator.ts';
import { RouteGrid } from '#rules/office/navigation/route-grid.ts';
import { deepCopy } from '#rules/office/plain-data.ts';
import type { CollisionWorld } from '#rules/office/space/collision-world.ts';
import { entityFrame } from '#rules/office/space/entity-parts.ts';
import { distanceToFootprint, SEAT_REACH_M } from '#rules/office/space/seat-anchors.ts';
import { doorFootprint } from '#rules/office/space/wall-layout.ts';
import type {
  SpawnPoint,
  Vec3,
  WorldDocument,
  WorldEntity,
  WorldRoom,
} from '#rules/office/world-document.ts';

const DOORWAY_DEPTH_M = 1.6;
const DOORSTEP_M = 1;
const ARRIVED_WITHIN_M = 0.05;

const describe = ({ id, name }: WorldEntity) => `${id} (${name})`;

/** By the builder's own rules: on the floor or its surface, and clear of furniture and walls. */
export function misplacedPieces(world: WorldDocument): string[] {
  return world.entities.flatMap((entity) => {
    const fault = validatePlacement(world, entity);
    return fault ? `${describe(entity)}: ${fault}` : [];
  });
}

/** What the builder refuses as it stands can get no other name, colour or size either. */
export function uneditableParts(world: WorldDocument): string[] {
  const copy = deepCopy(world);
  return [
    ...world.rooms.flatMap((room) => refusal(room.id, () => changeRoom(copy, room.id, room))),
    ...world.walls.flatMap((wall) => refusal(wall.id, () => changeWall(copy, wall.id, wall))),
  ];
}

function refusal(id: string, edit: () => void): string[] {
  try {
    edit();
    return [];
  } catch (failure) {
    return [`${id}: ${failure}`];
  }
}

/** Two finishes in one place flicker, and a person there is counted to the first room only. */
export function overlappingRooms({ rooms }: WorldDocument): string[] {
  const areaOf = ({ bounds }: WorldRoom) => ({ ...bounds, rotation: 0 });
  return rooms.flatMap((room, index) =>
    rooms
      .slice(0, index)
      .filter(({ floorId }) => floorId === room.floorId)
      .filter((other) => footprintOverlap(areaOf(room), areaOf(other)))
      .map((other) => `${room.id} overlaps ${other.id}`),
  );
}

export function blockedDoorways(world: WorldDocument): string[] {
  return world.walls.flatMap((wall) =>
    wall.doors.flatMap((door) => {
      const doorway = { ...doorFootprint(wall, door), depth: DOORWAY_DEPTH_M };
      return world.entities
        .filter(({ floorId, collision }) => floorId === wall.floorId && collision)
        .filter((entity) =>
          colliderFootprints(entity).some((part) => footprintOverlap(part, doorway)),
        )
        .map((entity) => `${describe(entity)} stands in ${door.id}`);
    }),
  );
}

/** Wall pieces block nobody, so the builder's rules let them cover each other or overhang. */
export function crowdedWalls(world: WorldDocument): string[] {
  return world.walls.flatMap((wall) =>
    mountedOn(world, wall.id).flatMap((entity, index, hung) => {
      const offset = Number(entity.properties.wallOffset);
      const toEnd = Math.min(offset, wallLength(wall) - offset);
      if (toEnd < entityFootprint(entity).width / 2)
        return `${describe(entity)} overhangs its wall`;
      const covered = hung
        .slice(0, index)
        .find((other) => footprintOverlap(face(entity), face(other)));
      return covered ? `${describe(entity)} covers ${describe(covered)}` : [];
    }),
  );
}

/** The rectangle that a hung piece takes up, with the wall laid flat. */
function face(entity: WorldEntity) {
  const { position, scale } = entity.transform;
  const height = (assetRegistry.get(entity.assetId)?.dimensions.height ?? 0) * scale.y;
  const x = Number(entity.properties.wallOffset);
  return { ...entityFootprint(entity), x, z: position.y + height / 2, depth: height, rotation: 0 };
}

/** Rooms, seats and floors that somebody who starts at the entrance cannot get to. */
export function unreachablePlaces(world: WorldDocument): string[] {
  const obstacles = obstaclesOf(world);
  const arrivals = arrivalsByFloor(world, obstacles);
  return world.floors.flatMap((floor) => {
    const start = arrivals.get(floor.id);
    if (!start) return `${floor.id}: no way leads to this floor`;
    const spots = standingSpots(new RouteGrid(floor, world.settings.gridSize, obstacles), start);
    const rooms = world.rooms.filter(
      ({ floorId, entry }) => floorId === floor.id && !canWalk(world, obstacles, start, entry),
    );
    const seats = world.entities
      .filter(({ floorId, interactions }) => floorId === floor.id && interactions.includes('sit'))
      .filter((seat) => !spots.some((spot) => canSitDown(world, spot, seat)));
    return [...rooms.map(({ id }) => id), ...seats.map(describe)].map(
      (what) => `${what}: out of reach`,
    );
  });
}

/** The entrance, and the far end of every portal that can be walked up to. */
function arrivalsByFloor(world: WorldDocument, obstacles: CollisionWorld): Map<string, SpawnPoint> {
  const arrivals = new Map<string, SpawnPoint>();
  const arriveAt = (spawnId: string) => {
    const spawn = world.spawnPoints.find(({ id }) => id === spawnId);
    if (!spawn || arrivals.has(spawn.floorId)) return;
    if (!obstacles.isFree(spawn.position, spawn.floorId)) return;
    arrivals.set(spawn.floorId, spawn);
    for (const { entityId, targetSpawnId } of world.portals) {
      const portal = world.entities.find(({ id }) => id === entityId);
      if (portal?.floorId !== spawn.floorId) continue;
      const doorstep = toWorld(entityFrame(portal), { x: 0, z: -DOORSTEP_M });
      if (canWalk(world, obstacles, spawn, { ...spawn.position, ...doorstep }))
        arriveAt(targetSpawnId);
    }
  };
  arriveAt(world.settings.defaultSpawnPoint);
  return arrivals;
}

/** Finds the route, then moves a body along it. */
function canWalk(world: WorldDocument, obstacles: CollisionWorld, from: SpawnPoint, to: Vec3) {
  const route = new GridNavigator(world, obstacles).path(from.position, to, from.floorId);
  const end = route.reduce(
    (here, next) => obstacles.move(here, { x: next.x - here.x, z: next.z - here.z }, from.floorId),
    from.position,
  );
  return planarDistance(end, to) < ARRIVED_WITHIN_M;
}

/** Reaching a seat through its room's wall does not count. */
function canSitDown({ rooms }: WorldDocument, spot: Vec3, seat: WorldEntity): boolean {
  const room = rooms.find(({ id, enclosed }) => enclosed && id === seat.roomId);
  if (room && !pointInRect(spot, room.bounds)) return false;
  return distanceToFootprint(spot, seat, assetRegistry.get(seat.assetId)) <= SEAT_REACH_M;
}

function standingSpots(grid: RouteGrid, start: SpawnPoint): Vec3[] {
  const cells = new Set([grid.cellAt(start.position)]);
  for (const cell of cells) for (const next of grid.reachableFrom(cell)) cells.add(next);
  return [...cells].flatMap((cell) => grid.waypointIn(cell) ?? []);
}
