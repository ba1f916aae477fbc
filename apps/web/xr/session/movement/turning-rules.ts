import { clamp, toRadians } from '#rules/office/geometry/plane.ts';
import type { XrComfort } from '#xr/rules/xr-preferences.ts';
import { DEAD_ZONE } from './walking-rules.ts';

/** Degrees that a snap turn can have. The first is the default. */
export const SNAP_ANGLES = [30, 45] as const;

const SNAP_FIRES_AT = 0.72;

const SNAP_REARMS_BELOW = 0.35;

const TURN_EASING_S = 0.12;

const MAX_TURN_STEP_S = 0.05;

const RESTING_TURN_RATE = 0.001;

/** One push turns once, however long it is held. */
export class SnapTurner {
  #isArmed = true;

  /** The angle to turn in this frame. */
  update(stickX: number, snapAngle: XrComfort['snapAngle']): number {
    if (Math.abs(stickX) < SNAP_REARMS_BELOW) this.#isArmed = true;
    if (!this.#isArmed || Math.abs(stickX) < SNAP_FIRES_AT) return 0;
    this.#isArmed = false;
    return Math.sign(stickX) * toRadians(snapAngle);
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
