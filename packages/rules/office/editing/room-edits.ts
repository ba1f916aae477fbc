/*
 * Draws, changes and removes rooms by editing a WorldDocument in place. Drawing and moving share
 * the same checks on size, floor and overlap, which throw before the room itself is touched. A new
 * rectangle carries the contents along: walls, entry and spawn points are scaled from the old
 * bounds to the new, while loose furniture only shifts. The room must therefore keep its old
 * bounds until its contents have moved, and changeRoom writes the patch last.
 */
import { footprintOnFloor } from '#rules/office/geometry/floor-geometry.ts';
import { footprintInside, footprintOverlap, wallLength } from '#rules/office/geometry/footprint.ts';
import { EPSILON_M } from '#rules/office/geometry/plane.ts';
import { descendantsOf } from '#rules/office/parent-tree.ts';
import { layOutRoom, type RoomOptions, type RoomSite } from '#rules/office/space/room-layout.ts';
import type {
  PlanRect,
  Vec3,
  WorldDocument,
  WorldRoom,
  WorldWall,
} from '#rules/office/world-document.ts';
import { entityFootprint, findById, isWallMounted, shiftEntity } from './entities.ts';
import { removeWall } from './wall-edits.ts';
import { moveWallAttachments } from './wall-mounts.ts';

/**
 * The fields that a site to be drawn and an existing room have in common, so that the same checks
 * serve both.
 */
type RoomPlace = Pick<WorldRoom, 'id' | 'floorId' | 'bounds'>;

/**
 * The error text in requireRoomSize spells this number out, so the two change together.
 */
export const MIN_ROOM_SIZE_M = 2.5;

export function drawRoom(world: WorldDocument, site: RoomSite, options: RoomOptions): void {
  requireName(options.name);
  requireRoomSize(site.bounds);
  requireOnFloor(world, site);
  if (overlapsOtherRoom(world, site)) throw new Error('Room overlaps an existing room');
  // Reached only when every check has passed, so a refused room adds nothing to the document.
  const { room, zone, spawnPoint, walls } = layOutRoom(site, options);
  world.rooms.push(room);
  world.zones.push(zone);
  world.spawnPoints.push(spawnPoint);
  world.walls.push(...walls);
}

export function changeRoom(world: WorldDocument, roomId: string, patch: Partial<WorldRoom>): void {
  const room = findById(world.rooms, roomId);
  if (!room) return;
  if (patch.name !== undefined) requireName(patch.name);
  // Only then: the floor may since have been cut up to its walls, and it can still be renamed.
  if (patch.bounds) moveRoom(world, room, patch.bounds);
  // Comes after moveRoom, which still reads the old bounds from the room. The id is put back last,
  // because walls, zones and furniture refer to the room by it.
  Object.assign(room, patch, { id: roomId });
}

function moveRoom(world: WorldDocument, room: WorldRoom, bounds: PlanRect): void {
  // A trial copy with the new bounds. It keeps the room's id, so the overlap check does not
  // compare the room with itself.
  const place = { ...room, bounds };
  requireRoomSize(bounds);
  requireOnFloor(world, place);
  if (overlapsOtherRoom(world, place)) throw new Error('Room overlaps another room');
  resizeContents(world, room, bounds);
}

/** Its walls and zones go with it; its furniture and entry points stay, belonging to no room. */
export function removeRoom(world: WorldDocument, roomId: string): void {
  // Goes through removeWall so that what hangs on each wall is removed too. That call replaces
  // world.walls, but the loop runs over its own filtered list.
  for (const wall of partsOf(roomId, world.walls)) removeWall(world, wall.id);
  world.rooms = world.rooms.filter(({ id }) => id !== roomId);
  world.zones = world.zones.filter((zone) => zone.roomId !== roomId);
  // A leftover id would point to a room that no longer exists, which findDocumentFaults reports as
  // an unknown room.
  for (const left of partsOf(roomId, [...world.entities, ...world.spawnPoints])) delete left.roomId;
}

function partsOf<Part extends { roomId?: string }>(roomId: string, parts: readonly Part[]): Part[] {
  return parts.filter((part) => part.roomId === roomId);
}

function requireName(name: string): void {
  if (!name.trim()) throw new Error('A room needs a name');
}

function requireRoomSize({ width, depth }: PlanRect): void {
  // The shorter side decides: 2 × 6 m is refused however long the other side is.
  if (Math.min(width, depth) < MIN_ROOM_SIZE_M - EPSILON_M) {
    throw new Error('Rooms need at least 2.5 × 2.5 m');
  }
}

function requireOnFloor(world: WorldDocument, { floorId, bounds }: RoomPlace): void {
  const floor = findById(world.floors, floorId);
  if (!floor || !footprintOnFloor({ ...bounds, rotation: 0 }, floor)) {
    throw new Error('Room must fit inside the floor');
  }
}

function overlapsOtherRoom(world: WorldDocument, { id, floorId, bounds }: RoomPlace): boolean {
  return world.rooms.some(
    (other) =>
      other.id !== id &&
      other.floorId === floorId &&
      footprintOverlap({ ...bounds, rotation: 0 }, { ...other.bounds, rotation: 0 }),
  );
}

function resizeContents(world: WorldDocument, room: WorldRoom, bounds: PlanRect): void {
  const old = room.bounds;
  // Keeps a point's relative place on each axis. With old x 2 and width 4, new x 10 and width 6, a
  // point at x 3 goes to 10 + 1 × 6 / 4 = 11.5. Heights stay.
  const stretch = ({ x, y, z }: Vec3): Vec3 => ({
    x: bounds.x + ((x - old.x) * bounds.width) / old.width,
    y,
    z: bounds.z + ((z - old.z) * bounds.depth) / old.depth,
  });
  room.entry = stretch(room.entry);
  for (const wall of partsOf(room.id, world.walls)) stretchWall(world, wall, stretch);
  shiftFurniture(world, room, bounds);
  for (const spawn of partsOf(room.id, world.spawnPoints)) spawn.position = stretch(spawn.position);
  // A zone is not scaled: it takes the room's whole new rectangle.
  for (const zone of partsOf(room.id, world.zones)) zone.bounds = bounds;
}

function stretchWall(world: WorldDocument, wall: WorldWall, stretch: (point: Vec3) => Vec3): void {
  // A shallow copy is enough to remember the old line, because stretch returns new points and
  // leaves the old ones alone.
  const before = { ...wall };
  wall.start = stretch(wall.start);
  wall.end = stretch(wall.end);
  moveWallAttachments(world, before, wall);
  // Doors keep their width and only slide: on a wall that grows from 4 to 6 m, a door at 1 m moves
  // to 1.5 m.
  for (const door of wall.doors) door.offset *= wallLength(wall) / wallLength(before);
}

/** Loose furniture follows the room's centre and keeps its arrangement. */
function shiftFurniture(world: WorldDocument, room: WorldRoom, bounds: PlanRect): void {
  const mounted = world.entities.filter(isWallMounted);
  // These have already moved with their walls, children included, so shifting them here would move
  // them twice.
  const followsWalls = new Set([...mounted, ...descendantsOf(world.entities, mounted)]);
  for (const entity of partsOf(room.id, world.entities)) {
    if (followsWalls.has(entity)) continue;
    shiftEntity(entity, bounds.x - room.bounds.x, bounds.z - room.bounds.z);
    // Measured after the shift. Pieces without collision, or standing on another piece, may reach
    // over the edge.
    if (entity.collision && !entity.parentId && !footprintInside(entityFootprint(entity), bounds)) {
      throw new Error(`Room is too small for ${entity.name}`);
    }
  }
}
