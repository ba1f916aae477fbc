/*
 * Builds the small things that stand on shelves, desks and tables, from books and binders to vases
 * and a fruit bowl. Pieces are modelled with their foot at about y 0 and their front towards −z,
 * so a caller only has to move them into place. Round ones are spun from a list of radii and
 * heights. A seed fixes the random draws and colours, so the same seed gives the same piece, and
 * shelfDressing draws on the other builders to fill a compartment.
 */
import { box } from '#content/furniture/kit/boxes.ts';
import { between, cyclic, pick, times } from '#content/furniture/kit/lists.ts';
import { type Finish, paint } from '#content/furniture/kit/materials.ts';
import { circle, rectangle, roundedRectangle } from '#content/furniture/kit/outlines.ts';
import {
  ASSORTED,
  BRASS,
  CLAY,
  DENIM,
  INK,
  OAK,
  OCHRE,
  PINE,
  PLASTER,
  SAGE,
  SAND,
  TEAK,
} from '#content/furniture/kit/palette.ts';
import { decal } from '#content/furniture/kit/plates.ts';
import { group, type Parts, row, type Solid } from '#content/furniture/kit/solid.ts';
import { frontPath, hoop, tube } from '#content/furniture/kit/tubes.ts';
import { ball, cylinder, flowing, profile, turned } from '#content/furniture/kit/turned.ts';
import { seededRandom } from '#content/shared/random.ts';
import { smallPlant } from './foliage.ts';

/**
 * Both the pitch of a row and the upper limit of a book's thickness, so neighbouring books never
 * overlap.
 */
const SPINE_M = 0.03;

/** Upright books that fill about that width, spines to the front, the last one leaning. */
export function books(width: number, seed: number): Solid {
  const random = seededRandom(seed);
  // Two places are held back for the leaning book and its slant: a width of 0.42 gives 14 − 2 = 12
  // upright ones. Below a width of about 0.075 the count drops to 0 or less.
  const count = Math.round(width / SPINE_M) - 2;
  // The draws come from one shared generator, so changing their order changes how the books of a
  // given seed look.
  const book = () =>
    box(
      pick(ASSORTED, random),
      between(0.024, SPINE_M, random),
      between(0.18, 0.27, random),
      between(0.15, 0.19, random),
      0,
    );
  return group(
    row(count, SPINE_M, book).at(-SPINE_M, 0),
    book()
      .roll(13)
      .at(width / 2 - 0.005, 0.003),
  );
}

export function bookStack(count: number, seed: number): Solid {
  const random = seededRandom(seed);
  return group(
    times(count, (level) => {
      // Books shrink towards the top: level 2 measures 0.234 by 0.176. The width would reach 0 at
      // level 15, which limits the count.
      const [width, depth] = [0.27 - level * 0.018, 0.2 - level * 0.012];
      const cover = box(cyclic(ASSORTED, seed + level * 3), width, 0.03, depth, 0.003);
      // A hair wider than the cover so that the paper shows at both ends, and set back 0.009 from
      // the front so that the spine stays whole.
      const pages = box(PLASTER, width + 0.001, 0.02, depth - 0.008, 0)
        .at(0, 0.005, 0.005)
        .fine();
      return group(cover, pages)
        .yaw(between(-12, 12, random))
        .up(level * 0.03);
    }),
  );
}

export const binders = (count: number, finish: Finish): Solid =>
  group(
    box(finish, 0.062, 0.3, 0.26, 0),
    decal(PLASTER, rectangle(0.036, 0.11)).at(0, 0.2, -0.132).fine(),
  ).row(count, 0.067);

/**
 * The lid starts 0.005 below the top of the body and overhangs it by 0.005 all round, and its top
 * lands exactly at `height`. The label sits 0.002 in front of the body so that the two faces don't
 * coincide.
 */
export const storageBox = (finish: Finish, width = 0.28, height = 0.2): Solid =>
  group(
    box(finish, width, height - 0.03, 0.26, 0),
    box(finish, width + 0.01, 0.035, 0.27).up(height - 0.035),
    decal(INK, roundedRectangle(0.07, 0.022, 0.01, 2))
      .at(0, height * 0.55, -0.132)
      .fine(),
  );

/** From foot to lip, for a height of 1. */
const VASES = {
  bellied: profile([0.2, 0.36, 0.4, 0.31, 0.16, 0.18], [0, 0.17, 0.4, 0.63, 0.82, 1]),
  bottle: profile([0.15, 0.19, 0.185, 0.14, 0.065, 0.06], [0, 0.15, 0.42, 0.6, 0.76, 1]),
  column: profile([0.16, 0.225, 0.22, 0.16], [0, 0.3, 0.7, 1]),
};

export function vase(finish: Finish, form: keyof typeof VASES, height: number): Solid {
  // The last point of the outline is the lip, and its radius sets the size of the opening.
  const [lip] = cyclic(VASES[form], -1);
  const mouth = profile([lip * 0.8, lip * 0.7, 0], [1, 0.86]);
  // Only the outer wall is smoothed; the mouth is appended afterwards so that the lip keeps its
  // edge. Scaling is uniform, so a taller vase is also wider: a bellied one of 0.22 has a radius
  // of about 0.4 × 0.22 = 0.088.
  return turned(finish, [...flowing(VASES[form], 10), ...mouth], height > 0.23 ? 20 : 12).sized(
    height,
  );
}

