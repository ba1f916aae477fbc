// Moving in a headset without getting sick. Angles are radians unless named degrees; stick axes
// run from -1 to 1, with y negative when pushed forward.
import { clamp, type PlanPoint, toRadians } from '#rules/office/geometry/plane.ts';
import type { Vec3 } from '#rules/office/world-document.ts';
import type { XrComfort } from '#xr/rules/xr-preferences.ts';

const DEAD_ZONE = 0.18;
const SNAP_FIRES_AT = 0.72;
const SNAP_REARMS_BELOW = 0.35;
const TURN_EASING_S = 0.12;
const MAX_TURN_STEP_S = 0.05;
const RESTING_TURN_RATE = 0.001;
const MAX_WALK_SPEED = 3;
const ACCELERATION = 4;
const BRAKING = 8;
const THIRD_PERSON_M = { behind: 2.4, above: 0.75 };
const VIGNETTE = { fullAtSpeed: 1.8, fullAtTurnRate: 1.6, strength: 0.75 };
const ASSUMED_EYE_HEIGHT_M = 1.6;
const EYES_ABOVE_SEAT_M = 0.78;

/** The response starts from 0 at the edge of the dead zone. */
function radialDeadzone(x: number, y: number, zone = DEAD_ZONE): { x: number; y: number } {
  const deflection = Math.hypot(x, y);
  if (deflection <= zone) return { x: 0, y: 0 };
  const response = Math.min(1, (deflection - zone) / (1 - zone));
  return { x: (x / deflection) * response, y: (y / deflection) * response };
}

/** One push turns once, however long it is held. */
export class SnapTurner {
  #isArmed = true;

  /** The angle to turn in this frame. */
  update(stickX: number, snapDegrees: number): number {
    if (Math.abs(stickX) < SNAP_REARMS_BELOW) this.#isArmed = true;
    if (!this.#isArmed || Math.abs(stickX) < SNAP_FIRES_AT) return 0;
    this.#isArmed = false;
    return Math.sign(stickX) * toRadians(snapDegrees);
  }

  reset(): void {
    this.#isArmed = true;
  }
}

/** Squared, so that a light push turns finely. */
function smoothTurnRate(stickX: number, degreesPerSecond: number): number {
  if (Math.abs(stickX) < DEAD_ZONE) return 0;
  const push = clamp(stickX, -1, 1);
  return push * Math.abs(push) * toRadians(degreesPerSecond);
}

export class SmoothTurner {
  rate = 0;

  /** The angle to turn in this frame. */
  update(stickX: number, degreesPerSecond: number, frameSeconds: number): number {
    const step = clamp(frameSeconds, 0, MAX_TURN_STEP_S);
    const target = smoothTurnRate(stickX, degreesPerSecond);
    this.rate += (target - this.rate) * (1 - Math.exp(-step / TURN_EASING_S));
    if (target === 0 && Math.abs(this.rate) < RESTING_TURN_RATE) this.rate = 0;
    return this.rate * step;
  }

  reset(): void {
    this.rate = 0;
  }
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
  const pace = clamp(speed, 0, MAX_WALK_SPEED) * factor;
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

export function thirdPersonEye(position: Vec3, yaw: number, height: number): Vec3 {
  return {
    x: position.x - Math.sin(yaw) * THIRD_PERSON_M.behind,
    y: position.y + height + THIRD_PERSON_M.above,
    z: position.z - Math.cos(yaw) * THIRD_PERSON_M.behind,
  };
}

export function vignetteStrength(speed: number, turnRate: number): number {
  const motion = Math.max(speed / VIGNETTE.fullAtSpeed, turnRate / VIGNETTE.fullAtTurnRate);
  return clamp(motion, 0, 1) * VIGNETTE.strength;
}

/**
 * What to add to the player's feet so that the headset's view is at eye height. `stance` is the
 * wearer's real one; `seatHeight` is that of the office chair that the player sits on.
 */
export function eyeHeightOffset(
  stance: XrComfort['stance'],
  hasFloorLevel: boolean,
  realHeadHeight: number,
  seatHeight: number | null,
): number {
  const trackedHeight = hasFloorLevel ? realHeadHeight : 0;
  if (seatHeight !== null) return seatHeight + EYES_ABOVE_SEAT_M - trackedHeight;
  return stance === 'seated' || !hasFloorLevel ? ASSUMED_EYE_HEIGHT_M - trackedHeight : 0;
}
