/*
 * Computes a figure's pose from the action and the time alone, keeping no state between calls.
 * Both sides get their base rotations first, then some actions replace those of the right arm, so
 * that order must stay.
 */
import {
  type AvatarAction,
  isMovingAction,
  isSittingAction,
} from '#world/avatar/character-visual.ts';
import { SIDES, type Triple } from './measures.ts';
import type { BoneName } from './skeleton.ts';

export interface Pose {
  /** In radians. A bone that is not named hangs straight. */
  rotations: Partial<Record<BoneName, Triple>>;
  /** Of the whole figure, in metres. */
  lift: number;
}

const STRIDE_RAD = 0.57;
const SEATED_DROP_M = 0.43;

/** The pose `seconds` into the figure's life. At 0 nothing swings or sways. */
export function poseAt(action: AvatarAction, seconds: number): Pose {
  const isSitting = isSittingAction(action);
  const pace = action === 'run' ? 12 : 8;
  // A walking cycle lasts 2π / 8, about 0.79 s, and a running one about 0.52 s.
  const swing = isMovingAction(action) ? STRIDE_RAD * Math.sin(seconds * pace) : 0;
  const rotations: Pose['rotations'] = { head: [0, 0.045 * Math.sin(0.6 * seconds), 0] };
  for (const { letter, sign } of SIDES) {
    const step = swing * sign;
    rotations[`upperLeg${letter}`] = [isSitting ? -1.5 : step, 0, 0];
    // The knee bends only while its own step is negative, so one leg at a time, by at most 0.45 ×
    // 0.57 ≈ 0.26 rad.
    rotations[`lowerLeg${letter}`] = [isSitting ? 1.5 : 0.45 * Math.max(0, -step), 0, 0];
    // The opposite sign makes each arm swing against the leg on its side.
    rotations[`upperArm${letter}`] = [isSitting ? -0.48 : -0.8 * step, 0, 0.04 * sign];
    rotations[`forearm${letter}`] = [isSitting ? -0.4 : -0.08, 0, 0];
  }
  if (action === 'coffee' || action === 'phone') {
    rotations.upperArmR = [-0.7, 0, -0.12];
    rotations.forearmR = [-1.5, 0, 0];
  } else if (action === 'talk') {
    rotations.upperArmR = [-0.38, 0, -0.3];
    rotations.forearmR = [-0.55 + 0.15 * Math.sin(3 * seconds), 0, 0];
  }
  return { rotations, lift: isSitting ? -SEATED_DROP_M : 0.018 * Math.abs(swing) };
}
