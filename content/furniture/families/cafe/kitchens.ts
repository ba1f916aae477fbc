/*
 * Assembles cafe kitchen furniture: runs of cabinets, an island, a bar and a cart. All but the
 * coffee bar go through `worktop`, which states the height of the usable surface and lifts the
 * things on top to it, so a y of 0 there means the worktop and not the ground. Cabinet runs are
 * counted in `UNIT` steps, while the parts above them take a plain width or their own count, and
 * the caller has to keep the two equal.
 */
import { box } from '#content/furniture/kit/boxes.ts';
import { type Finish, paint } from '#content/furniture/kit/materials.ts';
import { rectangle, roundedRectangle } from '#content/furniture/kit/outlines.ts';
import {
  BRASS,
  CLAY,
  INK,
  OAK,
  PINE,
  PLASTER,
  SAGE,
  SAND,
  STONE,
} from '#content/furniture/kit/palette.ts';
import { decal, plate } from '#content/furniture/kit/plates.ts';
import { group, type Parts, row, type Solid } from '#content/furniture/kit/solid.ts';
import { tube } from '#content/furniture/kit/tubes.ts';
import {
  cup,
  fruitBowl,
  jar,
  mug,
  storageBox,
  vase,
} from '#content/furniture/parts/accessories.ts';
import {
  espressoMachine,
  grinder,
  kettle,
  microwave,
  pastryCase,
  sink,
} from '#content/furniture/parts/appliances.ts';
import { smallPlant } from '#content/furniture/parts/foliage.ts';
import {
  drawerFronts,
  front,
  grid,
  horseshoeLine,
  natural,
  reeding,
  tableTop,
} from '#content/furniture/parts/joinery.ts';
import { CASTOR_HEIGHT, castor, squareLegs } from '#content/furniture/parts/legs.ts';
import { type Design, family, type Kind, withSurface } from '#content/furniture/piece.ts';

const WORKTOP = 0.9;
const UNIT = 0.6;
const DEPTH = 0.6;

/** Base cabinets under a worktop; every third has drawers. */
function baseUnits(count: number, finish: Finish, top: Finish): Solid {
  const width = count * UNIT;
  // The heights stack up: plinth to 0.1, carcass to 0.87, then 0.03 of top to reach `WORKTOP`. The
  // test on `index` gives three drawers to the second unit and, in a run of five, to the fifth.
  return group(
    box(INK, width - 0.04, 0.1, DEPTH - 0.1, 0).at(0, 0, 0.03),
    box(finish, width, 0.77, DEPTH - 0.04).at(0, 0.1, 0.01),
    row(count, UNIT, (index) =>
      drawerFronts(finish, BRASS, UNIT, 0.76, index % 3 === 1 ? 3 : 1),
    ).at(0, 0.105, 0.03 - DEPTH / 2),
    box(top, width + 0.02, 0.03, DEPTH + 0.02).up(WORKTOP - 0.03),
  );
}

/**
 * A width of 2.4 gives 24 columns; rounding absorbs the floating-point error of the division.
 * Three levels of 0.2 fill the 0.6 board. With three levels, `column * 3 + level * 7` comes out
 * different for every tile. The tiles lie 0.002 in front of the board.
 */
const tiledBack = (width: number, finish: Finish): Solid =>
  group(
    box(PLASTER, width, 0.6, 0.014, 0),
    grid([Math.round(width / 0.1), 3], [0.1, 0.2], (column, level) =>
      decal(natural(finish, column * 3 + level * 7), rectangle(0.093, 0.193)).up(0.1),
    ).at(0, 0, -0.009),
  ).at(0, WORKTOP, DEPTH / 2);

const crockeryShelf = (width: number): Solid =>
  group(
    box(OAK, width, 0.03, 0.22),
    group(
      row(4, 0.1, (index) => cup(index % 2 ? SAGE : PLASTER)).at(0.3 - width / 2, 0),
      jar(SAND, 0.16).at(0.1, 0),
      jar(PLASTER, 0.11).at(0.23, 0),
      smallPlant(CLAY, 5).at(width / 2 - 0.16, 0, -0.04),
    ).up(0.03),
  ).at(0, WORKTOP + 0.6, DEPTH / 2 - 0.103);

/**
 * The bottom is at 1.5, where the tiles end. Half the 0.32 depth added to z 0.147 gives 0.307,
 * flush with the rear of the tiled board; the crockery shelf reaches the same plane with its own
 * offset.
 */
const wallUnits = (count: number, finish: Finish): Solid =>
  group(
    box(finish, count * UNIT, 0.62, 0.32),
    front(finish, UNIT, 0.62).row(count, UNIT).at(0, 0, -0.16),
  ).at(0, WORKTOP + 0.6, DEPTH / 2 - 0.153);

const worktop = (units: Parts, ...onTop: Parts[]): Design =>
  withSurface(WORKTOP, units, group(onTop).up(WORKTOP));

