import { arch, TURN } from '#content/avatars/kit/curves.ts';
import { lerp, type Vec3 } from '#content/shared/vector.ts';
import { MIDDLE_SCALE } from '#world/avatar/character-visual.ts';
import { CLIP_SPEED } from '#world/avatar/walking-pace.ts';
import type { Arm, Leg, Pose } from './pose.ts';
import { leg, STANCE, STANCE_LENGTH, walk } from './walk.ts';

// People cross the office faster than anybody can walk, so their walking clip is a light jog: the
// walk's steps, with each foot on the floor only for as long as the floor takes to pass under it.
export const JOG_SECONDS = 0.6;
export const JOG_STANCE = (STANCE_LENGTH * MIDDLE_SCALE) / (CLIP_SPEED * JOG_SECONDS);

function phaseInWalk(phase: number): number {
  if (phase <= JOG_STANCE) return (STANCE * phase) / JOG_STANCE;
  return lerp(STANCE, 1, (phase - JOG_STANCE) / (1 - JOG_STANCE));
}

/** In its swing the foot comes higher than a walker's. */
function joggingLeg(phase: number, dip: number): Leg {
  const lift = 0.03 * arch(Math.max(0, phase - JOG_STANCE) / (1 - JOG_STANCE));
  return leg(phaseInWalk(phase), [0, -dip - lift, 0]);
}

function bent(arm: Arm): Arm {
  return { ...arm, forward: arm.forward - 8, outward: 2, elbow: arm.elbow + 48, fingers: -40 };
}

export function jog(phase: number): Pose {
  const { hipsShift: sway, pelvis, spine, head, arms } = walk(phase);
  // Lowest over the standing foot, highest in flight.
  const dip = 0.037 + 0.004 * Math.cos(2 * TURN * (phase - JOG_STANCE / 2));
  const hipsShift: Vec3 = [sway[0], -dip, 0];
  return {
    hipsShift,
    pelvis: [6, pelvis[1], pelvis[2]],
    spine,
    head: [-5, head[1], head[2]],
    arms: { L: bent(arms.L), R: bent(arms.R) },
    legs: { L: joggingLeg(phase % 1, dip), R: joggingLeg((phase + 0.5) % 1, dip) },
    blink: 0,
  };
}
