/*
 * Describes small decorative objects as lists of plain shapes with a position, a material name and
 * sometimes a rotation. `ornament` looks at the entity's `recipe` property, picks the matching
 * recipe and runs it; an absent or unknown value gives the sculpture. The positions are the
 * centres of the shapes, so a part that stands on the ground sits at half its own height.
 */
import { box, cylinder, disc, ellipsoid, part, torus } from '#world/scene/office/parts.ts';
import type { Recipe } from './recipe.ts';

/**
 * The cup is 0.12 high. The coffee is 0.006 thick around 0.123, so it lies from 0.12 to 0.126,
 * just on top of the rim.
 */
const cup: Recipe = () => ({
  footprint: { width: 0.16, depth: 0.11 },
  parts: [
    part('cup', cylinder(0.09, 0.12, { top: 0.1 }), [0, 0.06, 0], 'fabricCream'),
    part('coffee', cylinder(0.083, 0.006), [0, 0.123, 0], 'woodDark'),
    part('handle', torus(0.07, 0.015, 14), [0.06, 0.07, 0], 'fabricCream', [Math.PI / 2, 0, 0]),
  ],
});

const notebook: Recipe = () => ({
  footprint: { width: 0.2, depth: 0.28 },
  parts: [
    part('cover', box(0.2, 0.02, 0.28), [0, 0.01, 0], 'brand'),
    part('pages', box(0.19, 0.012, 0.265), [0, 0.026, 0], 'whiteWall'),
    part('pen', box(0.014, 0.014, 0.2), [0.07, 0.04, 0], 'gold'),
  ],
});

/**
 * Each book is narrower, deeper and 0.046 higher than the one below. The third, with `k` at 2, is
 * 0.23 by 0.21 around a height of 0.114.
 */
const books: Recipe = () => ({
  footprint: { width: 0.25, depth: 0.22 },
  parts: ['brand', 'fabricYellow', 'fabricTerra'].map((cover, k) =>
    part('book', box(0.25 - 0.01 * k, 0.04, 0.18 + 0.015 * k), [0, 0.022 + 0.046 * k, 0], cover),
  ),
});

const vase: Recipe = () => ({
  footprint: { width: 0.2, depth: 0.2 },
  parts: [
    part('vase', cylinder(0.18, 0.24, { top: 0.12 }), [0, 0.12, 0], 'fabricCream'),
    ...[-0.04, 0.03].flatMap((x) => [
      part('stem', cylinder(0.008, 0.28), [x, 0.33, 0], 'green'),
      part('bloom', ellipsoid([0.09, 0.09, 0.09], 8), [x, 0.48, 0], 'fabricYellow'),
    ]),
  ],
});

/**
 * Every layer reaches further towards -z than the one behind it, or they would flicker into each
 * other: the frame ends at -0.0225, the canvas at -0.035, and the sun lies at -0.04.
 */
const art: Recipe = () => ({
  footprint: { width: 0.65, depth: 0.05 },
  parts: [
    part('frame', box(0.65, 0.84, 0.045), [0, 0.42, 0], 'woodDark'),
    part('canvas', box(0.57, 0.76, 0.012), [0, 0.42, -0.029], 'fabricCream'),
    part('sun', disc(0.1, 24), [0.12, 0.61, -0.04], 'fabricYellow'),
    part('landscape', box(0.38, 0.22, 0.008), [0, 0.27, -0.043], 'brand', [0, 0, 0.17]),
  ],
});

const clock: Recipe = () => ({
  footprint: { width: 0.44, depth: 0.04 },
  parts: [
    part('face', disc(0.22, 32), [0, 0.22, 0], 'whiteWall'),
    part('minute-hand', box(0.012, 0.14, 0.012), [0, 0.28, -0.01], 'metalBlack'),
    part('hour-hand', box(0.09, 0.012, 0.012), [0.045, 0.23, -0.02], 'metalBlack', [0, 0, 0.3]),
  ],
});

const sculpture: Recipe = () => ({
  footprint: { width: 1.5, depth: 1.5 },
  parts: [
    part('plinth', cylinder(1.4, 0.7), [0, 0.35, 0], 'whiteWall'),
    part('sculpture', torus(1.45, 0.12, 32), [0, 1.5, 0], 'gold', [0.65, 0, 0.45]),
  ],
});

/**
 * A map finds only its own keys, so a `recipe` such as `constructor` falls through to the
 * sculpture as well.
 */
const ORNAMENTS = new Map<unknown, Recipe>(
  Object.entries({ cup, notebook, books, vase, art, clock }),
);

export const ornament: Recipe = (entity) =>
  (ORNAMENTS.get(entity.properties.recipe) ?? sculpture)(entity);
