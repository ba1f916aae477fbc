/*
 * Turns a phase of the stride into a whole-body pose, with the left foot landing at 0 and the
 * right half a stride later. The ankle's path comes first, from floor contact in stance and from
 * curves in swing, and `reach` then finds the thigh and shin that meet it below the shifted hips.
 * The jog borrows `leg` with its own phase and hips, so changes to the steps here alter both
 * gaits.
 */
import { HEEL_Z } from '#content/avatars/body/limbs.ts';
import { curve, TURN } from '#content/avatars/kit/curves.ts';
import { ANKLE, BALL } from '#content/avatars/rig.ts';
import { radians, type Vec3 } from '#content/shared/vector.ts';
import { type Arm, type Leg, type Pose, reach } from './pose.ts';

/** The share of a stride, from the moment the heel lands, for which the foot is on the floor. */
export const STANCE = 0.46;
const LANDS_AHEAD = 0.268;
export const STANCE_LENGTH = 0.66;

/**
 * Degrees, positive with the toes up. The first and last keys must agree, or the foot jerks where
 * the stride repeats.
 */
const pitch = curve(
  [0, 20],
  [0.09, 0],
  [0.22, 0],
  [STANCE, -50],
  [0.57, -62],
  [0.74, -16],
  [0.9, 14],
  [1, 20],
);
/**
 * Starts at 50 to cancel the foot's -50 at the end of stance, so the toes do not jump as they
 * leave the floor.
 */
const toesInSwing = curve([STANCE, 50], [0.58, 16], [0.72, 0]);

/** The foot rolls over its heel and then over its ball. */
function ankleInStance(phase: number): { y: number; z: number } {
  const angle = radians(pitch(phase));
  // At an angle of 0 both pivots give the same ankle, so changing from heel to ball causes no
  // jump.
  const [, pivotY, pivotZ] = angle > 0 ? ([0, 0, HEEL_Z] as const) : BALL;
  const [up, ahead] = [ANKLE[1] - pivotY, ANKLE[2] - pivotZ];
  const travelled = LANDS_AHEAD - (STANCE_LENGTH * phase) / STANCE;
  return {
    y: pivotY + up * Math.cos(angle) + ahead * Math.sin(angle),
    z: travelled + pivotZ + ahead * Math.cos(angle) - up * Math.sin(angle),
  };
}

/**
 * The swing curves begin and end on these computed places, so retuning the stance keeps the path
 * closed.
 */
const [landing, leaving] = [ankleInStance(0), ankleInStance(STANCE)];
const swingY = curve(
  [STANCE, leaving.y],
  [0.57, 0.175],
  [0.74, 0.122],
  [0.88, 0.09],
  [1, landing.y],
);
const swingZ = curve(
  [STANCE, leaving.z],
  [0.51, -0.35],
  [0.72, -0.05],
  [0.93, 0.25],
  [1, landing.z],
);

/** Each foot is on the floor for almost half the time, and moves evenly while it is. */
export function leg(phase: number, hipsShift: Vec3): Leg {
  // Expects a phase from 0 to 1, which is why callers wrap it with `% 1`.
  const isDown = phase <= STANCE;
  const { y, z } = isDown ? ankleInStance(phase) : { y: swingY(phase), z: swingZ(phase) };
  return {
    ...reach(hipsShift, y, z),
    foot: pitch(phase),
    toes: isDown ? Math.max(0, -pitch(phase)) : toesInSwing(phase),
    outward: -0.8,
  };
}

function arm(phase: number): Arm {
  const swing = -Math.cos(TURN * phase);
  const trailing = -Math.cos(TURN * (phase - 0.07));
  return {
    forward: 22 * swing - 4,
    outward: -1,
    inward: 8,
    elbow: 24 + 14 * trailing,
    twist: 5,
    wrist: 0,
    fingers: -20,
  };
}

export function walk(phase: number): Pose {
  const leftAhead = Math.cos(TURN * phase);
  const onLeft = Math.sin(TURN * phase);
  // Two dips a stride, from 0.004 to 0.042, deepest shortly before each foot lands.
  const dip = 0.023 + 0.019 * Math.cos(2 * TURN * (phase + 0.025));
  const hipsShift: Vec3 = [0.007 * onLeft, -dip, 0];
  return {
    hipsShift,
    pelvis: [3, -6 * leftAhead, 2 * onLeft],
    spine: [1, 11 * leftAhead, -2.5 * onLeft],
    head: [-3, -5 * leftAhead, 0.5 * onLeft],
    arms: { L: arm(phase), R: arm(phase + 0.5) },
    legs: { L: leg(phase % 1, hipsShift), R: leg((phase + 0.5) % 1, hipsShift) },
    blink: 0,
  };
}
