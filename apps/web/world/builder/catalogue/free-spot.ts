/*
 * Searches rings around a wished point for a spot where `planPlacement` gives no reason to refuse,
 * so that a piece can be added without a pointer.
 */
import { planPlacement } from '#rules/office/editing/placement.ts';
import { snapToGrid } from '#rules/office/geometry/plane.ts';
import type { Vec3, WorldDocument } from '#rules/office/world-document.ts';

type Wish = Parameters<typeof planPlacement>[1];

const STEP_M = 0.5;
const NEAREST_M = 1.5;
const FARTHEST_M = 6;
const DIRECTIONS = 16;

/** The nearest spot around the point that takes the piece; else the point, which is then refused. */
export function findFreeSpot(world: WorldDocument, wish: Wish): Vec3 {
  const { x, y, z } = wish.point;
  // The radii run from 1.5 to 6 m in ten rings of 16 directions, 22.5° apart, so a crowded office
  // costs at most 160 plans. The wished point itself is not tried.
  for (let radius = NEAREST_M; radius <= FARTHEST_M; radius += STEP_M) {
    for (let turn = 0; turn < DIRECTIONS; turn++) {
      const angle = (turn / DIRECTIONS) * 2 * Math.PI;
      const onRing = { x: x + radius * Math.cos(angle), y, z: z + radius * Math.sin(angle) };
      // Snapping comes before the plan, so the spot that is checked is exactly the one returned.
      const point = snapToGrid(onRing, STEP_M);
      if (!planPlacement(world, { ...wish, point }).reason) return point;
    }
  }
  return wish.point;
}
