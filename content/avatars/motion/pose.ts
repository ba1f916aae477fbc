import { LID_TRAVEL } from '#content/avatars/body/eyes.ts';
import { ANKLE, FINGERS, HIP, KNEE, SIDES, type Side } from '#content/avatars/rig.ts';
import { clamp, lerp, radians, scale, type Vec3 } from '#content/shared/vector.ts';

// All angles are in degrees.

type Quaternion = readonly [number, number, number, number];

export interface Arm {
  forward: number;
  outward: number;
  /** About the upper arm: positive carries the bent forearm across the body. */
  inward: number;
  elbow: number;
  /** Positive turns the palm from the thigh to the back, or down when the elbow is bent. */
  twist: number;
  /** Positive lifts the back of the hand. */
  wrist: number;
  /** Positive straightens the fingers. */
  fingers: number;
}

/** Each forward of the vertical, in the room and not relative to the joint above. */
export interface Leg {
  thigh: number;
  shin: number;
  /** Positive lifts the toes. */
  foot: number;
  toes: number;
  outward: number;
}

/** Leaning forward, turning to the left, tilting to the right. */
type Bend = Vec3;

export interface Pose {
  /** From the rest pose. */
  hipsShift: Vec3;
  pelvis: Bend;
  spine: Bend;
  head: Bend;
  arms: Record<Side, Arm>;
  legs: Record<Side, Leg>;
  /** 1 shuts the eyes. */
  blink: number;
}

export interface JointPose {
  rotations: Record<string, Quaternion>;
  shifts: Record<string, Vec3>;
}

const THIGH_LENGTH = HIP[1] - KNEE[1];
const SHIN_LENGTH = KNEE[1] - ANKLE[1];
const TOE_OUT = 5;

const about =
  (axis: 0 | 1 | 2) =>
  (degrees: number): Quaternion => {
    const sine = Math.sin(radians(degrees) / 2);
    return [
      axis === 0 ? sine : 0,
      axis === 1 ? sine : 0,
      axis === 2 ? sine : 0,
      Math.cos(radians(degrees) / 2),
    ];
  };
const [aboutX, aboutY, aboutZ] = [about(0), about(1), about(2)];

/** The last one is applied first. */
function combine(...turns: Quaternion[]): Quaternion {
  return turns.reduce(([ax, ay, az, aw], [bx, by, bz, bw]) => [
    aw * bx + ax * bw + ay * bz - az * by,
    aw * by - ax * bz + ay * bw + az * bx,
    aw * bz + ax * by - ay * bx + az * bw,
    aw * bw - ax * bx - ay * by - az * bz,
  ]);
}

const undo = ([x, y, z, w]: Quaternion): Quaternion => [-x, -y, -z, w];
const bend = ([lean, turn, tilt]: Bend) => combine(aboutY(turn), aboutX(lean), aboutZ(tilt));

/** The slant of the hanging arm, so that it is twisted about its own length. */
const ARM_SLANT = 10;

function armRotations(side: Side, arm: Arm): Record<string, Quaternion> {
  const sign = side === 'L' ? 1 : -1;
  const alongArm = (turn: Quaternion) =>
    combine(aboutZ(sign * ARM_SLANT), turn, aboutZ(-sign * ARM_SLANT));
  const twist = (degrees: number) => alongArm(aboutY(-sign * degrees));
  const fingers = FINGERS.slice(1).map(({ name }) => [
    `${name}2${side}`,
    aboutZ(sign * arm.fingers * 1.5),
  ]);
  return {
    ...Object.fromEntries(fingers),
    [`thumb1${side}`]: aboutX(-1.4 * Math.max(0, arm.fingers)),
    [`upperArm${side}`]: combine(
      aboutX(-arm.forward),
      aboutZ(sign * arm.outward),
      twist(arm.inward),
    ),
    [`forearm${side}`]: combine(alongArm(aboutX(-arm.elbow)), twist(arm.twist * 0.5)),
    [`hand${side}`]: combine(twist(arm.twist * 0.5), aboutZ(sign * arm.wrist)),
  };
}

