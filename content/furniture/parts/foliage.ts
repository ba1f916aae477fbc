/*
 * Grows potted and bedded plants out of single leaves. A leaf starts at the origin pointing to +z;
 * negative pitch raises it, a move sets where it roots, and a final yaw swings it round the
 * plant's axis, so the order of these calls matters. Successive leaves turn by LEAF_TURN, and the
 * index also drives their change from the inside out or from bottom to top. Seeded generators
 * supply the irregularities, so the sequence of draws decides how a given seed looks.
 */
import { between, cyclic, pick, stepwise, times } from '#content/furniture/kit/lists.ts';
import { type Finish, greenery, paint, shaded } from '#content/furniture/kit/materials.ts';
import { circle, polar } from '#content/furniture/kit/outlines.ts';
import { BARK, SOIL } from '#content/furniture/kit/palette.ts';
import { inlay } from '#content/furniture/kit/plates.ts';
import { type LeafForm, leaf } from '#content/furniture/kit/sheets.ts';
import { group, type Solid } from '#content/furniture/kit/solid.ts';
import { alongCurve, type Path, sidePath, tube } from '#content/furniture/kit/tubes.ts';
import { ball, flowing, profile, ribbed, turned } from '#content/furniture/kit/turned.ts';
import { seededRandom } from '#content/shared/random.ts';
import { add, lerp, type Vec2, type Vec3 } from '#content/shared/vector.ts';

/** Turning each leaf this far from the last lets none shade another, as in nature. */
export const LEAF_TURN = 137.5;

export const FRESH: readonly Finish[] = ['#5b8a4c', '#3f6b3e', '#7a9f5a', '#4d7b47'].map(greenery);
export const DARK: readonly Finish[] = ['#35583a', '#2e4f36', '#466b42'].map(greenery);
export const SILVERY: readonly Finish[] = ['#7f9470', '#667e5c', '#98a886'].map(greenery);
const STALK = paint('#5c7a46');

/** For a radius and a height of 1, without the inside. */
const POTS = {
  tapered: profile([0, 0.7, 0.76, 1, 1], [0, 0, 0.03, 0.8, 1]),
  straight: profile([0, 0.92, 1, 1], [0, 0, 0.06, 1]),
  bellied: flowing(profile([0.55, 0.92, 1.12, 1.12, 1], [0, 0.16, 0.44, 0.74, 1]), 8),
  rimmed: profile([0, 0.66, 0.92, 1, 1], [0, 0, 0.8, 0.81, 1]),
  bowl: profile([0, 0.45, 0.8, 0.96, 1], [0, 0, 0.3, 0.7, 1]),
};

/**
 * Ribbed stands apart from the table because it is made of two solids and not of one outline.
 */
export type PotForm = keyof typeof POTS | 'ribbed';

/**
 * Built for a radius and height of 1 and stretched at the end. The soil therefore lies at 0.89 of
 * the height, and its disc of radius 0.91 reaches just into the wall so that no gap shows.
 */
export function pot(finish: Finish, form: PotForm, radius: number, height: number): Solid {
  const sides = radius > 0.12 ? 24 : 12;
  const rim = profile([1, 0.9, 0.89], [1, 1, 0.88]);
  // The table's outlines already end at the lip's outer edge, so the first rim point is dropped
  // for them. The ribbed wall stops at 0.96, and a smooth ring from 0.95 upwards covers its end.
  const wall =
    form === 'ribbed'
      ? [
          ribbed(finish, profile([0.85, 1, 1], [0, 0.3, 0.96]), 26),
          turned(finish, [...profile([0.9, 1], [0.95, 0.95]), ...rim], sides),
        ]
      : turned(finish, [...POTS[form], ...rim.slice(1)], sides);
  return group(wall, inlay(SOIL, circle(1.82, 12)).up(0.89)).sized(radius, height, radius);
}

export interface Rosette extends LeafForm {
  count: number;
  reach: number;
  width: number;
  /** Degrees above level of the innermost and of the outermost leaves. */
  lift: Vec2;
  /** How far from the middle the outermost leaves root. */
  spread?: number;
  greens?: readonly Finish[];
}

