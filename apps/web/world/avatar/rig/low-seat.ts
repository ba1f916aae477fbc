import { Quaternion, Vector3 } from '@babylonjs/core/Maths/math.vector.js';
import type { TransformNode } from '@babylonjs/core/Meshes/transformNode.js';
import { CLIP_SEAT_HEIGHT } from '#world/avatar/character-visual.ts';

// The sitting clips put the feet on the floor for one height of seat. On a lower one the knees
// come up, or the feet would sink into the floor.

const THIGH_LENGTH = 0.31;
const MOST_DEGREES = 30;
const RADIANS_PER_DEGREE = Math.PI / 180;

/** Shins keep their slant, and the hands go up with the thighs they rest on. */
const SHARES: ReadonlyArray<[joints: RegExp, share: number]> = [
  [/^upper(Leg|Robe)/, 1],
  [/^lower(Leg|Robe)/, -1],
  [/^forearm/, 0.8],
];

/** For a seat's height in the model's own units. Whole degrees, so that people share poses. */
export function kneeLiftDegrees(seatHeight: number, sittingBlend: number): number {
  const missing = Math.max(0, CLIP_SEAT_HEIGHT - seatHeight);
  const degrees = Math.min(MOST_DEGREES, missing / THIGH_LENGTH / RADIANS_PER_DEGREE);
  return Math.round(degrees * sittingBlend);
}

export function liftKnees(joints: readonly TransformNode[], degrees: number): void {
  for (const joint of joints) {
    const [, share] = SHARES.find(([names]) => names.test(joint.name)) ?? [];
    if (!share || !joint.rotationQuaternion) continue;
    const turn = Quaternion.RotationAxis(Vector3.Left(), share * degrees * RADIANS_PER_DEGREE);
    joint.rotationQuaternion = turn.multiply(joint.rotationQuaternion);
  }
}
