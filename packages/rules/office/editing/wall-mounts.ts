import { MIN_WALL_LENGTH_M, WALL_TOO_SHORT } from '#rules/office/format/document-rules.ts';
import {
  footprintOverlap,
  projectOntoWall,
  signedDistance,
  toLocal,
  type WallProjection,
  wallFootprint,
  wallFrame,
  wallLength,
} from '#rules/office/geometry/footprint.ts';
import { clamp, EPSILON_M, type PlanPoint } from '#rules/office/geometry/plane.ts';
import type {
  Vec3,
  WallDoor,
  WorldDocument,
  WorldEntity,
  WorldWall,
} from '#rules/office/world-document.ts';
import { entityFootprint, mountedOn } from './entities.ts';
import { hungAt, rehang, sideOf, sideOutOf } from './wall-places.ts';

export interface WallHit extends WallProjection {
  wall: WorldWall;
}

/** A piece that is wanted further off than this goes to the wall that is nearest there. */
const LEAVES_WALL_AT_M = 1;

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
  const side = toLocal(wallFrame(wall), entity.transform.position).z >= -EPSILON_M ? 1 : -1;
  Object.assign(entity, hungAt(entity, { wall, offset, side, height }));
}

/**
 * Hangs an entity that has left its place anew: as near as can be on its own wall, or on another.
 * Inside a wall it would be out of sight, so it comes out of it again.
 */
export function stayOnWall(world: WorldDocument, entity: WorldEntity): void {
  const { position } = entity.transform;
  const { wallId } = entity.properties;
  const distanceTo = (wall: WorldWall) => signedDistance(position, wallFootprint(wall));
  const walls = world.walls
    .filter(({ floorId }) => floorId === entity.floorId)
    .sort((a, b) => distanceTo(a) - distanceTo(b));
  const own = walls.find(({ id }) => id === wallId);
  const wall = own && distanceTo(own) <= LEAVES_WALL_AT_M ? own : walls[0];
  if (!wall) return;
  const { z } = toLocal(wallFrame(wall), position);
  const isInside = distanceTo(wall) < 0;
  const side = own && isInside ? sideOutOf(wall, own, entity) : Math.sign(z) || 1;
  const height = position.y - wall.start.y;
  Object.assign(entity, hungAt(entity, { wall, offset: offsetOn(wall, entity), side, height }));
}

/** Keeps what hangs on a wall at the same relative place when the wall moves or stretches. */
export function moveWallAttachments(
  world: WorldDocument,
  before: WorldWall,
  after: WorldWall,
): void {
  const length = wallLength(after);
  if (length < MIN_WALL_LENGTH_M - EPSILON_M) throw new Error(WALL_TOO_SHORT);
  if (isSamePlace(before, after)) return;
  for (const entity of mountedOn(world, before.id)) {
    const offset = (offsetOn(before, entity) * length) / wallLength(before);
    if (Math.min(offset, length - offset) < entityFootprint(entity).width / 2 - EPSILON_M) {
      throw new Error(`Wall is too short for ${entity.name}`);
    }
    const height = entity.transform.position.y - before.start.y;
    rehang(world, entity, { wall: after, offset, side: sideOf(entity), height });
  }
}

/** What hangs where the door is, on either side. A sign above it is not in the way. */
export function mountedAcross(
  world: WorldDocument,
  wall: WorldWall,
  door: Omit<WallDoor, 'id'>,
): WorldEntity[] {
  return mountedOn(world, wall.id).filter((entity) => {
    const reach = (entityFootprint(entity).width + door.width) / 2;
    const isAbove = entity.transform.position.y - wall.start.y >= door.height - EPSILON_M;
    return !isAbove && Math.abs(offsetOn(wall, entity) - door.offset) < reach - EPSILON_M;
  });
}

/** Whether a copy is on the original's side of its wall, and covers nothing there. */
export function hangsBeside(world: WorldDocument, copy: WorldEntity, source: WorldEntity): boolean {
  const isOnSameSide = (entity: WorldEntity) =>
    entity.properties.wallId === source.properties.wallId && sideOf(entity) === sideOf(source);
  const isCovered = (other: WorldEntity) =>
    isOnSameSide(other) && footprintOverlap(entityFootprint(other), entityFootprint(copy));
  return isOnSameSide(copy) && !world.entities.some(isCovered);
}

/** Where along the wall the entity is, without reaching over its ends. */
function offsetOn(wall: WorldWall, entity: WorldEntity): number {
  const length = wallLength(wall);
  const halfWidth = Math.min(entityFootprint(entity).width, length) / 2;
  const { x } = toLocal(wallFrame(wall), entity.transform.position);
  return clamp(x, halfWidth, length - halfWidth);
}

function isSamePlace(a: WorldWall, b: WorldWall): boolean {
  return isSamePoint(a.start, b.start) && isSamePoint(a.end, b.end) && a.thickness === b.thickness;
}

export function isSamePoint(a: Vec3, b: Vec3): boolean {
  return a.x === b.x && a.y === b.y && a.z === b.z;
}