export function rosette(habit: Rosette, seed: number): Solid {
  const { count, reach, width, lift, spread = 0, greens = FRESH } = habit;
  const random = seededRandom(seed);
  return group(
    times(count, (index) => {
      // Runs from 0 for the innermost leaf to just under 1. With 13 leaves and a lift from 88 to
      // 50, the last one stands at 88 − 38 × 12/13, about 53 degrees.
      const outwards = index / count;
      const blade = leaf(
        pick(greens, random),
        reach * between(0.75, 1.05, random) * (1 - 0.15 * outwards),
        width,
        habit,
      );
      // The square root spaces the roots evenly over the area and not along the radius, which
      // would crowd the middle. The seed adds a turn so that neighbouring plants don't match.
      return blade
        .pitch(-lerp(lift[0], lift[1], outwards))
        .at(0, 0, spread * Math.sqrt(outwards))
        .yaw(index * LEAF_TURN + seed * 40);
    }),
  );
}

/**
 * The pot's soil lies at 0.89 × 0.11 = 0.098, so the leaves root just above it.
 */
export const smallPlant = (finish: Finish, seed: number): Solid =>
  group(
    pot(finish, 'tapered', 0.07, 0.11),
    rosette({ count: 12, reach: 0.19, width: 0.05, lift: [85, 35], droop: 55, steps: 3 }, seed).up(
      0.1,
    ),
  );

export interface Frond {
  /**
   * Measured along the curved rib, so a drooping frond extends less far than this.
   */
  reach: number;
  /**
   * Degrees by which the rib's slope has fallen at its tip.
   */
  droop: number;
  pairs: number;
  /**
   * Length and width of a leaflet; only the length varies along the rib.
   */
  leaflet: Vec2;
  /** The share of the stalk that is bare. */
  bare: number;
}

/** A feathered leaf growing to the back, `lift` degrees above level. */
function frond(green: Finish, { reach, droop, pairs, leaflet, bare }: Frond, lift: number): Solid {
  // The exponent keeps the lower part straight and bends the tip: with a lift of 70 and a droop of
  // 80, the slope is still 44 degrees halfway and −10 at the end.
  const slope = (share: number) => lift - droop * share ** 1.6;
  // Finds the point at that share of the rib by adding up eight short straight pieces from the
  // root, each taking the slope at its own middle. A share of 0 gives the origin.
  const rib = (share: number): Vec3 =>
    times(8, (step): Vec3 => {
      const [ahead, upwards] = polar((reach * share) / 8, slope((share * (step + 0.5)) / 8));
      return [0, upwards, ahead];
    }).reduce(add);
  return group(
    tube(STALK, stepwise(5, rib), reach * 0.008, { sides: 3, endRadius: 0.002 }),
    stepwise(pairs - 1, (along) => {
      const share = lerp(bare, 1, along);
      // Leaflets start at 0.79 of their length, reach full length at 0.4 of the leafy part and
      // shrink to 0.58 at the tip.
      const size = lerp(0.5, 1, Math.sin(Math.PI * lerp(0.2, 0.95, along)));
      const blade = leaf(green, leaflet[0] * size, leaflet[1], { steps: 2, droop: 30 });
      // The pair is angled while the rib still counts as level, from 68 degrees off it at the
      // bottom to 22 at the tip. Only then is it tilted to the rib's slope and moved to its point.
      return blade
        .pitch(-18)
        .yaw(lerp(68, 22, along ** 2))
        .bothSides()
        .pitch(-slope(share))
        .at(...rib(share));
    }),
  );
}

export function fronds(
  count: number,
  lift: Vec2,
  form: Frond,
  seed: number,
  greens = FRESH,
): Solid {
  const random = seededRandom(seed);
  return group(
    times(count, (index) => {
      // A copy with its own reach, so that the shared form stays unchanged for the next frond.
      const own = { ...form, reach: form.reach * between(0.8, 1.05, random) };
      return frond(pick(greens, random), own, lerp(lift[0], lift[1], index / count)).yaw(
        index * LEAF_TURN,
      );
    }),
  );
}

export interface Stalked extends LeafForm {
  count: number;
  /**
   * Where the first, innermost blade is attached; later ones approach 0.35 of it.
   */
  height: number;
  spread: number;
  blade: Vec2;
  /** Degrees above level at which the highest and the lowest blade leave their stalks. */
  lift: Vec2;
  greens?: readonly Finish[];
}

