import { arch, bump, TURN } from '#content/avatars/kit/curves.ts';
import { ANKLE, HIP, type Side } from '#content/avatars/rig.ts';
import { add, lerp, mix, smoothstep, type Vec3 } from '#content/shared/vector.ts';
import { CLIP_SEAT_HEIGHT, type Seat } from '#world/avatar/character-visual.ts';
import type { ClipName } from '#world/avatar/clip-player.ts';
import { JOG_SECONDS, jog } from './jog.ts';
import { type Arm, type Leg, type Pose, reach } from './pose.ts';

export interface Clip {
  name: ClipName;
  seconds: number;
  keys: number;
  /** `phase` runs from 0 to 1. */
  pose(phase: number): Pose;
}

const LOOP_SECONDS = 6;
/** From the seat's surface up to the hip joint. */
const SITTING_HEIGHT = 0.066;
/** How far the hips settle behind the seat's sitting place, towards the backrest. */
const SITTING_DEPTH = 0.028;
/** From the sitting place to the ankles, which are clear of the seat's front edge. */
const FEET_AHEAD = { L: 0.32, R: 0.3 };

const HANGING: Arm = {
  forward: -1,
  outward: -2,
  inward: 10,
  elbow: 12,
  twist: 8,
  wrist: 0,
  fingers: -6,
};
const ON_THIGH: Arm = {
  forward: 9,
  outward: -4,
  inward: 20,
  elbow: 63,
  twist: 76,
  wrist: 4,
  fingers: 13,
};
const WAVING: Arm = {
  forward: 24,
  outward: 24,
  inward: -40,
  elbow: 122,
  twist: 55,
  wrist: 6,
  fingers: 18,
};

function mixArms(from: Arm, to: Arm, share: number): Arm {
  const mixed = { ...from };
  for (const angle of Object.keys(from) as Array<keyof Arm>)
    mixed[angle] = lerp(from[angle], to[angle], share);
  return mixed;
}

/** A leg whose ankle stays at the given place, however the hips move. */
function planted(hipsShift: Vec3, ankleY: number, ankleZ: number, more: Partial<Leg> = {}): Leg {
  return { ...reach(hipsShift, ankleY, ankleZ), foot: 0, toes: 0, outward: 0, ...more };
}

/** Twice in a loop and unevenly, because a steady beat looks mechanical. */
const blinks = (phase: number) =>
  Math.min(1, 1.25 * (bump(phase, 0.25, 0.011) + bump(phase, 0.85, 0.011)));

/** Looks to one side, rests there, and later to the other. */
const glances = (phase: number) =>
  7 * (smoothstep(0.2, 0.3, phase) - smoothstep(0.45, 0.56, phase)) -
  5 * (smoothstep(0.6, 0.7, phase) - smoothstep(0.82, 0.94, phase));

function idle(phase: number): Pose {
  const sway = Math.sin(TURN * phase);
  const breath = Math.sin(2 * TURN * phase);
  const hipsShift: Vec3 = [0.006 * sway, -0.0012, 0];
  const arm = {
    ...HANGING,
    outward: HANGING.outward + 0.5 * breath,
    elbow: HANGING.elbow + breath,
  };
  return {
    hipsShift,
    pelvis: [0, sway, 0.6 * sway],
    spine: [-1 - 0.7 * breath, -sway, -1.2 * sway],
    head: [0.5 + 0.5 * breath, glances(phase), 1.2 * sway],
    arms: { L: arm, R: { ...arm, elbow: arm.elbow + 4 } },
    legs: {
      L: planted(hipsShift, ANKLE[1], ANKLE[2], { outward: 0.6 - 0.55 * sway }),
      R: planted(hipsShift, ANKLE[1], ANKLE[2], { outward: 0.6 + 0.55 * sway }),
    },
    blink: blinks(phase),
  };
}