function legRotations(side: Side, leg: Leg, pelvis: Quaternion): Record<string, Quaternion> {
  const sign = side === 'L' ? 1 : -1;
  return {
    [`upperLeg${side}`]: combine(
      undo(pelvis),
      aboutY(sign * TOE_OUT),
      aboutZ(sign * leg.outward),
      aboutX(-leg.thigh),
    ),
    [`lowerLeg${side}`]: aboutX(leg.thigh - leg.shin),
    [`foot${side}`]: aboutX(leg.shin - leg.foot),
    [`toes${side}`]: aboutX(-leg.toes),
  };
}

/** How much of the legs' spread a robe takes up within its own width, so that it falls calmly. */
const ROBE_SLACK = { knee: 0.3, hem: 0.2 };

/** The front of a robe reaches nearly as far ahead as either ankle, the back as far behind. */
function robeRotations({ L, R }: Pose['legs'], pelvis: Quaternion): Record<string, Quaternion> {
  const knee = (thigh: number) => THIGH_LENGTH * Math.sin(radians(thigh));
  const ankle = (leg: Leg) => knee(leg.thigh) + SHIN_LENGTH * Math.sin(radians(leg.shin));
  const half = (name: string, farthest: (a: number, b: number) => number) => {
    const thigh = lerp(farthest(L.thigh, R.thigh), (L.thigh + R.thigh) / 2, ROBE_SLACK.knee);
    const hemAhead =
      lerp(farthest(ankle(L), ankle(R)), (ankle(L) + ankle(R)) / 2, ROBE_SLACK.hem) - knee(thigh);
    const shin = Math.asin(clamp(hemAhead / SHIN_LENGTH, -1, 1)) / radians(1);
    return {
      [`upperRobe${name}`]: combine(undo(pelvis), aboutX(-thigh)),
      [`lowerRobe${name}`]: aboutX(thigh - shin),
    };
  };
  return { ...half('Front', Math.max), ...half('Back', Math.min) };
}

export function toJoints(pose: Pose): JointPose {
  const pelvis = bend(pose.pelvis);
  const spine = bend(scale(pose.spine, 1 / 3));
  const rotations = {
    hips: pelvis,
    spine,
    chest: spine,
    upperChest: spine,
    neck: bend(scale(pose.head, 0.4)),
    head: bend(scale(pose.head, 0.6)),
    ...robeRotations(pose.legs, pelvis),
  };
  for (const side of SIDES) {
    Object.assign(
      rotations,
      armRotations(side, pose.arms[side]),
      legRotations(side, pose.legs[side], pelvis),
    );
  }
  const lids = scale(LID_TRAVEL, pose.blink);
  return { rotations, shifts: { hips: pose.hipsShift, eyelidL: lids, eyelidR: lids } };
}

/** Thigh and shin for an ankle at the given place, however the hips have moved. */
export function reach(
  hipsShift: Vec3,
  ankleY: number,
  ankleZ: number,
): Pick<Leg, 'thigh' | 'shin'> {
  const down = HIP[1] + hipsShift[1] - ankleY;
  const ahead = ankleZ - HIP[2] - hipsShift[2];
  const span = Math.min(Math.hypot(down, ahead), THIGH_LENGTH + SHIN_LENGTH);
  const direction = Math.atan2(ahead, down);
  const corner = (own: number, other: number) =>
    Math.acos(clamp((own ** 2 + span ** 2 - other ** 2) / (2 * own * span), -1, 1));
  return {
    thigh: (direction + corner(THIGH_LENGTH, SHIN_LENGTH)) / radians(1),
    shin: (direction - corner(SHIN_LENGTH, THIGH_LENGTH)) / radians(1),
  };
}
