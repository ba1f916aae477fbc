import { clamp, type PlanPoint, planarDistance } from '#rules/office/geometry/plane.ts';

/** The metres a second that the walking clip is made for. */
export const CLIP_SPEED = 3.8;

/** Metres a second. `pace` plays the clip, made for another speed, so that the feet do not slide. */
export const GAITS = {
  walk: { speed: 4.5, pace: 4.5 / CLIP_SPEED },
  run: { speed: 6.8, pace: 6.8 / 6 },
};

const SLOWEST_WALK_M_PER_S = 0.7;
const FASTEST_WALK_M_PER_S = 1.9;

export function pathLength(points: readonly PlanPoint[]): number {
  return points.reduce(
    (sum, point, index) => sum + planarDistance(points[index - 1] ?? point, point),
    0,
  );
}

/** The pace that arrives after `walkMs`, as far as that still looks like walking. */
export function aiWalkSpeed(length: number, walkMs: number): number {
  if (walkMs <= 0) return FASTEST_WALK_M_PER_S;
  return clamp(length / (walkMs / 1000), SLOWEST_WALK_M_PER_S, FASTEST_WALK_M_PER_S);
}