/**
 * The base is centred on z 0.12 under a top centred on 0, so the top overhangs by 0.29 in front
 * and by 0.05 behind.
 */
const island = (): Design =>
  worktop(
    [
      box(INK, 1.9, 0.06, 0.56, 0).at(0, 0, 0.12),
      plate(OAK, roundedRectangle(2, 0.66, 0.2, 5), 0.81).at(0, 0.06, 0.12),
      reeding(OAK, horseshoeLine(2, 0.66, 0.2).slice(1, -1), 0.81).at(0, 0.06, 0.12),
      tableTop(PLASTER, roundedRectangle(2.2, 1, 0.22, 6), WORKTOP),
    ],
    fruitBowl().at(0.5, 0, 0.1),
    vase(PINE, 'bottle', 0.26).at(0.76, 0, 0.22),
  );

function coffeeBar(): Design {
  const line = horseshoeLine(2.8, 0.72, 0.12);
  // The bar's surface is at 1 instead of `WORKTOP`, so the stated height, the table top and the
  // final lift must change together. The foot rail ends at z -0.36, the front of the 0.72 deep
  // body, so its brackets meet the wood.
  return withSurface(
    1,
    box(INK, 2.7, 0.08, 0.62, 0),
    plate(PINE, line, 0.89).up(0.08),
    reeding(PINE, line, 0.89, 0.06).up(0.08),
    tableTop(OAK, roundedRectangle(2.9, 0.82, 0.14), 1),
    tube(
      BRASS,
      [
        [-1.2, 0.2, -0.36],
        [-1.2, 0.2, -0.46],
        [1.2, 0.2, -0.46],
        [1.2, 0.2, -0.36],
      ],
      0.014,
      { bend: 0.05 },
    ),
    group(
      espressoMachine(PLASTER).yaw(180).at(-0.8, 0, 0.08),
      grinder().yaw(180).at(-0.38, 0, 0.1),
      pastryCase().at(0.85, 0),
    ).up(1),
  );
}

/**
 * The boards are 0.024 thick, so their tops lie at 0.184, 0.524 and 0.9: the heights used for the
 * storage boxes, the row of jars and mugs, and the worktop.
 */
const coffeeCart = (): Design =>
  worktop(
    [
      castor().at(0.42, 0, 0.2).fourCorners(),
      squareLegs(INK, 0.46, 0.23, 0.81, 0.024).up(CASTOR_HEIGHT),
      [0.16, 0.5, WORKTOP - 0.024].map((y) => box(OAK, 0.98, 0.024, 0.52).up(y)),
      storageBox(SAND, 0.36, 0.22).row(2, 0.42).up(0.184),
      row(6, 0.13, (index) => (index < 2 ? jar(SAGE, 0.15) : mug(PLASTER))).at(0, 0.524, -0.12),
    ],
    espressoMachine(CLAY).at(-0.14, 0),
    grinder().at(0.3, 0, 0.05),
  );

/**
 * The machines and tableware spread this record and override some fields, so a change here reaches
 * them too. They read it while loading, so this module must not import from them in turn.
 */
export const KITCHEN: Kind = {
  category: 'cafe',
  subcategory: 'kitchen',
  entityType: 'cabinet',
  rooms: ['social'],
  styles: ['cafe'],
};

export const KITCHENS = [
  ...family(KITCHEN, [
    [
      'CF-001',
      'Kitchenette',
      'مطبخ صغير',
      worktop(
        [baseUnits(4, SAGE, PLASTER), tiledBack(2.4, paint('#c5cdc0')), crockeryShelf(2.4)],
        espressoMachine(INK).at(-0.7, 0, 0.04),
        fruitBowl().at(0.1, 0),
        sink().at(0.8, 0),
      ),
    ],
    [
      'CF-002',
      'Kitchen with wall cabinets',
      'مطبخ بخزائن علوية',
      worktop(
        [baseUnits(5, PINE, OAK), tiledBack(3, SAND), wallUnits(5, PLASTER)],
        microwave().at(-1.1, 0, 0.08),
        kettle(PLASTER).at(-0.45, 0, 0.1),
        sink().at(0.55, 0),
        jar(CLAY, 0.16).row(2, 0.13).at(1.22, 0, 0.16),
      ),
    ],
    [
      'CF-003',
      'Sink unit',
      'وحدة حوض غسيل',
      worktop(baseUnits(2, PLASTER, OAK), sink().at(-0.25, 0)),
    ],
    ['CF-004', 'Counter unit', 'وحدة مطبخ بسطح عمل', worktop(baseUnits(3, OAK, STONE))],
    ['CF-005', 'Kitchen island', 'جزيرة مطبخ', island()],
    ['CF-006', 'Coffee bar', 'ركن القهوة', coffeeBar()],
    ['CF-007', 'Coffee cart', 'عربة قهوة', coffeeCart()],
  ]),
];
