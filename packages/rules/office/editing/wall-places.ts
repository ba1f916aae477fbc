// Whatever reads an office loads this, so it knows nothing of the catalogue.

import {
  signedDistance,
  toLocal,
  toWorld,
  wallAngle,
  wallFootprint,
  wallFrame,
} from '#rules/office/geometry/footprint.ts';
import { numberOr } from '#rules/office/plain-data.ts';
import { STANDARD_WALL } from '#rules/office/space/room-layout.ts';
import type { WorldDocument, WorldEntity, WorldWall } from '#rules/office/world-document.ts';
import { moveWithDescendants } from './move-with-descendants.ts';

/** Where a piece hangs: along the wall, on which side of it, and above its foot. */
interface WallPlace {
  wall: WorldWall;
  offset: number;
  side: number;
  height: number;
}

/** From the centre line of a wall of the usual thickness to the centre of what hangs on it. */
const MOUNT_DISTANCE_M = 0.12;

/**
 * Offices furnished by earlier versions have pieces in the middle of walls, out of sight. Most lie in
 * their own; some were dragged into another, of which they know nothing.
 */
export function takeOutOfWalls(world: WorldDocument): void {
  const walls = new Map<unknown, WorldWall>(world.walls.map((wall) => [wall.id, wall]));
  for (const entity of world.entities) {
    const own = walls.get(entity.properties.wallId);
    if (!own) continue;
    const { position } = entity.transform;
    const distanceTo = (wall: WorldWall) => signedDistance(position, wallFootprint(wall));
    const isInside = (wall: WorldWall) => wall.floorId === entity.floorId && distanceTo(wall) < 0;
    const wall = distanceTo(own) <= MOUNT_DISTANCE_M ? own : world.walls.find(isInside);
    if (!wall || !isInside(wall)) continue;
    // Without its width: the catalogue may still be on its way.
    const offset = toLocal(wallFrame(wall), position).x;
    const side = sideOutOf(wall, own, entity);
    const height = position.y - wall.start.y;
    rehang(world, entity, { wall, offset, side, height });
  }
}

/** With whatever stands on it. */
export function rehang(world: WorldDocument, entity: WorldEntity, place: WallPlace): void {
  const { transform, properties } = hungAt(entity, place);
  moveWithDescendants(world, entity, transform);
  entity.properties = properties;
}

export function hungAt(entity: WorldEntity, { wall, offset, side, height }: WallPlace) {
  const { x, z } = toWorld(wallFrame(wall), { x: offset, z: mountDistance(wall) * side });
  return {
    transform: {
      position: { x, y: wall.start.y + height, z },
      rotation: { x: 0, y: wallAngle(wall) + (side === 1 ? 180 : 0), z: 0 },
      scale: entity.transform.scale,
    },
    properties: { ...entity.properties, wallId: wall.id, wallOffset: offset, wallSide: side },
  };
}

function mountDistance({ thickness }: WorldWall): number {
  return MOUNT_DISTANCE_M + Math.max(0, thickness - STANDARD_WALL.thickness) / 2;
}

/** Where a piece that lies inside a wall comes out: on its side, or towards the wall that it left. */
export function sideOutOf(wall: WorldWall, own: WorldWall, entity: WorldEntity): number {
  return wall === own
    ? sideOf(entity)
    : Math.sign(toLocal(wallFrame(wall), wallFootprint(own)).z) || 1;
}

export function sideOf(entity: WorldEntity): number {
  return numberOr(entity.properties.wallSide, 1);
}
