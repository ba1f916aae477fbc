// Turned rectangles. The turn is the 3D engine's own about the vertical axis in a left-handed
// world, so a mesh turned by `rotation` covers its footprint exactly.

import type { PlanRect, Vec3, WorldWall } from '#rules/office/world-document.ts';
import { type PlanPoint, planarDistance, pointInRect, toDegrees, toRadians } from './plane.ts';

/** A place on the floor plane and a turn about it, in degrees. */
export interface Frame extends PlanPoint {
  rotation: number;
}

export interface Footprint extends Frame {
  width: number;
  depth: number;
}

export interface WallProjection {
  /** From the wall's start to the foot of the perpendicular; may lie beyond either end. */
  offset: number;
  length: number;
  position: Vec3;
  distance: number;
}

type WallLine = Pick<WorldWall, 'start' | 'end'>;

/** What objects and rooms keep free towards the rim of a floor or room. */
export const RIM_MARGIN_M = 0.12;
const OVERLAP_TOLERANCE_M = 0.015;

/** Where an offset in the frame's own axes lies in the world. */
export function toWorld(frame: Frame, offset: PlanPoint): PlanPoint {
  const angle = toRadians(frame.rotation);
  const cos = Math.cos(angle);
  const sin = Math.sin(angle);
  return {
    x: frame.x + offset.x * cos + offset.z * sin,
    z: frame.z - offset.x * sin + offset.z * cos,
  };
}

/** A world point in the frame's own axes: `x` along its width, `z` along its depth. */
export function toLocal(frame: Frame, point: PlanPoint): PlanPoint {
  const angle = toRadians(frame.rotation);
  const cos = Math.cos(angle);
  const sin = Math.sin(angle);
  const dx = point.x - frame.x;
  const dz = point.z - frame.z;
  return { x: dx * cos - dz * sin, z: dx * sin + dz * cos };
}

/** The turn in degrees that lays a frame's x axis along the wall, from start to end. */
export function wallAngle({ start, end }: WallLine): number {
  return toDegrees(Math.atan2(start.z - end.z, end.x - start.x));
}

export function wallLength({ start, end }: WallLine): number {
  return planarDistance(start, end);
}

/** Stands at the wall's start: x is the offset along the wall, z the distance along its normal. */
export function wallFrame(wall: WallLine): Frame {
  return { x: wall.start.x, z: wall.start.z, rotation: wallAngle(wall) };
}

export function wallFootprint(wall: WallLine & Pick<WorldWall, 'thickness'>): Footprint {
  return {
    x: (wall.start.x + wall.end.x) / 2,
    z: (wall.start.z + wall.end.z) / 2,
    width: wallLength(wall),
    depth: wall.thickness,
    rotation: wallAngle(wall),
  };
}

export function projectOntoWall(point: PlanPoint, wall: WallLine): WallProjection {
  const { start, end } = wall;
  const length = wallLength(wall);
  const alongX = length === 0 ? 0 : (end.x - start.x) / length;
  const alongZ = length === 0 ? 0 : (end.z - start.z) / length;
  const offset = (point.x - start.x) * alongX + (point.z - start.z) * alongZ;
  const position = { x: start.x + alongX * offset, y: start.y, z: start.z + alongZ * offset };
  return { offset, length, position, distance: planarDistance(point, position) };
}

export function footprintCorners(footprint: Footprint): PlanPoint[] {
  const x = footprint.width / 2;
  const z = footprint.depth / 2;
  return [
    toWorld(footprint, { x: -x, z: -z }),
    toWorld(footprint, { x: -x, z }),
    toWorld(footprint, { x, z: -z }),
    toWorld(footprint, { x, z }),
  ];
}

export function footprintInside(footprint: Footprint, rect: PlanRect): boolean {
  return footprintCorners(footprint).every((corner) => pointInRect(corner, rect, RIM_MARGIN_M));
}

/** The distance to the nearest side, negative inside the rectangle. */
export function signedDistance(point: PlanPoint, footprint: Footprint): number {
  const local = toLocal(footprint, point);
  const beyondX = Math.abs(local.x) - footprint.width / 2;
  const beyondZ = Math.abs(local.z) - footprint.depth / 2;
  return beyondX > 0 && beyondZ > 0 ? Math.hypot(beyondX, beyondZ) : Math.max(beyondX, beyondZ);
}

/** By separating axes: footprints that touch, or overlap by the tolerance at most, are apart. */
export function footprintOverlap(
  a: Footprint,
  b: Footprint,
  tolerance = OVERLAP_TOLERANCE_M,
): boolean {
  const axes = [a.rotation, a.rotation + 90, b.rotation, b.rotation + 90];
  return axes.every((rotation) => {
    const centresApart = Math.abs(toLocal({ x: a.x, z: a.z, rotation }, b).x);
    return reachAlong(a, rotation) + reachAlong(b, rotation) - centresApart > tolerance;
  });
}

/** How far a footprint reaches from its centre along the axis at this angle. */
function reachAlong({ width, depth, rotation }: Footprint, axisAngle: number): number {
  const angle = toRadians(rotation - axisAngle);
  return Math.abs(width * Math.cos(angle)) / 2 + Math.abs(depth * Math.sin(angle)) / 2;
}
