/*
 * Provides the interchangeable undersides of a desk, looked up by name. The entries share one
 * signature and end at the same height, so a top can be laid on whichever is chosen. They receive
 * half sizes measured from the middle, while boxes take full sizes, hence the doubling of x and z.
 */
import { box } from '#content/furniture/kit/boxes.ts';
import type { Finish } from '#content/furniture/kit/materials.ts';
import { INK } from '#content/furniture/kit/palette.ts';
import { group, type Parts, type Solid } from '#content/furniture/kit/solid.ts';
import { profile, ribbed } from '#content/furniture/kit/turned.ts';
import { drawerUnit, TABLE_HEIGHT, TOP_THICKNESS } from './joinery.ts';
import { frameLegs, hairpinLegs, hoopLegs, splayedLegs, trestleLegs } from './legs.ts';

/**
 * The height of the top's underside; raising the table or thickening its top carries through to
 * all the bases.
 */
export const UNDER_TOP = TABLE_HEIGHT - TOP_THICKNESS;

/** Each gets the half width and half depth within which it stands. */
export const DESK_BASES = {
  hoop: (finish, x, z) => [hoopLegs(finish, x, z, UNDER_TOP), beam(finish, x)],
  splayed: (finish, x, z) => [
    splayedLegs(finish, x, z, UNDER_TOP, 0.05, 0.026),
    box(finish, 2 * x - 0.1, 0.05, 2 * z - 0.1).up(UNDER_TOP - 0.05),
  ],
  // Unlike the other leg builders here, this one is given the full depth.
  frame: (finish, x, z) => [frameLegs(finish, x, 2 * z, UNDER_TOP), beam(finish, x)],
  trestle: (finish, x, z) => trestleLegs(finish, x - 0.08, z, UNDER_TOP),
  hairpin: (finish, x, z) => hairpinLegs(finish, x, z, UNDER_TOP),
  // The inner column runs the full height inside a wider sleeve that stops at 0.42, so it looks
  // telescopic. The small control box hangs flush under the top and in front of the base.
  lift: (finish, x, z) => [
    group(
      box(finish, 0.07, 0.03, 2 * z, 0.01),
      box(finish, 0.06, 0.42, 0.09, 0.008),
      box(finish, 0.048, UNDER_TOP, 0.076),
    )
      .at(x - 0.08, 0)
      .bothSides(),
    box(finish, 2 * x - 0.1, 0.04, 0.16).up(UNDER_TOP - 0.04),
    box(INK, 0.1, 0.018, 0.05).at(x - 0.2, UNDER_TOP - 0.018, -z - 0.04),
  ],
  cheeks: (finish, x, z) => [
    box(finish, 0.036, UNDER_TOP, 2 * z)
      .at(x, 0)
      .bothSides(),
    box(finish, 2 * x, 0.4, 0.02).at(0, UNDER_TOP - 0.4, z - 0.08),
  ],
  // A chest reaches inwards to x − 0.4 and the back panel outwards to x − 0.35, so the panel's
  // ends are hidden. The half width must exceed 0.4 to keep the chests apart.
  chests: (finish, x, z) => [
    drawerUnit(finish, 0.42, UNDER_TOP, 2 * z)
      .at(x - 0.19, 0)
      .bothSides(),
    box(finish, 2 * x - 0.7, 0.5, 0.02).at(0, UNDER_TOP - 0.5, z - 0.04),
  ],
  // Ignores the half depth: the oval is always 2 × 0.24 × 1.15 = 0.552 deep.
  drums: (finish, x) =>
    ribbed(finish, profile([0.24, 0.24], [0, UNDER_TOP]), 28)
      .sized(0.85, 1, 1.15)
      .at(x - 0.25, 0)
      .bothSides(),
} satisfies Record<string, (finish: Finish, x: number, z: number) => Parts>;

/**
 * Defined after the table that uses it, which works because the entries read it only when called,
 * so no base may be built before this line has run.
 */
const beam = (finish: Finish, x: number): Solid =>
  box(finish, 2 * x, 0.04, 0.03).at(0, UNDER_TOP - 0.04, 0.14);
