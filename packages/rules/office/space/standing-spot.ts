import { pointOnFloor } from '#rules/office/geometry/floor-geometry.ts';
import type { PlanPoint } from '#rules/office/geometry/plane.ts';
import type { Vec3, WorldFloor } from '#rules/office/world-document.ts';

/** What a standing spot keeps free towards the rim of the floor. */
export const STANDING_MARGIN_M = 0.4;
const RING_RADII_M = [0.5, 1, 1.5, 2, 2.5, 3];
const DIRECTIONS = 16;

/** The point itself when it is free, else the first free spot on growing rings around it. */
export function findStandingSpot(
  floor: WorldFloor,
  point: PlanPoint,
  isFree: (spot: Vec3) => boolean,
): Vec3 | undefined {
  for (const { x, z } of candidatesAround(point)) {
    const spot = { x, y: floor.elevation, z };
    if (pointOnFloor(floor, spot, STANDING_MARGIN_M) && isFree(spot)) return spot;
  }
  return undefined;
}

function* candidatesAround(centre: PlanPoint): Iterable<PlanPoint> {
  yield centre;
  for (const radius of RING_RADII_M) {
    for (let direction = 0; direction < DIRECTIONS; direction++) {
      const angle = (direction / DIRECTIONS) * 2 * Math.PI;
      yield { x: centre.x + Math.cos(angle) * radius, z: centre.z + Math.sin(angle) * radius };
    }
  }
}
