// What each tool would build, as one box, and what speaks against it.
import type { CatalogAsset } from '#rules/office/catalogue/asset-pack.ts';
import { FLOOR_PIECE_TOO_SMALL, MIN_FLOOR_PIECE_M } from '#rules/office/editing/floor-edits.ts';
import type { Placement } from '#rules/office/editing/placement.ts';
import { MIN_ROOM_SIZE_M } from '#rules/office/editing/room-edits.ts';
import { MIN_WALL_LENGTH_M } from '#rules/office/format/document-rules.ts';
import { wallAngle } from '#rules/office/geometry/footprint.ts';
import { EPSILON_M, planarDistance } from '#rules/office/geometry/plane.ts';
import { STANDARD_WALL } from '#rules/office/space/room-layout.ts';
import type { Vec3 } from '#rules/office/world-document.ts';

/**
 * A box given by its middle, not its foot. `size` runs along the box's own axes, before `yaw`
 * turns it.
 */
export interface Ghost {
  centre: Vec3;
  size: Vec3;
  /** In degrees. */
  yaw: number;
  /** An English sentence; none when it can be built. */
  refusal: string | undefined;
}

/**
 * `lift` is the height of the plate's middle above the drawn points, in metres.
 */
interface Plate {
  thickness: number;
  lift: number;
  leastSide: number;
  tooSmall: string;
}

/**
 * Half of 0.12 is 0.06, so the slab fills the space from the floor to 0.12 m above it.
 */
const FLOOR_SLAB: Plate = {
  thickness: 0.12,
  lift: 0.06,
  leastSide: MIN_FLOOR_PIECE_M,
  tooSmall: FLOOR_PIECE_TOO_SMALL,
};
/**
 * From 0.11 - 0.08 = 0.03 m to 0.19 m above the floor, so it does not touch the floor itself.
 */
const ROOM_PLATE: Plate = {
  thickness: 0.16,
  lift: 0.11,
  leastSide: MIN_ROOM_SIZE_M,
  tooSmall: 'Draw a room at least 2.5 × 2.5 m',
};
/** So that a drag shows something from its first moment. */
const LEAST_SHOWN_M = 0.05;

/**
 * The entity stands on its position, so the middle is half a height up: at y 0, an object 0.8 m
 * high is centred at 0.4. A refused placement still carries an entity, so its box can be shown
 * too.
 */
export function objectGhost({ dimensions }: CatalogAsset, { entity, reason }: Placement): Ghost {
  const { position, rotation } = entity.transform;
  return {
    centre: { ...position, y: position.y + dimensions.height / 2 },
    size: { x: dimensions.width, y: dimensions.height, z: dimensions.depth },
    yaw: rotation.y,
    refusal: reason,
  };
}

/**
 * The refusal goes by the true length, not the shown one: a drag of 0 m appears as a box of 0.05
 * m, yet is refused. `EPSILON_M` forgives rounding at exactly the least length.
 */
export function wallGhost(start: Vec3, end: Vec3): Ghost {
  const length = planarDistance(start, end);
  return {
    centre: between(start, end, start.y + STANDARD_WALL.height / 2),
    size: {
      x: Math.max(LEAST_SHOWN_M, length),
      y: STANDARD_WALL.height,
      z: STANDARD_WALL.thickness,
    },
    yaw: wallAngle({ start, end }),
    refusal: length < MIN_WALL_LENGTH_M - EPSILON_M ? 'Drag at least 0.5 m' : undefined,
  };
}

export function floorGhost(start: Vec3, end: Vec3): Ghost {
  return plateGhost(FLOOR_SLAB, start, end);
}

export function roomGhost(start: Vec3, end: Vec3): Ghost {
  return plateGhost(ROOM_PLATE, start, end);
}

/**
 * The corners may come in either order: x 3, z 1 and x 1, z 2 give a width of 2, a depth of 1 and
 * a middle at x 2, z 1.5. The shorter side alone decides the refusal, however long the other is.
 */
function plateGhost(plate: Plate, start: Vec3, end: Vec3): Ghost {
  const width = Math.max(LEAST_SHOWN_M, Math.abs(end.x - start.x));
  const depth = Math.max(LEAST_SHOWN_M, Math.abs(end.z - start.z));
  return {
    centre: between(start, end, end.y + plate.lift),
    size: { x: width, y: plate.thickness, z: depth },
    yaw: 0,
    refusal: Math.min(width, depth) < plate.leastSide - EPSILON_M ? plate.tooSmall : undefined,
  };
}

function between(a: Vec3, b: Vec3, y: number): Vec3 {
  return { x: (a.x + b.x) / 2, y, z: (a.z + b.z) / 2 };
}
