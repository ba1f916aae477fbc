/*
 * Builds the legs and feet that carry tables, seats and stands, in metres from the floor at y 0. A
 * builder typically models one leg or one side at positive x, then has `fourCorners`, `bothSides`,
 * `frontAndBack` or `around` repeat it, while turned feet stand singly on the axis. `castor` is
 * shared by `starBase` and `rollingStand`, and `starBase` takes the height of its arms from
 * CASTOR_HEIGHT.
 */
import { box } from '#content/furniture/kit/boxes.ts';
import type { Finish } from '#content/furniture/kit/materials.ts';
import { INK } from '#content/furniture/kit/palette.ts';
import { group, type Solid } from '#content/furniture/kit/solid.ts';
import { type Path, rod, sidePath, tube } from '#content/furniture/kit/tubes.ts';
import { cylinder, profile, turned } from '#content/furniture/kit/turned.ts';
import { frame } from './joinery.ts';

/** Four tapering legs whose feet stand at ±x, ±z and whose heads lean in by `splay`. */
export const splayedLegs = (
  finish: Finish,
  x: number,
  z: number,
  height: number,
  splay = 0.05,
  radius = 0.019,
): Solid =>
  rod(finish, [x, -0.002, z], [x - splay, height, z - splay], radius * 0.62, radius).fourCorners();

/**
 * `foot` and `head` are distances from the upright axis, so a larger `foot` spreads the legs
 * outwards. The foot has 0.62 of the head's radius: 12.4 mm for the default 20 mm.
 */
export const radialLegs = (
  finish: Finish,
  count: number,
  foot: number,
  head: number,
  height: number,
  radius = 0.02,
): Solid => rod(finish, [0, -0.002, foot], [0, height, head], radius * 0.62, radius).around(count);

/**
 * `x` and `z` mark the middle of a leg. To sit flush under a top 1.2 m wide, a leg of 0.04 needs x
 * 0.58.
 */
export const squareLegs = (
  finish: Finish,
  x: number,
  z: number,
  height: number,
  side = 0.04,
): Solid => box(finish, side, height, side).at(x, 0, z).fourCorners();

/** A bent tube on either side, standing on its two ends. */
export function hoopLegs(
  finish: Finish,
  x: number,
  z: number,
  height: number,
  radius = 0.016,
): Solid {
  // The path is the tube's centre line, so it stays one radius lower for the tube's upper side to
  // reach `height`.
  const head = height - radius;
  return tube(
    finish,
    sidePath(x, [-z, 0.06 - z, z - 0.06, z], [-0.002, head, head, -0.002]),
    radius,
    { bend: 0.07 },
  ).bothSides();
}

/** A bent tube on either side that runs along the floor. */
export function sledLegs(
  finish: Finish,
  x: number,
  z: number,
  height: number,
  radius = 0.009,
  lean = 0.04,
): Solid {
  // The floor run lies one radius up, so the tube touches y 0 from above. Both upper ends lean
  // inwards by `lean` in x and in z.
  const runner: Path = [
    [x - lean, height, lean - z],
    [x, radius, -z],
    [x, radius, z],
    [x - lean, height, z - lean],
  ];
  return tube(finish, runner, radius, { bend: 0.04 }).bothSides();
}

/** A closed rectangle of flat bar on either side. */
export const frameLegs = (finish: Finish, x: number, depth: number, height: number): Solid =>
  frame(finish, depth, height, 0.028, 0.06)
    .yaw(90)
    .at(x + 0.03, 0)
    .bothSides();

export function hairpinLegs(finish: Finish, x: number, z: number, height: number): Solid {
  // Down one wire, across the corner by 12 mm each way, and up the other; the two heads mirror
  // each other across the corner's diagonal.
  const pin: Path = [
    [x - 0.14, height, z - 0.03],
    [x - 0.012, 0.001, z],
    [x, 0.001, z - 0.012],
    [x - 0.03, height, z - 0.14],
  ];
  return tube(finish, pin, 0.006, { sides: 6 }).fourCorners();
}

/**
 * Each side is an A. The legs end 20 mm below `height`, inside the 45 mm beam that covers their
 * heads. The crossbar ends at 0.75 of `z` because the legs have leaned in to about there at 0.35
 * of the height; another lean needs another length.
 */
export const trestleLegs = (finish: Finish, x: number, z: number, height: number): Solid =>
  group(
    rod(finish, [x, -0.004, z], [x, height - 0.02, z * 0.3], 0.018, 0.026).frontAndBack(),
    box(finish, 0.045, 0.045, z * 1.7).at(x, height - 0.045),
    rod(finish, [x, height * 0.35, -z * 0.75], [x, height * 0.35, z * 0.75], 0.013),
  ).bothSides();

/** A slender column on a flat round foot. */
export const discFoot = (finish: Finish, radius: number, height: number, stem = 0.02): Solid =>
  turned(
    finish,
    profile(
      [0, radius, radius, radius * 0.4, stem * 1.3, stem, stem],
      [0, 0, 0.018, 0.026, 0.034, 0.065, height],
    ),
    24,
  );

/**
 * The profile is drawn in units and scaled afterwards, so even the rim grows with `height`: at
 * 0.72 m it is 10 mm thick.
 */
export const trumpetFoot = (finish: Finish, radius: number, height: number): Solid =>
  turned(
    finish,
    profile(
      [0, 1, 1, 0.6, 0.3, 0.16, 0.12, 0.17, 0.5],
      [0, 0, 0.014, 0.04, 0.11, 0.28, 0.55, 0.85, 1],
    ).map(([r, y]) => [r * radius, y * height]),
    24,
  );

export const CASTOR_HEIGHT = 0.07;

/**
 * The wheel is centred on its axle before the roll and lifted by its radius after it; in another
 * order it would not rest on the floor.
 */
export const castor = (): Solid =>
  group(
    cylinder(INK, 0.028, 0.04, 10).up(-0.02).roll(90).up(0.028),
    rod(INK, [0, 0.04, 0], [0, CASTOR_HEIGHT + 0.005, 0], 0.0055).fine(),
  );

/** The swivel base of an office chair: five arms on castors, or four on glides. */
export function starBase(finish: Finish, height: number, feet: 'castors' | 'glides'): Solid {
  // Height of the arms' outer ends. On castors it equals the top of the castor's stem; on glides
  // it is just under the end radius of 12 mm, so the arm itself meets the floor.
  const rise = feet === 'castors' ? CASTOR_HEIGHT + 0.005 : 0.011;
  const arm = tube(
    finish,
    sidePath(0, [0.02, 0.17, 0.305], [rise + 0.055, rise + 0.032, rise]),
    0.022,
    { endRadius: 0.012 },
  );
  // The castor joins its arm before the copying, so each arm gets one. The column's profile climbs
  // to 0.225 before `height`, which must therefore be greater.
  return group(
    feet === 'castors' ? group(arm, castor().at(0, 0, 0.295)).around(5) : arm.around(4).yaw(45),
    turned(
      finish,
      profile([0, 0.034, 0.03, 0.019, 0.019], [rise + 0.02, rise + 0.02, 0.22, 0.225, height]),
      12,
    ),
  );
}

/** Two uprights on long feet with castors, for boards and screens. */
export const rollingStand = (finish: Finish, x: number, height: number): Solid =>
  group(
    rod(finish, [x, 0.085, 0], [x, height, 0], 0.017),
    rod(finish, [x, 0.085, -0.28], [x, 0.085, 0.28], 0.017),
    castor().at(x, 0, 0.25).frontAndBack(),
  ).bothSides();
