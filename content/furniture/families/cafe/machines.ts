/*
 * Models the upright cafe appliances and lists them with the countertop ones, which come ready
 * made from the shared parts. The drinks cooler and the vending machine share `displayCabinet`,
 * which asks a callback for the item at a given column and level. Fronts face negative z, and flat
 * markings sit about 0.002 before the surface they lie on, so the two do not flicker.
 */
import { box } from '#content/furniture/kit/boxes.ts';
import { cyclic, times } from '#content/furniture/kit/lists.ts';
import { type Finish, GLASS, GLOW } from '#content/furniture/kit/materials.ts';
import { circle, rectangle, roundedRectangle } from '#content/furniture/kit/outlines.ts';
import {
  BLUSH,
  CLAY,
  FOG,
  INK,
  MOSS,
  OCHRE,
  PINE,
  PLASTER,
  SAGE,
  SAND,
  SKY,
  SLATE,
  STEEL,
} from '#content/furniture/kit/palette.ts';
import { decal, panel, plate } from '#content/furniture/kit/plates.ts';
import { group, row, type Solid } from '#content/furniture/kit/solid.ts';
import { frontPath, tube } from '#content/furniture/kit/tubes.ts';
import { profile, turned } from '#content/furniture/kit/turned.ts';
import { jar } from '#content/furniture/parts/accessories.ts';
import {
  espressoMachine,
  grinder,
  microwave,
  pastryCase,
} from '#content/furniture/parts/appliances.ts';
import { frame, grid } from '#content/furniture/parts/joinery.ts';
import { family } from '#content/furniture/piece.ts';
import { KITCHEN } from './kitchens.ts';

/**
 * The lower door ends at 0.62 and the upper starts at 0.635, leaving a 0.015 gap with a handle
 * about 0.1 to either side of it. The small steel blocks reach from inside the door face at z
 * -0.35 out to the handles at -0.37.
 */
const fridge = (): Solid =>
  group(
    box(INK, 0.56, 0.05, 0.54, 0),
    box(SAGE, 0.62, 1.72, 0.58, 0.03).up(0.04),
    box(SAGE, 0.61, 0.56, 0.07, 0.028).at(0, 0.06, -0.315),
    box(SAGE, 0.61, 1.11, 0.07, 0.028).at(0, 0.635, -0.315),
    [0.52, 0.74].map((y) => tube(STEEL, frontPath(-0.37, [-0.25, -0.05], [y]), 0.012)),
    [0.52, 0.74].map((y) => box(STEEL, 0.03, 0.024, 0.04).at(-0.24, y - 0.012, -0.355)),
  );

/** A lit cabinet with a glass door and shelves of goods. */
function displayCabinet(
  shell: Finish,
  width: number,
  goods: (column: number, level: number) => Solid,
  columns: number,
): Solid {
  // Shelves start at 0.42 and repeat every 0.33; the goods use the same step and start 0.012
  // higher, on the shelf's upper face. Keep both steps and the count of four in line. Columns
  // share the width less 0.14: 0.64 with six columns gives about 0.083 each, enough for a bottle
  // 0.064 across.
  return group(
    box(shell, width, 0.36, 0.6, 0.012),
    frame(shell, width, 1.5, 0.045, 0.6).at(0, 0.35, 0.3),
    box(PLASTER, width - 0.06, 1.46, 0.3, 0).at(0, 0.37, 0.14),
    times(4, (level) => box(FOG, width - 0.08, 0.012, 0.26, 0).at(0, 0.42 + level * 0.33, -0.14)),
    grid([columns, 4], [(width - 0.14) / columns, 0.33], goods).at(0, 0.432, -0.19),
    box(GLOW, width - 0.12, 0.02, 0.04, 0).at(0, 1.78, -0.24),
    box(GLASS, width - 0.08, 1.42, 0.008, 0).at(0, 0.39, -0.29),
    decal(INK, roundedRectangle(width - 0.2, 0.13, 0.02, 2)).at(0, 0.18, -0.302),
  );
}

const GOODS = [CLAY, MOSS, OCHRE, SKY, BLUSH];
/**
 * Colour changes after three columns, so a shelf of six shows two groups, and each level starts
 * one colour further on.
 */
const bottle = (column: number, level: number): Solid =>
  turned(
    cyclic(GOODS, level + Math.floor(column / 3)),
    profile([0.032, 0.032, 0.012, 0.012, 0], [0, 0.13, 0.18, 0.22]),
    7,
  );
/**
 * Four columns step through five colours, so no colour repeats within a shelf; the shelf above
 * starts two colours on.
 */
const packet = (column: number, level: number): Solid =>
  group(
    box(cyclic(GOODS, level * 2 + column), 0.11, 0.17, 0.04, 0),
    decal(PLASTER, circle(0.06, 8)).at(0, 0.09, -0.022).fine(),
  );

/**
 * The control column spans x 0.37 to 0.59 and so laps 0.01 into the cabinet, whose side is at
 * 0.38. Its height of 1.85 equals the cabinet's 0.35 plus 1.5.
 */
const vendingMachine = (): Solid =>
  group(
    displayCabinet(CLAY, 0.76, packet, 4),
    group(
      box(CLAY, 0.22, 1.85, 0.6, 0.012),
      decal(INK, rectangle(0.14, 0.1)).at(0, 1.42, -0.302),
      grid([3, 4], [0.045, 0.045], () => decal(PLASTER, circle(0.03, 8))).at(0, 1.14, -0.302),
      decal(INK, rectangle(0.09, 0.015)).at(0, 1, -0.302),
    ).at(0.48, 0),
  );

/**
 * The bottle stands on the body's top at 1. The dip from 0.135 to 0.125 and back forms a groove
 * round it.
 */
const waterCooler = (): Solid =>
  group(
    plate(PLASTER, roundedRectangle(0.32, 0.32, 0.05), 1, { bevel: 0.015 }),
    panel(SLATE, roundedRectangle(0.2, 0.26, 0.03), 0.004).at(0, 0.76, -0.16),
    row(2, 0.08, (index) => box(index ? CLAY : SKY, 0.03, 0.05, 0.04)).at(0, 0.8, -0.18),
    box(STEEL, 0.2, 0.02, 0.07).at(0, 0.62, -0.19),
    turned(
      SKY,
      profile(
        [0.04, 0.05, 0.13, 0.135, 0.125, 0.135, 0.135, 0.11, 0],
        [0, 0.04, 0.1, 0.2, 0.22, 0.24, 0.37, 0.41, 0.415],
      ),
      20,
    ).up(1),
  );

export const MACHINES = [
  ...family({ ...KITCHEN, subcategory: 'appliance' }, [
    ['CF-008', 'Refrigerator', 'ثلاجة', fridge()],
    ['CF-009', 'Drinks cooler', 'ثلاجة مشروبات', displayCabinet(INK, 0.64, bottle, 6)],
    ['CF-010', 'Vending machine', 'آلة بيع ذاتي', vendingMachine()],
    ['CF-011', 'Water cooler', 'برّادة ماء', waterCooler()],
  ]),
  ...family({ ...KITCHEN, subcategory: 'appliance', entityType: 'decoration', mount: 'surface' }, [
    ['CF-012', 'Espresso machine', 'آلة إسبريسو', espressoMachine(PINE)],
    [
      'CF-013',
      'Coffee grinder',
      'مطحنة قهوة',
      group(grinder(), jar(SAND, 0.13).at(0.15, 0, -0.02)),
    ],
    ['CF-014', 'Microwave', 'فرن ميكروويف', microwave()],
    ['CF-015', 'Pastry display', 'واجهة معجنات', pastryCase()],
  ]),
];
