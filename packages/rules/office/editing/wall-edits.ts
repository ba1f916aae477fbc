/*
 * Draws, changes, copies and removes walls and cuts doors into them, editing a WorldDocument in
 * place. A drawn or changed wall is first built as a separate object, locked to an axis and
 * checked, and only then enters the document. Objects that hang on a wall refer to it by id, so a
 * move has to take them along and a removal has to take them out.
 */
import { MIN_WALL_LENGTH_M, WALL_TOO_SHORT } from '#rules/office/format/document-rules.ts';
import { isShaped, pointOnFloor, pointsOnFloor } from '#rules/office/geometry/floor-geometry.ts';
import { wallLength } from '#rules/office/geometry/footprint.ts';
import { EPSILON_M, lockToAxis, type PlanPoint } from '#rules/office/geometry/plane.ts';
import { STANDARD_WALL, standardDoor } from '#rules/office/space/room-layout.ts';
import type { WorldDocument, WorldFloor, WorldWall } from '#rules/office/world-document.ts';
import { findById, mountedOn, newId } from './entities.ts';
import { removeObjects } from './object-edits.ts';
import {
  fallsInsideWall,
  isSamePoint,
  mountedAcross,
  moveWallAttachments,
  type WallHit,
  wallsNear,
} from './wall-mounts.ts';

const END_MARGIN_M = 0.1;
const SIDE_MARGIN_M = 0.07;
/**
 * How far from a wall a click may be and still mean that wall.
 */
const DOOR_REACH_M = 0.8;
const COPY_SHIFT_M = 1;
const DRAWN_WALL_COLOUR = '#e7dfce';

/**
 * Both ends must pass on any floor; a shaped floor adds a second test of the two together, with a
 * margin of its own.
 */
function wallFitsFloor(floor: WorldFloor, start: PlanPoint, end: PlanPoint): boolean {
  return (
    pointOnFloor(floor, start, END_MARGIN_M) &&
    pointOnFloor(floor, end, END_MARGIN_M) &&
    (!isShaped(floor) || pointsOnFloor(floor, [start, end], SIDE_MARGIN_M))
  );
}

function validateWall(wall: WorldWall): void {
  const length = wallLength(wall);
  if (length < MIN_WALL_LENGTH_M - EPSILON_M) throw new Error(WALL_TOO_SHORT);
  // A door's offset is the middle of its opening, so half its width must fit on both sides. On a 3
  // m wall, a 1 m door at 0.4 m is refused and one at 0.5 m passes.
  if (wall.doors.some(({ offset, width }) => Math.min(offset, length - offset) < width / 2)) {
    throw new Error('Wall is too short for its door. Move or remove the door first.');
  }
}

function requireOnFloor(world: WorldDocument, { floorId, start, end }: WorldWall): void {
  const floor = findById(world.floors, floorId);
  if (!floor || !wallFitsFloor(floor, start, end)) throw new Error('Keep walls inside the floor');
}

export function drawWall(
  world: WorldDocument,
  drawn: Pick<WorldWall, 'id' | 'floorId' | 'start' | 'end' | 'material'>,
): void {
  // Later entries win: the standard measures override what was drawn, and the locked end replaces
  // the drawn one, so the checks below see the wall as it will be stored.
  const wall: WorldWall = {
    ...drawn,
    ...STANDARD_WALL,
    name: drawn.material === 'glass' ? 'Glass partition' : 'Wall',
    end: lockToAxis(drawn.start, drawn.end),
    color: DRAWN_WALL_COLOUR,
    doors: [],
  };
  requireOnFloor(world, wall);
  validateWall(wall);
  world.walls.push(wall);
}

export function changeWall(world: WorldDocument, wallId: string, patch: Partial<WorldWall>): void {
  const before = findById(world.walls, wallId);
  if (!before) return;
  // A patch cannot give the wall another id or floor. Doors keep their offsets from the start
  // unless the patch brings new ones, so shortening a wall past its door is refused below.
  const after = { ...before, ...patch, id: before.id, floorId: before.floorId };
  after.end = lockToAxis(after.start, after.end);
  // The floor may since have been cut up to it, and it can still be painted.
  const stays = isSamePoint(before.start, after.start) && isSamePoint(before.end, after.end);
  if (!stays) requireOnFloor(world, after);
  validateWall(after);
  moveWallAttachments(world, before, after);
  // Last, because moving the attachments needs the old line, and a failed check must leave the
  // wall's own fields as they were.
  Object.assign(before, after);
}

/** With rooms in a row several walls share a line: the one beside the point is the one meant. */
export function findDoorPlace(world: WorldDocument, point: PlanPoint, floorId: string): WallHit {
  const hits = wallsNear(world, point, floorId, DOOR_REACH_M);
  // The hits come nearest first, so this is the nearest wall that has the point between its ends,
  // or else simply the nearest.
  const hit = hits.find(fallsInsideWall) ?? hits[0];
  if (!hit) throw new Error('Click close to a wall to insert a door');
  return hit;
}

/** What hangs in its way goes with that piece of the wall. */
export function insertDoor(world: WorldDocument, wallId: string, offset: number): void {
  const wall = findById(world.walls, wallId);
  if (!wall) return;
  // Made before anything is removed, because its width and height decide what is in the way.
  const door = standardDoor(newId('door'), offset);
  removeObjects(world, mountedAcross(world, wall, door));
  wall.doors.push(door);
}

/**
 * The copy belongs to no room, so it stays when the source's room is removed. Its doors need new
 * ids, since ids must be unique across the whole document. What hangs on the source is not copied.
 */
export function duplicateWall(world: WorldDocument, source: WorldWall, copyId: string): void {
  world.walls.push({
    ...source,
    id: copyId,
    roomId: undefined,
    start: { ...source.start, z: source.start.z + COPY_SHIFT_M },
    end: { ...source.end, z: source.end.z + COPY_SHIFT_M },
    doors: source.doors.map((door) => ({ ...door, id: newId('door') })),
  });
}

/** Together with what hangs on it. */
export function removeWall(world: WorldDocument, wallId: string): void {
  removeObjects(world, mountedOn(world, wallId));
  // Puts a new array in place of the old one, so a list taken earlier still contains the wall.
  world.walls = world.walls.filter(({ id }) => id !== wallId);
}
