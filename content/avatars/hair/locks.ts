import { MASCULINE } from '#content/avatars/body/figures.ts';
import { overTheDome, SKULL_CENTRE } from '#content/avatars/body/head-form.ts';
import { arch, bothSides, curve, steps, stretches } from '#content/avatars/kit/curves.ts';
import { grid, join, type Shape } from '#content/avatars/kit/shape.ts';
import type { Material } from '#content/avatars/part.ts';
import { seededRandom } from '#content/shared/random.ts';
import {
  add,
  cross,
  lerp,
  normalize,
  radians,
  scale,
  smoothstep,
  subtract,
  type Vec3,
} from '#content/shared/vector.ts';

export const HAIR_MATERIAL: Material = { name: 'VLK_MAT_Hair', colour: '#3a2618', roughness: 0.6 };

/** Both figures have this skull, so hair needs no second form. */
export const SKULL = MASCULINE.head;

/** By degrees from the forehead: past the temple, down the sideburn, over the ear to the nape. */
const hairlineHeight = curve(
  [0, 1.315],
  [30, 1.316],
  [46, 1.311],
  [58, 1.285],
  [68, 1.262],
  [73, 1.236],
  [82, 1.236],
  [87, 1.259],
  [100, 1.259],
  [112, 1.228],
  [135, 1.2],
  [180, 1.192],
);
const SCALP_COLUMNS = bothSides([
  ...stretches(0, [46, 5], [68, 4]),
  73,
  82,
  87,
  100,
  106,
  112,
  ...stretches(123, [180, 4]),
]);

/** How thick the hair stands over a point of the skull. */
export type Volume = (onSkull: Vec3) => number;

/** Metres above the hairline. */
export function depthInHair([x, y, z]: Vec3): number {
  const degrees = Math.atan2(Math.abs(x) / 0.0775, (z - SKULL_CENTRE[2]) / 0.091) / radians(1);
  return y - hairlineHeight(degrees);
}

export function onHair(towards: Vec3, volume: Volume): Vec3 {
  const root = SKULL.project(SKULL_CENTRE, towards);
  return SKULL.project(
    SKULL_CENTRE,
    root,
    volume(root) * smoothstep(-0.004, 0.02, depthInHair(root)) + 0.0008,
  );
}

const HAIRLINE_MARGIN = 0.005;

/** Locks keep behind the hairline, so that the smooth edge of the scalp draws it. */
export function behindHairline(towards: Vec3): Vec3 {
  const root = SKULL.project(SKULL_CENTRE, towards);
  return add(root, [0, Math.max(0, HAIRLINE_MARGIN - depthInHair(root)), 0]);
}

/** The solid mass of a hairstyle, from the hairline up. */
export function scalp(
  volume: Volume,
  rows = [0, 0.05, 0.12, 0.22, 0.36, 0.52, 0.68, 0.84, 1],
): Shape {
  return grid({
    columns: SCALP_COLUMNS,
    rows,
    isClosed: true,
    at(degrees, share) {
      const root = SKULL.at(
        radians(degrees),
        overTheDome(hairlineHeight(Math.abs(degrees)), share),
      );
      return { position: onHair(root, volume), colour: 0.58 + 0.06 * Math.sin(degrees * 1.7) };
    },
  });
}

interface Combing {
  /** The surface that the locks lie on: across the locks and along each, both from 0 to 1. */
  surface(across: number, along: number): Vec3;
  count: number;
  halfWidth: number;
  thickness: number;
  rows: number;
  /** How much the locks differ in length, as a share of it. */
  raggedness?: number;
  /** The width of a lock at its end, as a share of the full width. */
  tip?: number;
  seed: number;
}

/** Overlapping tapered locks, each with a tone of its own and dark where it meets the next. */
export function locks({
  surface,
  count,
  halfWidth,
  thickness,
  rows,
  raggedness = 0.1,
  tip = 0.1,
  seed,
}: Combing): Shape {
  const lockWidth = curve([0, 0.45], [0.2, 0.95], [0.7, 1], [1, tip]);
  const random = seededRandom(seed);
  const each = steps(count - 1).map((across) => {
    const [tone, length, height] = [
      lerp(0.78, 1, random()),
      1 - raggedness * random(),
      lerp(0.6, 1.2, random()),
    ];
    return grid({
      columns: [-1, -0.4, 0.4, 1],
      rows: steps(rows),
      facing: subtract(surface(across, 0.5), SKULL_CENTRE),
      at(side, share) {
        const along = share * length;
        const spine = surface(across, along);
        const heading = subtract(surface(across, along + 0.02), surface(across, along - 0.02));
        const sideways = normalize(cross(heading, subtract(spine, SKULL_CENTRE)));
        const outwards = normalize(cross(sideways, heading));
        const isEdge = Math.abs(side) === 1;
        const lift = isEdge ? -0.0008 : thickness * height * arch(share, 2);
        const offset = add(
          scale(sideways, side * halfWidth * lockWidth(share)),
          scale(outwards, lift),
        );
        return {
          position: add(spine, offset),
          colour: tone * (isEdge ? 0.6 : 1) * lerp(0.72, 1, arch(share)),
        };
      },
    });
  });
  return join(...each);
}
