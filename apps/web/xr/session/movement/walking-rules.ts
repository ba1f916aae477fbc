import { clamp, type PlanPoint } from '#rules/office/geometry/plane.ts';
import type { Vec3 } from '#rules/office/world-document.ts';

// Moving in a headset without getting sick. Angles are radians unless named degrees; stick axes
// run from -1 to 1, with y negative when pushed forward.

export const DEAD_ZONE = 0.18;

/** Metres a second. */
export const WALK_SPEED = { min: 0.6, max: 3, usual: 1.8 };

const ACCELERATION = 4;

const BRAKING = 8;

/** The response starts from 0 at the edge of the dead zone. */
function radialDeadzone(x: number, y: number, zone = DEAD_ZONE): { x: number; y: number } {
  const deflection = Math.hypot(x, y);
  if (deflection <= zone) return { x: 0, y: 0 };
  const response = Math.min(1, (deflection - zone) / (1 - zone));
  return { x: (x / deflection) * response, y: (y / deflection) * response };
}

/** Forward is where the head looks. With the frame time as `factor`, the frame's displacement. */
export function stickMoveVelocity(
  stickX: number,
  stickY: number,
  yaw: number,
  speed: number,
  factor: number,
): Vec3 {
  const stick = radialDeadzone(stickX, stickY);
  const forward = -stick.y;
  const pace = clamp(speed, 0, WALK_SPEED.max) * factor;
  return {
    x: (Math.sin(yaw) * forward + Math.cos(yaw) * stick.x) * pace,
    y: 0,
    z: (Math.cos(yaw) * forward - Math.sin(yaw) * stick.x) * pace,
  };
}

/** Changes `velocity` in place. Stopping is quicker than starting. */
export function accelerateToward(
  velocity: PlanPoint,
  target: PlanPoint,
  frameSeconds: number,
): PlanPoint {
  const isSpeedingUp = Math.hypot(target.x, target.z) > Math.hypot(velocity.x, velocity.z);
  const allowed = (isSpeedingUp ? ACCELERATION : BRAKING) * Math.max(0, frameSeconds);
  const dx = target.x - velocity.x;
  const dz = target.z - velocity.z;
  const missing = Math.hypot(dx, dz);
  const arrives = missing <= allowed;
  velocity.x = arrives ? target.x : velocity.x + (dx / missing) * allowed;
  velocity.z = arrives ? target.z : velocity.z + (dz / missing) * allowed;
  return velocity;
}