export const cup = (finish: Finish): Solid =>
  turned(
    finish,
    profile([0, 0.026, 0.039, 0.034, 0.028, 0], [0, 0, 0.075, 0.075, 0.03]),
    10,
  ).fine();

export const mug = (finish: Finish): Solid =>
  group(cup(finish), hoop(finish, circle(0.04, 8), 0.005).pitch(90).at(0.046, 0.042).fine());

/**
 * Drawn for a radius of 1 and then scaled, so the rim stands at 0.55 of the radius: 0.0825 high
 * for a radius of 0.15.
 */
export const bowl = (finish: Finish, radius: number): Solid =>
  turned(
    finish,
    profile([0, 0.35, 0.78, 1, 0.94, 0.7, 0], [0, 0, 0.22, 0.55, 0.55, 0.27, 0.1]),
    radius > 0.1 ? 24 : 12,
  ).sized(radius);

/**
 * The lid comes on top of `height`, so the whole jar is 0.015 taller.
 */
export const jar = (finish: Finish, height: number): Solid =>
  group(cylinder(finish, 0.05, height, 12), cylinder(TEAK, 0.052, 0.015, 12).up(height)).fine();

const FRUIT = ['#d29a3f', '#b8553c', '#9aab4f', '#d2a557', '#c9773a'].map(paint);

/**
 * Each fruit is moved out from the middle before it is turned, which carries it round the bowl in
 * steps of 72 degrees. Neighbouring centres end up about 0.078 apart, and a sixth fruit rests on
 * top in the gap.
 */
export const fruitBowl = (): Solid =>
  group(
    bowl(OAK, 0.15),
    times(5, (index) =>
      ball(cyclic(FRUIT, index), 0.037, 8)
        .at(0.066, 0.072)
        .yaw(index * 72)
        .fine(),
    ),
    ball(cyclic(FRUIT, 2), 0.037, 8).up(0.112).fine(),
  );

/**
 * The ring reaches down to 0.112 − 0.075 − 0.018 = 0.019, so it sinks a little into the 0.025 high
 * plinth instead of touching it at one point.
 */
export const ringSculpture = (finish: Finish): Solid =>
  group(
    box(INK, 0.09, 0.025, 0.06, 0),
    hoop(finish, circle(0.15, 16), 0.018).pitch(90).up(0.112),
  ).fine();

/** The beaked pot that Arabic coffee is served from. */
export const dallah = (): Solid =>
  group(
    turned(
      BRASS,
      profile(
        [0, 0.062, 0.068, 0.05, 0.032, 0.036, 0.048, 0.03, 0.008, 0.013, 0],
        [0, 0, 0.035, 0.085, 0.135, 0.17, 0.205, 0.235, 0.26, 0.275, 0.31],
      ),
    ),
    tube(BRASS, frontPath(0, [-0.035, -0.08, -0.115, -0.15], [0.15, 0.215, 0.225, 0.195]), 0.019, {
      endRadius: 0.003,
      bend: 0.03,
    }),
    tube(BRASS, frontPath(0, [0.04, 0.12, 0.11, 0.055], [0.195, 0.22, 0.09, 0.06]), 0.006, {
      bend: 0.05,
      sides: 6,
    }),
  );

/** One of several things that fill a shelf's compartment of that width, chosen by the seed. */
export function shelfDressing(width: number, seed: number): Solid {
  // Both the palette and the arrangements repeat after seven, so the last term shifts the colours
  // by three each time round. Seeds 1 and 8 both give the two vases, but the first vase moves from
  // index 2, PINE, to 19, which wraps to 5, OCHRE.
  const colour = (step: number) =>
    cyclic(
      [PLASTER, CLAY, PINE, SAND, SAGE, OCHRE, DENIM],
      seed * 2 + step + Math.floor(seed / 7) * 3,
    );
  // Keeps the middle of an outer piece 0.13 inside the compartment's end; narrow compartments
  // centre their piece instead.
  const side = width / 2 - 0.13;
  const isWide = width > 0.5;
  const arrangements: Parts[] = [
    books(Math.min(0.42, width - 0.1), seed).at(isWide ? -side / 3 : 0, 0),
    [
      vase(colour(0), 'bellied', 0.22).at(-0.05, 0),
      vase(colour(2), 'bottle', 0.17).at(0.09, 0, -0.03),
    ],
    [
      books(0.21, seed).at(isWide ? side : 0, 0),
      isWide && smallPlant(colour(1), seed).at(-side, 0),
    ],
    [bookStack(3, seed), bowl(colour(0), 0.07).up(0.09).fine()],
    storageBox(colour(3)).row(isWide && width > 0.62 ? 2 : 1, 0.3),
    [ringSculpture(OCHRE).at(isWide ? side : 0, 0), isWide && books(0.24, seed).at(0.02 - side, 0)],
    smallPlant(colour(0), seed),
  ];
  return group(cyclic(arrangements, seed));
}
