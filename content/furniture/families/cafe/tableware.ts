/*
 * Builds small table sets and a wall menu board for the cafe. The coffee and tea sets go through
 * `tray`, which raises its contents to the tray's upper face, so they are placed as if on a table
 * at y 0. Repeated parts are laid out by formulas on their index, which gives the same result on
 * every load.
 */
import { box } from '#content/furniture/kit/boxes.ts';
import { times } from '#content/furniture/kit/lists.ts';
import { type Finish, paint } from '#content/furniture/kit/materials.ts';
import {
  circle,
  type Outline,
  rectangle,
  roundedRectangle,
} from '#content/furniture/kit/outlines.ts';
import {
  BARK,
  BLUSH,
  BRASS,
  CLAY,
  INK,
  OAK,
  OCHRE,
  PINE,
  PLASTER,
  SAND,
} from '#content/furniture/kit/palette.ts';
import { decal, plate } from '#content/furniture/kit/plates.ts';
import { group, type Parts, row, type Solid } from '#content/furniture/kit/solid.ts';
import { hoop } from '#content/furniture/kit/tubes.ts';
import { ball, cylinder } from '#content/furniture/kit/turned.ts';
import { bowl, cup, dallah, fruitBowl, mug } from '#content/furniture/parts/accessories.ts';
import { kettle } from '#content/furniture/parts/appliances.ts';
import { frame } from '#content/furniture/parts/joinery.ts';
import { trumpetFoot } from '#content/furniture/parts/legs.ts';
import { type Design, family, onWall } from '#content/furniture/piece.ts';
import { KITCHEN } from './kitchens.ts';

const tray = (finish: Finish, outline: Outline, ...things: Parts[]): Solid =>
  group(
    plate(finish, outline, 0.008),
    hoop(finish, outline, 0.008).up(0.012),
    group(things).up(0.008),
  );

/**
 * The cups are moved out to radius 0.15 first and turned afterwards, so they spread along an arc
 * at 5, 31 and 57 degrees; turning first would spin them in place.
 */
const arabicCoffeeSet = (): Solid =>
  tray(
    BRASS,
    circle(0.44),
    dallah().at(0.03, 0, 0.07),
    times(3, (index) =>
      cup(PLASTER)
        .sized(0.7)
        .at(0, 0, -0.15)
        .yaw(index * 26 + 5),
    ),
    group(
      bowl(PLASTER, 0.062),
      ball(paint('#5a3523'), 0.01, 6).sized(1, 1, 2).pitch(-25).at(0, 0.034, 0.03).around(7),
    ).at(0.11, 0, -0.09),
  );

const teaTray = (): Solid =>
  tray(
    OAK,
    roundedRectangle(0.5, 0.3, 0.04),
    kettle(PINE).at(-0.07, 0, 0.03),
    mug(PLASTER).at(0.13, 0, -0.08),
    mug(CLAY).at(0.16, 0, 0.06),
  );

/**
 * The plate's top is at 0.09 + 0.012 = 0.102. Layers are 0.024 thick but step by 0.023, so each
 * sinks 0.001 into the one below and no seam opens. The last ends at 0.195, just under the ring of
 * balls.
 */
const cakeStand = (): Solid =>
  group(
    trumpetFoot(PLASTER, 0.08, 0.09),
    cylinder(PLASTER, 0.16, 0.012, 24).up(0.09),
    [BARK, SAND, BARK, BLUSH].map((layer, index) =>
      cylinder(layer, 0.115, 0.024, 24).up(0.102 + index * 0.023),
    ),
    ball(CLAY, 0.013, 10).at(0.085, 0.203).around(8),
  );

const menuBoard = (): Design =>
  onWall(
    1.45,
    frame(OAK, 1.2, 0.8, 0.03, 0.03),
    box(INK, 1.16, 0.76, 0.016, 0).at(0, 0.02, -0.008),
    group(
      row(2, 0.56, (column) => [
        decal(OCHRE, rectangle(0.22, 0.035)).at(-0.11, 0.68),
        times(6, (line) => {
          // The remainder keeps widths from 0.18 to below 0.33 and makes the lines uneven: the
          // first column starts 0.18, 0.25, 0.32, 0.24. The second column is the same series one
          // step ahead.
          const width = 0.18 + (((line + column) * 0.07) % 0.15);
          // Adding half the width to -0.22 aligns the left edges with the heading. Even the
          // longest line ends before 0.11, clear of the short mark that begins at 0.18.
          return group(
            decal(PLASTER, rectangle(width, 0.016)).at(width / 2 - 0.22, 0),
            decal(PLASTER, rectangle(0.04, 0.016)).at(0.2, 0),
          ).up(0.57 - line * 0.085);
        }),
      ]),
    ).at(0, 0, -0.018),
  );

export const TABLEWARE = [
  ...family(
    {
      ...KITCHEN,
      subcategory: 'tableware',
      entityType: 'decoration',
      mount: 'surface',
      styles: ['cafe', 'gulf', 'majlis'],
    },
    [
      ['CF-016', 'Arabic coffee set', 'طقم قهوة عربية', arabicCoffeeSet()],
      ['CF-017', 'Tea tray', 'صينية شاي', teaTray()],
      ['CF-018', 'Fruit bowl', 'وعاء فاكهة', fruitBowl()],
      ['CF-019', 'Cake stand', 'حامل كعك', cakeStand()],
    ],
  ),
  ...family({ ...KITCHEN, subcategory: 'menu', entityType: 'decoration', mount: 'wall' }, [
    ['CF-020', 'Menu board', 'لوحة قائمة المشروبات', menuBoard()],
  ]),
];
