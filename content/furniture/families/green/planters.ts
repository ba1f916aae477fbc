/*
 * Builds planters: box troughs on the floor, a raised box on legs, a framed green wall and a round
 * planter with a seat. Most floor troughs come from one function that stacks plinth, body and bed
 * and accepts extra parts, such as a trellis, positioned by the caller. The green wall instead
 * fills a grid with tufts turned to face forward. The finished designs are grouped into families
 * that share one base kind.
 */
import { box } from '#content/furniture/kit/boxes.ts';
import { cyclic, times } from '#content/furniture/kit/lists.ts';
import { type Finish, paint, upholstery } from '#content/furniture/kit/materials.ts';
import { rectangle, roundedRectangle } from '#content/furniture/kit/outlines.ts';
import {
  CLAY,
  HUE,
  INK,
  OAK,
  PLASTER,
  SAGE,
  SLATE,
  STONE,
} from '#content/furniture/kit/palette.ts';
import { decal, plate } from '#content/furniture/kit/plates.ts';
import { group, type Parts, type Solid } from '#content/furniture/kit/solid.ts';
import { frontPath } from '#content/furniture/kit/tubes.ts';
import { profile, ribbed, turned } from '#content/furniture/kit/turned.ts';
import { bookStack, vase } from '#content/furniture/parts/accessories.ts';
import { type Planting, plantedBed } from '#content/furniture/parts/beds.ts';
import {
  DARK,
  FRESH,
  leafyStem,
  pot,
  rosette,
  SILVERY,
  stalkedLeaves,
} from '#content/furniture/parts/foliage.ts';
import { frame, grid, reededFace, slats } from '#content/furniture/parts/joinery.ts';
import { squareLegs } from '#content/furniture/parts/legs.ts';
import { type Design, family, type Kind, onWall, patch } from '#content/furniture/piece.ts';
import type { Vec2, Vec3 } from '#content/shared/vector.ts';

function trough(
  finish: Finish,
  [width, height, depth]: Vec3,
  planting: Planting,
  ...extras: Parts[]
): Design {
  // The dark plinth is inset by 0.04 on each side and 0.04 high; the body fills the rest, so its
  // top is exactly at height. The bed sits 0.002 above that to keep the faces apart. Its last
  // argument follows the height: 0.54 gives 5 and 0.72 gives 7.
  const solid = group(
    box(INK, width - 0.08, 0.04, depth - 0.08, 0),
    plate(finish, roundedRectangle(width, depth, 0.05), height - 0.04, { bevel: 0.01 }).up(0.04),
    plantedBed(width - 0.06, depth - 0.06, planting, Math.round(height * 10)).up(height + 0.002),
    extras,
  );
  // The collider covers the body only. Extras add nothing to it, so they should stay within the
  // width and depth.
  return { solid, colliders: [patch(width, depth)], keepsOrigin: true };
}

/**
 * Heights build on each other: the box runs from 0.54 to 0.74 with the bed 0.002 above, and the
 * lower shelf ends at 0.176, where the books and vase stand.
 */
const raisedTrough = (): Design => ({
  solid: group(
    squareLegs(INK, 0.49, 0.13, 0.72, 0.018),
    box(INK, 0.98, 0.016, 0.26).up(0.16),
    box(INK, 1, 0.2, 0.28).up(0.54),
    plantedBed(0.95, 0.23, 'leafy', 6).up(0.742),
    bookStack(2, 1).at(-0.2, 0.176),
    vase(CLAY, 'bellied', 0.2).at(0.25, 0.176),
  ),
  colliders: [patch(1, 0.28)],
  keepsOrigin: true,
});

/** Tufts that grow out of an upright face, to the front. */
function wallGrowth(width: number, height: number, seed: number): Solid {
  const spacing = 0.24;
  const tuft = (column: number, level: number) => {
    // Neighbouring tufts share a value, so shape and colour come in slanting patches instead of
    // single spots. On level 0 with seed 1, columns 0 to 3 give 0, 1, 1, 2. Three shapes against
    // four greens repeat together only after twelve values.
    const drift = Math.floor((column + level * 0.7 + seed) / 1.6);
    const [reach, breadth] = cyclic<Vec2>(
      [
        [0.22, 0.12],
        [0.28, 0.05],
        [0.19, 0.1],
      ],
      drift,
    );
    const greens = cyclic([FRESH, DARK, FRESH, SILVERY], drift);
    // The rosette grows upwards, so it is pitched to face the front before being moved to the
    // middle of its cell. Alternate levels shift sideways by 0.03 to break up the columns. The
    // second argument differs for every cell while there are no more than seven levels.
    return rosette(
      { count: 9, reach, width: breadth, lift: [65, 15], droop: 45, steps: 3, greens },
      column * 7 + level,
    )
      .pitch(-90)
      .at(level % 2 ? 0.03 : -0.03, spacing / 2);
  };
  // Only whole cells are planted. The 1.7 by 1.46 area of the living wall gives 7 by 6 cells;
  // these take 1.44 of the height, and the remaining 0.02 is split between top and bottom.
  const cells: Vec2 = [Math.floor(width / spacing), Math.floor(height / spacing)];
  return group(
    decal(paint('#2b402c'), rectangle(width, height)).up(height / 2),
    grid(cells, [spacing, spacing], tuft).up((height - cells[1] * spacing) / 2),
  );
}

