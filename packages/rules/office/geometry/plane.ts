// Points, angles and upright rectangles on the floor plane.
import type { PlanRect, Vec3 } from '#rules/office/world-document.ts';

export interface PlanPoint {
  x: number;
  z: number;
}

export interface RectEdges {
  x0: number;
  x1: number;
  z0: number;
  z1: number;
}

export type WallAxis = 'auto' | 'x' | 'z';

/** Lengths closer than this are the same length. */
export const EPSILON_M = 0.000001;

export function toRadians(degrees: number): number {
  return (degrees * Math.PI) / 180;
}

export function toDegrees(radians: number): number {
  return (radians * 180) / Math.PI;
}

export function clamp(value: number, min: number, max: number): number {
  return Math.min(max, Math.max(min, value));
}

/** Halves go upward. Adding zero turns -0 into 0, which JSON could not tell apart later. */
export function roundToThousandth(value: number): number {
  return Math.round(value * 1000) / 1000 + 0;
}

export function planarDistance(a: PlanPoint, b: PlanPoint): number {
  return Math.hypot(a.x - b.x, a.z - b.z);
}

export function edgesOf({ x, z, width, depth }: PlanRect): RectEdges {
  return { x0: x - width / 2, x1: x + width / 2, z0: z - depth / 2, z1: z + depth / 2 };
}

/**
 * To the millimetre. The centre of an odd size keeps its half: rounding it away would shift the
 * rectangle off its neighbours and open cracks, which the floor's rim would then fence in.
 */
export function rectOf({ x0, x1, z0, z1 }: RectEdges): PlanRect {
  return {
    x: roundToThousandth(x0 + x1) / 2,
    z: roundToThousandth(z0 + z1) / 2,
    width: roundToThousandth(x1 - x0),
    depth: roundToThousandth(z1 - z0),
  };
}

export function rectFromPoints(a: PlanPoint, b: PlanPoint): RectEdges {
  return edgesAround([a, b]);
}

/** The upright box around the points, grown by `margin` on every side. */
export function edgesAround(points: readonly PlanPoint[], margin = 0): RectEdges {
  const xs = points.map(({ x }) => x);
  const zs = points.map(({ z }) => z);
  return {
    x0: Math.min(...xs) - margin,
    x1: Math.max(...xs) + margin,
    z0: Math.min(...zs) - margin,
    z1: Math.max(...zs) + margin,
  };
}

/** Edges included; a margin shrinks the rectangle. */
export function pointInRect(point: PlanPoint, rect: PlanRect, margin = 0): boolean {
  return (
    Math.abs(point.x - rect.x) <= rect.width / 2 - margin &&
    Math.abs(point.z - rect.z) <= rect.depth / 2 - margin
  );
}

export function snapToGrid(point: Vec3, gridSize: number, on = true): Vec3 {
  if (!on) return point;
  const snap = (value: number) => Math.round(value / gridSize) * gridSize + 0;
  return { x: snap(point.x), y: point.y, z: snap(point.z) };
}

/** One of 0, 90, 180 and 270. */
export function snapRightAngle(angle: number): number {
  return (((Math.round(angle / 90) % 4) + 4) % 4) * 90;
}

/** The end of a drag, kept on one axis through its start. */
export function lockToAxis(from: Vec3, to: Vec3, axis: WallAxis = 'auto'): Vec3 {
  const isAlongX =
    axis === 'x' || (axis === 'auto' && Math.abs(to.x - from.x) >= Math.abs(to.z - from.z));
  return isAlongX ? { x: to.x, y: from.y, z: from.z } : { x: from.x, y: from.y, z: to.z };
}
