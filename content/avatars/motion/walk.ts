import { HEEL_Z } from '#content/avatars/body/limbs.ts';
import { curve, TURN } from '#content/avatars/kit/curves.ts';
import { ANKLE, BALL, HIP } from '#content/avatars/rig.ts';
import { radians, type Vec2 } from '#content/shared/vector.ts';
import { type Arm, type Leg, type Pose, SHIN_LENGTH, THIGH_LENGTH } from './pose.ts';

/** Brisk and long-striding: people cross the office fast, and the clip's rate is fixed. */
export const WALK_SECONDS = 0.62;

/** One stride, from the moment the heel lands, continued on both sides so that it loops. */
function stride(...points: Vec2[]): (phase: number) => number {
  const repeated = [-1, 0, 1].flatMap((round) =>
    points.map(([phase, value]): Vec2 => [phase + round, value]),
  );
  const through = curve(...repeated);
  return (phase) => through(phase - Math.floor(phase));
}

const thigh = stride(
  [0, 26],
  [0.14, 19],
  [0.3, -2],
  [0.5, -20],
  [0.6, -11],
  [0.73, 14],
  [0.88, 31],
);
const knee = stride([0, 4], [0.14, 16], [0.38, 4], [0.5, 11], [0.61, 36], [0.72, 58], [0.87, 28]);
const foot = stride([0, 19], [0.11, 0], [0.33, 0], [0.5, -24], [0.63, -56], [0.76, -30], [0.9, 9]);
const toes = stride([0, 0], [0.33, 0], [0.5, 24], [0.58, 36], [0.72, 0]);

function leg(phase: number): Leg {
  return {
    thigh: thigh(phase),
    shin: thigh(phase) - knee(phase),
    foot: foot(phase),
    toes: toes(phase),
    outward: -0.8,
  };
}

/** How far below the hip joint the heel or the ball is, whichever is lower. */
function depthOfSole({ thigh, shin, foot }: Leg): number {
  const ankle = THIGH_LENGTH * Math.cos(radians(thigh)) + SHIN_LENGTH * Math.cos(radians(shin));
  const below = (z: number) =>
    ANKLE[1] * Math.cos(radians(foot)) - (z - ANKLE[2]) * Math.sin(radians(foot));
  return ankle + Math.max(below(HEEL_Z), below(BALL[2]));
}

/** The hips ride on whichever foot is on the floor, evened out over the change of feet. */
function hipsHeight(phase: number): number {
  const moments = [-0.04, -0.02, 0, 0.02, 0.04].map((offset) => phase + offset);
  const depths = moments.map((moment) =>
    Math.max(depthOfSole(leg(moment)), depthOfSole(leg(moment + 0.5))),
  );
  return depths.reduce((sum, depth) => sum + depth) / depths.length - HIP[1];
}

function arm(phase: number): Arm {
  const swing = -Math.cos(TURN * phase);
  const trailing = -Math.cos(TURN * (phase - 0.07));
  return {
    forward: 19 * swing - 4,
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
  return {
    hipsShift: [0.007 * onLeft, hipsHeight(phase), 0],
    pelvis: [2, -6 * leftAhead, 2 * onLeft],
    spine: [1, 11 * leftAhead, -2.5 * onLeft],
    head: [-3, -5 * leftAhead, 0.5 * onLeft],
    arms: { L: arm(phase), R: arm(phase + 0.5) },
    legs: { L: leg(phase), R: leg(phase + 0.5) },
    blink: 0,
  };
}
