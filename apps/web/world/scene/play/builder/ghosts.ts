// What each tool would build, as one box, and what speaks against it.
import type { CatalogAsset } from '#world/model/asset-pack.ts';
import type { Placement } from '#world/model/editing/placement.ts';
import { wallAngle } from '#world/model/footprint.ts';
import { planarDistance } from '#world/model/plane.ts';
import type { Vec3 } from '#world/model/world-document.ts';

export interface Ghost {
  centre: Vec3;
  size: Vec3;
  /** In degrees. */
  yaw: number;
  /** An English sentence; none when it can be built. */
  refusal: string | undefined;
}

interface Plate {
  thickness: number;
  lift: number;
  leastSide: number;
  tooSmall: string;
}

const FLOOR_SLAB: Plate = {
  thickness: 0.12,
  lift: 0.06,
  leastSide: 1,
  tooSmall: 'Draw at least 1 × 1 m of floor',
};
const ROOM_PLATE: Plate = {
  thickness: 0.16,
  lift: 0.11,
  leastSide: 2.5,
  tooSmall: 'Draw a room at least 2.5 × 2.5 m',
};
const WALL = { height: 2.8, thickness: 0.14, leastLength: 0.5 };
/** So that a drag shows something from its first moment. */
const LEAST_SHOWN_M = 0.05;

export function objectGhost({ dimensions }: CatalogAsset, { entity, reason }: Placement): Ghost {
  const { position, rotation } = entity.transform;
  return {
    centre: { ...position, y: position.y + dimensions.height / 2 },
    size: { x: dimensions.width, y: dimensions.height, z: dimensions.depth },
    yaw: rotation.y,
    refusal: reason,
  };
}

export function wallGhost(start: Vec3, end: Vec3): Ghost {
  const length = planarDistance(start, end);
  return {
    centre: between(start, end, start.y + WALL.height / 2),
    size: { x: Math.max(LEAST_SHOWN_M, length), y: WALL.height, z: WALL.thickness },
    yaw: wallAngle({ start, end }),
    refusal: length < WALL.leastLength ? 'Drag at least 0.5 m' : undefined,
  };
}

export function floorGhost(start: Vec3, end: Vec3): Ghost {
  return plateGhost(FLOOR_SLAB, start, end);
}

export function roomGhost(start: Vec3, end: Vec3): Ghost {
  return plateGhost(ROOM_PLATE, start, end);
}

function plateGhost(plate: Plate, start: Vec3, end: Vec3): Ghost {
  const width = Math.max(LEAST_SHOWN_M, Math.abs(end.x - start.x));
  const depth = Math.max(LEAST_SHOWN_M, Math.abs(end.z - start.z));
  return {
    centre: between(start, end, end.y + plate.lift),
    size: { x: width, y: plate.thickness, z: depth },
    yaw: 0,
    refusal: Math.min(width, depth) < plate.leastSide ? plate.tooSmall : undefined,
  };
}

function between(a: Vec3, b: Vec3, y: number): Vec3 {
  return { x: (a.x + b.x) / 2, y, z: (a.z + b.z) / 2 };
}
