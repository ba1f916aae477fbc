import { wallAngle } from '#rules/office/geometry/footprint.ts';
import { toRadians } from '#rules/office/geometry/plane.ts';
import { wallSegments } from '#rules/office/space/wall-layout.ts';
import type { PlanRect, Vec3, WorldWall } from '#rules/office/world-document.ts';

export type LitSurface = 'floor' | 'wall';

/** An oval of light; on a wall, `yaw` is the way that the wall runs, in radians. */
export interface LampPool {
  centre: Vec3;
  width: number;
  length: number;
  yaw: number;
  on: LitSurface;
}

const FLOOR_RADIUS_M = { least: 1.1, perMetreOfHeight: 0.75, most: 2.4 };
const WALL_RADIUS_M = 1.35;
const WALL_REACH_M = 1.2;
const LEAST_APART_M = 1.25;
/** Above rugs and contact shadows. */
const FLOOR_LIFT_M = 0.022;
/** Before the slats of an oak wall. */
const WALL_GAP_M = 0.026;

/** Wider under a higher bulb, and kept within `area` so that it does not spill past an edge. */
export function floorPool(bulb: Vec3, area: PlanRect, elevation: number): LampPool | undefined {
  const { least, perMetreOfHeight, most } = FLOOR_RADIUS_M;
  const radius = Math.min(most, least + perMetreOfHeight * (bulb.y - elevation));
  const x = spanWithin(bulb.x, radius, area.x - area.width / 2, area.x + area.width / 2);
  const z = spanWithin(bulb.z, radius, area.z - area.depth / 2, area.z + area.depth / 2);
  if (!x || !z) return undefined;
  const centre = { x: x.middle, y: elevation + FLOOR_LIFT_M, z: z.middle };
  return { centre, width: x.size, length: z.size, yaw: 0, on: 'floor' };
}

/** On the face that looks at the bulb, clear of the wall's ends and doors. */
export function wallPool(bulb: Vec3, wall: WorldWall): LampPool | undefined {
  const { start } = wall;
  const yaw = toRadians(wallAngle(wall));
  const [cos, sin] = [Math.cos(yaw), Math.sin(yaw)];
  const along = (bulb.x - start.x) * cos - (bulb.z - start.z) * sin;
  const across = (bulb.x - start.x) * sin + (bulb.z - start.z) * cos;
  if (Math.abs(across) > WALL_REACH_M) return undefined;

  const segment = wallSegments(wall).find(({ from, to }) => from <= along && along <= to);
  const wide = segment && spanWithin(along, WALL_RADIUS_M, segment.from, segment.to);
  const high = spanWithin(bulb.y, WALL_RADIUS_M, start.y, start.y + wall.height);
  if (!wide || !high) return undefined;
  const face = Math.sign(across) * (wall.thickness / 2 + WALL_GAP_M);
  const centre = {
    x: start.x + wide.middle * cos + face * sin,
    y: high.middle,
    z: start.z - wide.middle * sin + face * cos,
  };
  return { centre, width: wide.size, length: high.size, yaw, on: 'wall' };
}

/** Light adds up: lamps that stand together share the first one's pool, or it would turn white. */
export function thinnedOut(pools: readonly LampPool[]): LampPool[] {
  const kept: LampPool[] = [];
  for (const pool of pools) {
    const { x, y, z } = pool.centre;
    const isCovered = kept.some(
      ({ centre, yaw }) =>
        yaw === pool.yaw && Math.hypot(centre.x - x, centre.y - y, centre.z - z) < LEAST_APART_M,
    );
    if (!isCovered) kept.push(pool);
  }
  return kept;
}

function spanWithin(middle: number, radius: number, least: number, most: number) {
  const from = Math.max(least, middle - radius);
  const to = Math.min(most, middle + radius);
  return to > from ? { middle: (from + to) / 2, size: to - from } : undefined;
}
