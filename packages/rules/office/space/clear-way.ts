import { pointOnFloor } from '#rules/office/geometry/floor-geometry.ts';
import { type PlanPoint, planarDistance } from '#rules/office/geometry/plane.ts';
import type { WorldFloor } from '#rules/office/world-document.ts';
import type { CollisionWorld } from './collision-world.ts';

// A way is probed with discs that touch, so no wall slips between two. They are far slimmer than
// a body: the straight line between two reported positions may cut a corner that was walked round.
const PROBE_RADIUS_M = 0.05;

/**
 * Whether the straight way stays on the floor and meets no wall. Doors open for whoever comes,
 * and furniture is left to the page: walking through a desk gains nobody anything.
 */
export function isWayClear(
  walls: CollisionWorld,
  floor: WorldFloor,
  from: PlanPoint,
  to: PlanPoint,
): boolean {
  if (!pointOnFloor(floor, to)) return false;
  const probes = Math.ceil(planarDistance(from, to) / (2 * PROBE_RADIUS_M));
  // A wall can be built over an entry point: whoever starts inside it may come out.
  let isLeavingWall = !walls.isFree(from, floor.id, PROBE_RADIUS_M);
  for (let probe = 1; probe <= probes; probe++) {
    const share = probe / probes;
    const point = { x: from.x + (to.x - from.x) * share, z: from.z + (to.z - from.z) * share };
    const isInWall = !walls.isFree(point, floor.id, PROBE_RADIUS_M);
    isLeavingWall &&= isInWall;
    if (!pointOnFloor(floor, point) || (isInWall && !isLeavingWall)) return false;
  }
  return true;
}
