import type { Vector3 } from '@babylonjs/core/Maths/math.vector.js';

interface ArcOptions {
  /** Metres a second. */
  speed?: number;
  segments?: number;
  /** Seconds of flight. */
  maxTime?: number;
  floorY?: number;
}

const HALF_GRAVITY = 9.81 / 2;
const ENDS_BELOW_FLOOR_M = 0.5;

/** The flight of something thrown from the hand. */
export function teleportArc(
  origin: Vector3,
  direction: Vector3,
  { speed = 7.5, segments = 24, maxTime = 1.6, floorY = -Infinity }: ArcOptions = {},
): Vector3[] {
  // Without a direction it simply falls.
  const velocity = direction.scale(speed / (direction.length() || 1));
  const points: Vector3[] = [];
  for (let segment = 0; segment <= segments; segment++) {
    const time = (segment / segments) * maxTime;
    const point = origin.add(velocity.scale(time));
    point.y -= HALF_GRAVITY * time * time;
    points.push(point);
    if (point.y < floorY - ENDS_BELOW_FLOOR_M) break;
  }
  return points;
}
