import { MIN_WALL_LENGTH_M, WALL_TOO_SHORT } from '#rules/office/format/document-rules.ts';
import {
  projectOntoWall,
  toLocal,
  toWorld,
  type WallProjection,
  wallAngle,
  wallFrame,
  wallLength,
} from '#rules/office/geometry/footprint.ts';
import { EPSILON_M, type PlanPoint } from '#rules/office/geometry/plane.ts';
import { numberOr } from '#rules/office/plain-data.ts';
import type { Vec3, WorldDocument, WorldEntity, WorldWall } from '#rules/office/world-document.ts';
import { entityFootprint, mountedOn, moveWithDescendants } from './entities.ts';

export interface WallHit extends WallProjection {
  wall: WorldWall;
}

/** From the wall's centre line to the centre of what hangs on it. */
const MOUNT_DISTANCE_M = 0.12;

/** The walls whose line passes within `reach` of the point, the nearest first. */
export function wallsNear(
  world: WorldDocument,
  point: PlanPoint,
  floorId: string,
  reach: number,
): WallHit[] {
  return world.walls
    .filter((wall) => wall.floorId === floorId)
    .map((wall) => ({ wall, ...projectOntoWall(point, wall) }))
    .filter(({ distance }) => distance <= reach)
    .sort((a, b) => a.distance - b.distance);
}

export function fallsInsideWall({ offset, length }: WallProjection): boolean {
  return offset > 0 && offset < length;
}

/** Hangs the entity on the side of the wall where it stands now, facing into the room. */
export function hangOnWall(entity: WorldEntity, { wall, offset }: WallHit, height: number): void {
  const { transform } = entity;
  const side = toLocal(wallFrame(wall), transform.position).z >= -EPSILON_M ? 1 : -1;
  transform.position = mountPoint(wall, offset, side, height);
  transform.rotation.y = wallAngle(wall) + (side === 1 ? 180 : 0);
  Object.assign(entity.properties, { wallId: wall.id, wallOffset: offset, wallSide: side });
}

/** Keeps what hangs on a wall at the same relative place when the wall moves or stretches. */
export function moveWallAttachments(
  world: WorldDocument,
  before: WorldWall,
  after: WorldWall,
): void {
  const length = wallLength(after);
  if (length < MIN_WALL_LENGTH_M - EPSILON_M) throw new Error(WALL_TOO_SHORT);
  if (isSamePoint(before.start, after.start) && isSamePoint(before.end, after.end)) return;
  for (const entity of mountedOn(world, before.id)) {
    const offset = (presentOffset(entity, before) * length) / wallLength(before);
    if (Math.min(offset, length - offset) < entityFootprint(entity).width / 2 - EPSILON_M) {
      throw new Error(`Wall is too short for ${entity.name}`);
    }
    const { position, rotation, scale } = entity.transform;
    const side = numberOr(entity.properties.wallSide, 1);
    moveWithDescendants(world, entity, {
      position: mountPoint(after, offset, side, position.y - before.start.y),
      rotation: { ...rotation, y: rotation.y + wallAngle(after) - wallAngle(before) },
      scale,
    });
    entity.properties.wallOffset = offset;
  }
}

/** Moving or duplicating an object leaves its `wallOffset` stale, so its real place comes first. */
function presentOffset(entity: WorldEntity, wall: WorldWall): number {
  const projection = projectOntoWall(entity.transform.position, wall);
  if (fallsInsideWall(projection)) return projection.offset;
  return numberOr(entity.properties.wallOffset, projection.offset);
}

function mountPoint(wall: WorldWall, offset: number, side: number, height: number): Vec3 {
  const { x, z } = toWorld(wallFrame(wall), { x: offset, z: MOUNT_DISTANCE_M * side });
  return { x, y: wall.start.y + height, z };
}

function isSamePoint(a: Vec3, b: Vec3): boolean {
  return a.x === b.x && a.y === b.y && a.z === b.z;
}
