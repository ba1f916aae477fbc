/*
 * Finds a place to start walking from when the player's own position is too tight. Candidates lie
 * on a square grid around the start, are cut to a ring and tried from near to far; the first with
 * room to stand and a clear way to it wins. If none passes, the result is undefined.
 */
import { planarDistance } from '#rules/office/geometry/plane.ts';
import type { CollisionWorld } from '#rules/office/space/collision-world.ts';
import type { Vec3 } from '#rules/office/world-document.ts';

type Collision = Pick<CollisionWorld, 'isFree'>;

const GRID_M = 0.25;
const GRID_STEPS = [-4, -3, -2, -1, 0, 1, 2, 3, 4];
const RANGE_M = { from: 0.2, upTo: 1 };
const SPOT_RADIUS_M = 0.4;
const WAY_RADIUS_M = 0.25;
const WAY_STEP_M = 0.1;

/** The nearest spot with room around it that somebody wedged against furniture can step to. */
export function freeStartNear(
  collision: Collision,
  start: Vec3,
  floorId: string,
): Vec3 | undefined {
  return GRID_STEPS.flatMap((x) => GRID_STEPS.map((z) => ({ x: x * GRID_M, z: z * GRID_M })))
    .map(({ x, z }) => ({ x: start.x + x, y: start.y, z: start.z + z, away: Math.hypot(x, z) }))
    .filter(({ away }) => away >= RANGE_M.from && away <= RANGE_M.upTo)
    .sort((a, b) => a.away - b.away)
    .map(({ x, y, z }) => ({ x, y, z }))
    .find(
      (spot) =>
        collision.isFree(spot, floorId, SPOT_RADIUS_M) &&
        isWayFree(collision, start, spot, floorId),
    );
}

function isWayFree(collision: Collision, from: Vec3, to: Vec3, floorId: string): boolean {
  const distance = planarDistance(from, to);
  // Neither end is sampled: the start is where somebody is wedged, and the caller has already
  // tested the spot with a larger radius. For 0.25 m, the points at 0.1 and 0.2 m are tested.
  for (let step = 1; step * WAY_STEP_M < distance; step++) {
    const share = (step * WAY_STEP_M) / distance;
    const point = { x: from.x + (to.x - from.x) * share, z: from.z + (to.z - from.z) * share };
    if (!collision.isFree(point, floorId, WAY_RADIUS_M)) return false;
  }
  return true;
}
