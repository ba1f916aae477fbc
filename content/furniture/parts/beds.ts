/*
 * Plants a strip of soil with one kind of greenery. Each entry of the table turns a seed into a
 * single clump, and plantedBed hands successive seeds along the row, so neighbours differ while
 * the same arguments give the same bed.
 */
import { roundedRectangle } from '#content/furniture/kit/outlines.ts';
import { SOIL } from '#content/furniture/kit/palette.ts';
import { inlay } from '#content/furniture/kit/plates.ts';
import { group, row, type Solid } from '#content/furniture/kit/solid.ts';
import { DARK, FRESH, leafCloud, rosette, SILVERY } from './foliage.ts';

const CLUMPS = {
  // Odd seeds give long narrow leaves and even ones short broad leaves that droop more, so the two
  // kinds alternate along a bed.
  leafy: (seed: number) =>
    seed % 2
      ? rosette(
          { count: 13, reach: 0.5, width: 0.05, lift: [88, 50], droop: 40, steps: 3, spread: 0.04 },
          seed,
        )
      : rosette(
          { count: 13, reach: 0.36, width: 0.12, lift: [85, 35], droop: 75, spread: 0.03 },
          seed,
        ),
  swords: (seed: number) =>
    rosette(
      {
        count: 9,
        reach: 0.7,
        width: 0.07,
        lift: [90, 76],
        droop: 10,
        fold: 0.4,
        spread: 0.07,
        greens: seed % 2 ? DARK : FRESH,
      },
      seed,
    ),
  grasses: (seed: number) =>
    rosette(
      {
        count: 30,
        reach: 0.75,
        width: 0.018,
        lift: [90, 62],
        droop: 45,
        steps: 3,
        spread: 0.06,
        greens: SILVERY,
      },
      seed,
    ),
  // The cloud is centred on its origin, so it has to be raised or half of it would lie below the
  // soil.
  hedge: (seed: number) => leafCloud(0.25, 130, [0.11, 0.065], seed).up(0.18),
};

export type Planting = keyof typeof CLUMPS;

/** A strip of soil at y 0 with a row of plants in it. */
export function plantedBed(width: number, depth: number, planting: Planting, seed: number): Solid {
  // A bed 1.2 wide gets 6 plants, or 4 for a hedge. It must be at least 0.1 wide, or 0.135 for a
  // hedge, for the count to reach 1.
  const count = Math.round(width / (planting === 'hedge' ? 0.27 : 0.2));
  return group(
    inlay(SOIL, roundedRectangle(width, depth, 0.03, 2)),
    row(count, (width - 0.06) / count, (index) =>
      CLUMPS[planting](seed + index).at(0, 0, (index % 2 ? 0.12 : -0.12) * depth),
    ),
  );
}
