import {
  type PlanPoint,
  planarDistance,
  snapRightAngle,
  toDegrees,
} from '#rules/office/geometry/plane.ts';
import type { Vec3 } from '#rules/office/world-document.ts';

export interface PointerRay {
  origin: Vec3;
  direction: Vec3;
}

/** A flatter ray would shift the point by metres with every tremble of the hand. */
const FLATTEST_DIRECTION = -0.02;
const REACH_M = 12;

/** Where the ray meets the level of a floor, if that is within reach. */
export function rayFloorHit({ origin, direction }: PointerRay, floorY: number): Vec3 | undefined {
  if (direction.y > FLATTEST_DIRECTION) return undefined;
  const length = (floorY - origin.y) / direction.y;
  const x = origin.x + direction.x * length;
  const z = origin.z + direction.z * length;
  const isInReach = length >= 0 && planarDistance(origin, { x, z }) <= REACH_M;
  return isInReach ? { x, y: floorY, z } : undefined;
}

/** With a step of 0 everything stays where it is. */
export function snapToStep({ x, y, z }: Vec3, step: number): Vec3 {
  const snap = (value: number) => (step > 0 ? Math.round(value / step) * step : value);
  return { x: snap(x), y, z: snap(z) };
}

/** The quarter turn, in degrees, with which a piece at `place` faces somebody. */
export function facing(place: PlanPoint, person: PlanPoint): number {
  return snapRightAngle(toDegrees(Math.atan2(person.x - place.x, person.z - place.z)));
}
