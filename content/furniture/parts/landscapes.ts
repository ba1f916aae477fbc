/*
 * Builds flat wall pictures from thin coloured decals stacked along z, where a layer further
 * towards −z covers those behind it. `landscape` lays the ridges of a Scenery as waves below its
 * sun, while `skyline` takes just the sky of HILLS and sets two rows of random towers before it.
 * Both fill the area from −height / 2 to height / 2 round the origin.
 */
import { between, stepwise } from '#content/furniture/kit/lists.ts';
import { daylit, type Finish, paint } from '#content/furniture/kit/materials.ts';
import { circle, rectangle } from '#content/furniture/kit/outlines.ts';
import { CLAY } from '#content/furniture/kit/palette.ts';
import { decal } from '#content/furniture/kit/plates.ts';
import { group, row, type Solid } from '#content/furniture/kit/solid.ts';
import { seededRandom } from '#content/shared/random.ts';
import { lerp, type Vec2 } from '#content/shared/vector.ts';

export interface Scenery {
  sky: Finish;
  sun: Finish;
  /** From the farthest to the nearest. */
  ridges: readonly Finish[];
}

export const DUNES: Scenery = {
  sky: paint('#d9c8ac'),
  sun: CLAY,
  ridges: ['#d0ac78', '#bf8f5e', '#a26b4b', '#6f4a3a'].map(paint),
};
/**
 * DESERT copies this sky and sun and `skyline` borrows the sky, so a change here shows there too.
 */
export const HILLS: Scenery = {
  sky: daylit('#adc6d0'),
  sun: daylit('#e0d8bd'),
  ridges: ['#9bb1ab', '#829b85', '#668360'].map(daylit),
};
export const DESERT: Scenery = { ...HILLS, ridges: ['#d0b688', '#c29c68', '#a97c50'].map(daylit) };

/** A picture round the origin, in layers up to 6 mm in front of z 0. */
export function landscape(width: number, height: number, { sky, sun, ridges }: Scenery): Solid {
  const ridge = (finish: Finish, index: number) => {
    // Four ridges lie at −0.02, −0.133, −0.247 and −0.36 of the height. There must be at least
    // two, since a single one would divide zero by zero.
    const level = lerp(-0.02, -0.36, index / (ridges.length - 1));
    // The phase grows with width / height, so a wider picture gets more waves instead of stretched
    // ones.
    const crest = stepwise(
      20,
      (share): Vec2 => [
        (share - 0.5) * width,
        height *
          (level + 0.06 * Math.sin((share * width * (2.2 + index * 0.5)) / height + index * 2.4)),
      ],
    );
    return decal(finish, [...crest, [width / 2, -height / 2], [-width / 2, -height / 2]]).at(
      0,
      0,
      -0.003 - index * 0.001,
    );
  };
  return group(
    decal(sky, rectangle(width, height)).at(0, 0, -0.001),
    decal(sun, circle(Math.min(width, height) * 0.18)).at(width * 0.24, height * 0.25, -0.002),
    ridges.map(ridge),
  );
}

/** Two rows of towers under a pale sky, in the same layers. */
export function skyline(width: number, height: number): Solid {
  // The fixed seed repeats the same towers on each call. Both rows draw from this one sequence, so
  // an extra draw changes the towers after it.
  const random = seededRandom(12);
  const towers = (finish: Finish, spacing: number, tallest: number) => {
    const count = Math.round(width / spacing);
    return row(count, width / count, () => {
      const top = height * between(tallest * 0.35, tallest, random);
      // At most half a cell to either side, so neighbours may touch but not overlap.
      const half = (width / count) * between(0.38, 0.5, random);
      return decal(finish, [
        [half, 0],
        [half, top],
        [-half, top - (random() < 0.3 ? 0.08 : 0)],
        [-half, 0],
      ]).up(-height / 2);
    });
  };
  return group(
    decal(HILLS.sky, rectangle(width, height)).at(0, 0, -0.001),
    towers(daylit('#98aeb8'), 0.17, 0.66).at(0, 0, -0.003),
    towers(daylit('#7b919b'), 0.24, 0.42).at(0, 0, -0.005),
  );
}
