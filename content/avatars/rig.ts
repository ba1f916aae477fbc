import { add, scale, type Vec3 } from '#content/shared/vector.ts';

// Metres in the model: +Y up, +Z forward, +X the person's left. The rest pose stands with hanging
// arms, as people are seen most of the time, and no joint is rotated in it.

export type Side = 'L' | 'R';
export const SIDES: readonly Side[] = ['L', 'R'];

export const EYE: Vec3 = [0.0325, 1.25, 0.075];
const SHOULDER: Vec3 = [0.122, 1.036, -0.012];
export const ELBOW: Vec3 = [0.164, 0.835, -0.018];
export const WRIST: Vec3 = [0.194, 0.658, 0];
const PELVIS: Vec3 = [0, 0.725, -0.004];
export const HIP: Vec3 = [0.062, 0.695, -0.004];
export const KNEE: Vec3 = [0.064, 0.385, -0.004];
export const ANKLE: Vec3 = [0.066, 0.066, -0.004];
export const BALL: Vec3 = [0.066, 0.016, 0.088];

export interface Finger {
  name: string;
  radius: number;
  /** The knuckles and the tip. */
  points: readonly Vec3[];
  /** How many of the knuckles can bend. */
  joints: number;
}

/** A relaxed finger curls towards the palm, which faces the thigh. */
function finger(name: string, z: number, length: number, curl: number, joints: number): Finger {
  const knuckle = add(WRIST, [0.004, -0.066, z]);
  const bends: Vec3[] = [
    [0, 0, 0],
    [-0.08 * curl, -0.43, z * 1.5],
    [-0.24 * curl, -0.72, z * 2],
    [-0.44 * curl, -0.95, z * 2],
  ];
  return {
    name,
    joints,
    radius: 0.0074,
    points: bends.map((bend) => add(knuckle, scale(bend, length))),
  };
}

const THUMB_POINTS: Vec3[] = [
  [-0.003, -0.014, 0.008],
  [-0.011, -0.046, 0.03],
  [-0.017, -0.08, 0.037],
];

export const FINGERS: readonly Finger[] = [
  {
    name: 'thumb',
    joints: 2,
    radius: 0.0096,
    points: THUMB_POINTS.map((point) => add(WRIST, point)),
  },
  finger('index', 0.0205, 0.061, 0.7, 3),
  finger('middle', 0.007, 0.066, 0.9, 3),
  finger('ring', -0.0065, 0.062, 1.05, 2),
  finger('little', -0.0195, 0.05, 1.2, 2),
];

export interface Joint {
  name: string;
  parent: string | null;
  position: Vec3;
}

function chain(parent: string | null, links: ReadonlyArray<readonly [string, Vec3]>): Joint[] {
  return links.map(([name, position], at) => ({
    name,
    position,
    parent: links[at - 1]?.[0] ?? parent,
  }));
}

const LEFT_JOINTS: Joint[] = [
  ...chain('head', [['eyelidL', EYE]]),
  ...chain('upperChest', [
    ['shoulderL', [0.028, 1.05, -0.008]],
    ['upperArmL', SHOULDER],
    ['forearmL', ELBOW],
    ['handL', WRIST],
  ]),
  ...FINGERS.flatMap(({ name, points, joints }) =>
    chain(
      'handL',
      points.slice(0, joints).map((point, at) => [`${name}${at + 1}L`, point]),
    ),
  ),
  ...chain('hips', [
    ['upperLegL', HIP],
    ['lowerLegL', KNEE],
    ['footL', ANKLE],
    ['toesL', BALL],
  ]),
];

export function oppositeJoint(name: string): string {
  return name.replace(/[LR]$/, (side) => (side === 'L' ? 'R' : 'L'));
}

export const mirrorPoint = ([x, y, z]: Vec3): Vec3 => [-x, y, z];

/** Parents before their children; the same list in every file. */
export const JOINTS: readonly Joint[] = [
  ...chain(null, [
    ['root', [0, 0, 0]],
    ['hips', PELVIS],
    ['spine', [0, 0.8, -0.004]],
    ['chest', [0, 0.885, -0.008]],
    ['upperChest', [0, 0.975, -0.012]],
    ['neck', [0, 1.1, -0.014]],
    ['head', [0, 1.175, -0.008]],
  ]),
  // A robe spans both legs: its front follows whichever is ahead, its back whichever is behind.
  ...['Front', 'Back'].flatMap((half) =>
    chain('hips', [
      [`upperRobe${half}`, [0, HIP[1], HIP[2]]],
      [`lowerRobe${half}`, [0, KNEE[1], KNEE[2]]],
    ]),
  ),
  ...LEFT_JOINTS,
  ...LEFT_JOINTS.map(({ name, parent, position }) => ({
    name: oppositeJoint(name),
    parent: parent && oppositeJoint(parent),
    position: mirrorPoint(position),
  })),
];