/**
 * From standing (0), `standsAhead` of the place to sit, to seated (1). The assembler lifts the
 * root and moves it forward meanwhile, so the floor sinks and slides back.
 */
function sitting({ seatSurface, seatBack }: Seat, progress: number, standsAhead = 0): Pose {
  const standing = idle(0);
  const down = smoothstep(0, 1, progress);
  const lean = arch(progress) ** 1.3;
  const floor = (seatSurface - CLIP_SEAT_HEIGHT) * down;
  const hipsShift = mix(
    add(standing.hipsShift, [0, 0, standsAhead]),
    [0, seatSurface + SITTING_HEIGHT - HIP[1], -seatBack - SITTING_DEPTH],
    down,
  );
  const leg = (side: Side): Leg => {
    const step = side === 'L' ? smoothstep(0, 0.45, progress) : smoothstep(0.2, 0.65, progress);
    const [from, to] = [ANKLE[2] + standsAhead, FEET_AHEAD[side]];
    const stepHeight = 0.08 * Math.abs(to - from) * arch(step);
    // The heels come up, since an office chair is a little high for these legs.
    const ankleY = ANKLE[1] + floor + stepHeight + 0.03 * down;
    const ankleZ = lerp(from, to, step) - seatBack * down;
    return planted(hipsShift, ankleY, ankleZ, { foot: -21 * down, toes: 21 * down, outward: 0.6 });
  };
  const arm = (side: Side) => {
    const resting = mixArms(standing.arms[side], ON_THIGH, down);
    return { ...resting, forward: resting.forward + 20 * lean, elbow: resting.elbow + 24 * lean };
  };
  return {
    hipsShift,
    pelvis: [-11 * down + 18 * lean, 0, 0],
    spine: [lerp(standing.spine[0], 8, down) + 12 * lean, 0, 0],
    head: [lerp(standing.head[0], 2, down) - 18 * lean, 0, 0],
    arms: { L: arm('L'), R: arm('R') },
    legs: { L: leg('L'), R: leg('R') },
    blink: 0,
  };
}

function seated(seat: Seat, phase: number): Pose {
  const still = sitting(seat, 1);
  const breath = Math.sin(2 * TURN * phase);
  return {
    ...still,
    spine: [still.spine[0] - 0.7 * breath, 0, 0],
    head: [still.head[0] + 0.6 * breath, glances(phase), Math.sin(TURN * phase)],
    blink: blinks(phase),
  };
}

function wave(phase: number): Pose {
  const standing = idle(0);
  const raised = smoothstep(0, 0.22, phase) * smoothstep(1, 0.78, phase);
  const waving = { ...WAVING, inward: WAVING.inward + 17 * Math.sin(4 * TURN * phase) };
  return {
    ...standing,
    spine: [standing.spine[0], -3 * raised, -2 * raised],
    head: [standing.head[0], 3 * raised, 4 * raised],
    arms: { ...standing.arms, R: mixArms(standing.arms.R, waving, raised) },
  };
}

export function clipsFor(seat: Seat, gait = { seconds: JOG_SECONDS, pose: jog }): Clip[] {
  // Whoever sits down is put onto the seat's own place, and must not be seen standing in it.
  const sitDown = (phase: number) => sitting(seat, phase, FEET_AHEAD.R);
  return [
    { name: 'VLK_Idle', seconds: LOOP_SECONDS, keys: 24, pose: idle },
    { name: 'VLK_Walk', keys: 36, ...gait },
    { name: 'VLK_SitDown', seconds: 1, keys: 18, pose: sitDown },
    { name: 'VLK_Seated', seconds: LOOP_SECONDS, keys: 24, pose: (phase) => seated(seat, phase) },
    { name: 'VLK_StandUp', seconds: 0.9, keys: 18, pose: (phase) => sitting(seat, 1 - phase) },
    { name: 'VLK_Wave', seconds: 2, keys: 40, pose: wave },
  ];
}