/**
 * The backing's front face is at z -0.03 and the growth starts at -0.034, so its painted sheet is
 * not hidden in the backing. A margin of 0.05 keeps the planting off the frame.
 */
const livingWall = (width: number, height: number): Solid =>
  group(
    frame(OAK, width, height, 0.035, 0.09),
    box(INK, width - 0.02, height - 0.02, 0.03, 0).at(0, 0.01, -0.015),
    wallGrowth(width - 0.1, height - 0.1, 1).at(0, 0.05, -0.034),
  );

/**
 * Starts at 0.42, the rim height of the one trough that uses it, so both numbers must change
 * together. Six stems stand at x -0.475 to 0.475, with tips cycling through 1.05, 1.19 and 1.33
 * above the rim, below the top of the 1.4 frame.
 */
const trellis = (): Parts => [
  frame(OAK, 1.2, 1.4, 0.03, 0.03).at(0, 0.42, 0.015),
  slats(OAK, 1.14, 1.36, 0.012, 0.08).up(0.44),
  times(6, (index) =>
    leafyStem(
      frontPath(-0.04, [0, 0.06, -0.05, 0.03], [0, 0.4, 0.8, 1.05 + (index % 3) * 0.14]),
      19,
      [0.2, 0.15],
      index,
      FRESH,
      0.1,
    ).at((index - 2.5) * 0.19, 0.42),
  ),
];

/**
 * The sitting point at z -0.68 lies on the ring of cushion between the pot, radius 0.5, and the
 * outer edge. Foliage begins at 0.75, a little under the pot's rim at 0.8, which hides where it
 * starts.
 */
const planterSeat = (): Design => ({
  solid: group(
    ribbed(OAK, profile([0.88, 0.88], [0, 0.38]), 64),
    turned(
      upholstery(HUE.sage),
      profile([0.5, 0.9, 0.92, 0.91, 0.86, 0.5], [0.37, 0.37, 0.4, 0.44, 0.46]),
      40,
    ),
    pot(PLASTER, 'straight', 0.5, 0.4).up(0.4),
    stalkedLeaves(
      { count: 13, height: 0.85, spread: 0.25, blade: [0.6, 0.24], lift: [82, 48], droop: 45 },
      2,
    ).up(0.75),
    rosette({ count: 12, reach: 0.2, width: 0.08, lift: [80, 35], droop: 70, steps: 3 }, 3)
      .at(0.27, 0.76)
      .around(7),
  ),
  seat: { height: 0.46, z: -0.68 },
  keepsOrigin: true,
});

/** As cabinets: the office would give a planter a round shadow as wide as it is long. */
const TROUGH: Kind = {
  category: 'plants',
  subcategory: 'planter',
  entityType: 'cabinet',
  rooms: ['lobby', 'workspace', 'social'],
};

/**
 * The round planter overrides the entity type back to planter, since a round shadow suits it; the
 * green wall becomes a wall-mounted decoration.
 */
export const PLANTERS = [
  ...family(TROUGH, [
    ['GR-001', 'Planted trough', 'حوض نباتات', trough(PLASTER, [1.5, 0.54, 0.36], 'leafy')],
    [
      'GR-002',
      'Reeded oak planter',
      'حوض بلوط مضلّع',
      trough(
        OAK,
        [1.2, 0.72, 0.34],
        'swords',
        reededFace(OAK, 1.1, 0.64).at(0, 0.06, -0.17).frontAndBack(),
      ),
    ],
    [
      'GR-003',
      'Low trough with grasses',
      'حوض أعشاب منخفض',
      trough(STONE, [2, 0.36, 0.42], 'grasses'),
    ],
    ['GR-004', 'Hedge planter', 'حوض سياج أخضر', trough(SLATE, [1.4, 0.5, 0.42], 'hedge')],
    ['GR-005', 'Raised plant box', 'حوض نباتات مرتفع', raisedTrough()],
    [
      'GR-007',
      'Trellis planter',
      'حوض بتعريشة',
      trough(SAGE, [1.24, 0.42, 0.36], 'leafy', trellis()),
    ],
  ]),
  ...family({ ...TROUGH, subcategory: 'green wall', entityType: 'decoration', mount: 'wall' }, [
    ['GR-006', 'Living wall', 'جدار نباتي', onWall(0.75, livingWall(1.8, 1.56))],
  ]),
  ...family({ ...TROUGH, entityType: 'planter' }, [
    ['GR-008', 'Round planter with seat', 'حوض دائري بمقعد', planterSeat()],
  ]),
];