/** Large single leaves, each on its own stalk. */
export function stalkedLeaves(habit: Stalked, seed: number): Solid {
  const { count, height, spread, blade, lift, greens = FRESH } = habit;
  const random = seededRandom(seed);
  return group(
    times(count, (index) => {
      const outwards = index / count;
      // Later leaves sit lower and further out. For a height of 1 and a spread of 0.4, the first
      // is at y 1, z 0.1, and one halfway through at y 0.675, z 0.298.
      const [y, z] = [height * lerp(1, 0.35, outwards), spread * lerp(0.25, 1, outwards ** 0.6)];
      const size = between(0.8, 1.05, random);
      // The stalk rises steeply before leaning out, and the blade starts 0.004 short of its end so
      // that they join. A step count in the habit replaces the 7, because the habit is spread
      // after it.
      return group(
        tube(STALK, sidePath(0, [0.02, z * 0.4, z], [0, y * 0.65, y]), height * 0.011, {
          sides: 4,
          endRadius: 0.003,
        }),
        leaf(pick(greens, random), blade[0] * size, blade[1] * size, { steps: 7, ...habit })
          .pitch(-lerp(lift[0], lift[1], outwards))
          .at(0, y, z - 0.004),
      ).yaw(index * LEAF_TURN + seed * 25);
    }),
  );
}

/** A woody stem with leaves spiralling up its upper part. */
export function leafyStem(
  path: Path,
  count: number,
  blade: Vec2,
  seed: number,
  greens = FRESH,
  bare = 0.3,
): Solid {
  const random = seededRandom(seed);
  return group(
    tube(
      BARK,
      stepwise(4, (share) => alongCurve(path, share)),
      blade[0] * 0.04,
      { sides: 5, endRadius: blade[0] * 0.018 },
    ),
    stepwise(count - 1, (along, index) => {
      // One factor for length and width keeps the proportions while leaves shrink to 0.7 towards
      // the top, give or take a tenth.
      const size = lerp(1, 0.7, along) * between(0.9, 1.1, random);
      // Leaves stand 25 to 48 degrees up at the bottom and 25 more at the top. The last step maps
      // them onto the part of the path above `bare`.
      return leaf(pick(greens, random), blade[0] * size, blade[1] * size, {
        steps: blade[0] > 0.15 ? 6 : 3,
        droop: between(40, 70, random),
        fold: 0.15,
      })
        .roll(between(-12, 12, random))
        .pitch(-between(25, 48, random) - 25 * along)
        .yaw(index * LEAF_TURN + seed * 60)
        .at(...alongCurve(path, lerp(bare, 1, along)));
    }),
  );
}

/** A ball of small leaves round a dark core, centred on the origin. */
export function leafCloud(
  radius: number,
  count: number,
  blade: Vec2,
  seed: number,
  greens = FRESH,
): Solid {
  const random = seededRandom(seed);
  const core = shaded(cyclic(greens, 1), 0.6);
  return group(
    ball(core, radius * 0.48, 6),
    times(count, (index) => {
      // Taking the arcsine of evenly spaced heights spreads leaves evenly over a sphere instead of
      // crowding them at the poles. Starting at −0.85 leaves the underside open: the first of 130
      // leaves lies near −57 degrees and the last near 83.
      const latitude = (Math.asin(lerp(-0.85, 1, (index + 0.5) / count)) * 180) / Math.PI;
      // The first three turns give the leaf a random attitude at the origin; the move and the last
      // two turns place it on the sphere. Roots start at half the radius, just outside the core's
      // 0.48.
      return leaf(pick(greens, random), blade[0], blade[1], { steps: 2, droop: 25 })
        .roll(between(-25, 25, random))
        .pitch(between(25, 70, random))
        .roll(between(-70, 70, random))
        .at(0, 0, radius * between(0.5, 0.95, random))
        .pitch(-latitude)
        .yaw(index * LEAF_TURN);
    }),
  );
}

/** A shoot that climbs over a rim `reach` to the back and hangs down from there. */
export function vine(reach: number, drop: number, seed: number): Solid {
  const random = seededRandom(seed);
  // The points run up over the rim at y 0.04 and then down to −drop, staying slightly behind the
  // rim so that the shoot hangs clear of it.
  const path = sidePath(
    0,
    [reach * 0.3, reach, reach + 0.04, reach + 0.03, reach + 0.05],
    [0, 0.04, -drop * 0.25, -drop * 0.6, -drop],
  );
  // The number of leaves grows with the drop, and they alternate between left and right. The
  // exponent moves them towards the hanging end: a share of 0.5 becomes 0.62 of the path.
  return group(
    tube(STALK, path, 0.003, { sides: 3 }).fine(),
    stepwise(Math.round(drop / 0.06) + 3, (share, index) =>
      leaf(pick(FRESH, random), 0.09, 0.065, { steps: 3, belly: 0.6 })
        .pitch(between(0, 55, random))
        .yaw((index % 2 ? 1 : -1) * between(15, 70, random))
        .at(...alongCurve(path, share ** 0.7)),
    ),
  );
}
