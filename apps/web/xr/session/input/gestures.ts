// What bare hands do, read from their joints.
import { Vector3 } from '@babylonjs/core/Maths/math.vector.js';
import type { Vec3 } from '#rules/office/world-document.ts';
import type { Hand } from './hand-state.ts';

/** Thumb to index finger. The gap keeps a pinch from flickering. */
const PINCH_M = { starts: 0.018, holds: 0.035 };
const FACING_COSINE = 0.5;
/** Lets fast moves of a hand through and steadies slow ones. */
const STEADYING = { slowestHz: 1.2, hzPerRadian: 6 };

export function pinchState(isPinching: boolean, fingerGapM: number): boolean {
  return fingerGapM < (isPinching ? PINCH_M.holds : PINCH_M.starts);
}

export interface PalmJoints {
  wrist: Vec3;
  index: Vec3;
  pinky: Vec3;
}

export function palmFacing(hand: Hand, joints: PalmJoints, target: Vec3): boolean {
  const [wrist, index, pinky] = [joints.wrist, joints.index, joints.pinky].map(toVector);
  if (!wrist || !index || !pinky) return false;
  const across = [index.subtract(wrist), pinky.subtract(wrist)] as const;
  const normal = hand === 'right' ? across[0].cross(across[1]) : across[1].cross(across[0]);
  const centre = wrist
    .add(index)
    .addInPlace(pinky)
    .scaleInPlace(1 / 3);
  const towards = toVector(target).subtractInPlace(centre);
  const lengths = normal.length() * towards.length();
  return lengths > 0 && normal.dot(towards) / lengths > FACING_COSINE;
}

/** The share of the way to its new place that a hand's ray goes in this frame. */
export function smoothingFactor(radiansPerSecond: number, seconds: number): number {
  const cutoffHz = STEADYING.slowestHz + STEADYING.hzPerRadian * radiansPerSecond;
  const timeConstantS = 1 / (2 * Math.PI * cutoffHz);
  return 1 / (1 + timeConstantS / Math.max(seconds, 0.0001));
}

function toVector({ x, y, z }: Vec3): Vector3 {
  return new Vector3(x, y, z);
}
