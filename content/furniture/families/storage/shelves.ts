/*
 * Builds shelves, most of them through shelving, which derives the outer size from a grid of
 * compartments and then adds uprights, boards and contents. A Filling decides what stands in a
 * compartment from its column and level, so variety comes from arithmetic on the position. The
 * ladder and wall shelves are put together by hand with the same dressing. SHELF also serves as
 * the base kind for the cabinets.
 */
import { box } from '#content/furniture/kit/boxes.ts';
import { cyclic, stepwise, times } from '#content/furniture/kit/lists.ts';
import type { Finish } from '#content/furniture/kit/materials.ts';
import {
  BRASS,
  CLAY,
  DENIM,
  FOG,
  GREY,
  INK,
  OAK,
  PINE,
  PLASTER,
  SAGE,
  SAND,
  WALNUT,
} from '#content/furniture/kit/palette.ts';
import { group, type Parts, row, type Solid } from '#content/furniture/kit/solid.ts';
import { rod } from '#content/furniture/kit/tubes.ts';
import { binders, books, shelfDressing, storageBox } from '#content/furniture/parts/accessories.ts';
import { grid, knob, natural } from '#content/furniture/parts/joinery.ts';
import { type Design, family, type Kind, onWall, withSurface } from '#content/furniture/piece.ts';
import type { Vec2 } from '#content/shared/vector.ts';

/**
 * Thickness of the boards and of closed sides.
 */
const BOARD = 0.024;
const SHELF_DEPTH = 0.34;
/**
 * From one board to the next; the clear height is 0.37 - 0.024 = 0.346, which the contents must
 * fit.
 */
const SHELF_SPACING = 0.37;

/**
 * Column and level count from zero, with level 0 at the bottom. The width is that of the whole
 * bay, uprights included, and a false result leaves the compartment empty.
 */
type Filling = (column: number, level: number, width: number) => Parts;

/**
 * Different positions can share a seed: column 2 on level 0 and column 0 on level 3 both add 6.
 */
const mixed =
  (seed: number): Filling =>
  (column, level, width) =>
    shelfDressing(width, seed + column * 3 + level * 2);
/**
 * In a case of 2 by 5, two compartments are dressed with mixed objects: column 0 on level 4 and
 * column 1 on level 1. The others hold a run of books 0.12, 0.24 or 0.36 shorter than the bay, so
 * a bay must be wider than 0.36.
 */
const library: Filling = (column, level, width) =>
  (column + level * 2) % 5 === 3
    ? shelfDressing(width, column * 2 + 1)
    : books(width - 0.12 - ((column + level) % 3) * 0.12, column * 9 + level);
/**
 * Ignores the bay width: the two boxes span 0.68, so narrower bays will not hold them. Higher
 * levels get 6 to 10 binders.
 */
const files: Filling = (column, level) =>
  level === 0
    ? storageBox(SAND, 0.32, 0.27).row(2, 0.36)
    : binders(10 - ((level * 3 + column) % 5), cyclic([PINE, SAGE, CLAY, DENIM], level + column));

interface ShelfForm {
  cells: Vec2;
  /**
   * Width of one column, measured between the centres of its uprights.
   */
  bay: number;
  finish: Finish;
  /** Thin posts in place of closed sides. */
  posts?: Finish;
  back?: Finish;
  /** Closes the lowest compartments. */
  doors?: Finish;
  /**
   * Not called for the lowest level when doors are given.
   */
  filling: Filling;
}

function shelving({ cells, bay, finish, posts, back, doors, filling }: ShelfForm): Design {
  const [columns, levels] = cells;
  const [width, lift] = [columns * bay, posts ? 0.12 : 0.05];
  // Counts a closing board above the top compartment: five levels on posts make 0.12 + 5 * 0.37 +
  // 0.024 = 1.994.
  const height = lift + levels * SHELF_SPACING + BOARD;
  // Closed sides are slightly taller and deeper than the boards, so their faces do not fall in the
  // same plane and flicker.
  const upright = posts
    ? box(posts, 0.02, height, 0.02, 0.003)
        .at(0, 0, SHELF_DEPTH / 2)
        .frontAndBack()
    : box(finish, BOARD, height + 0.002, SHELF_DEPTH + 0.006);
  // A solid block in place of contents; its front lies at 0.01 - SHELF_DEPTH / 2, which is where
  // the knob goes.
  const door = (lacquer: Finish) => [
    box(lacquer, bay - 0.03, SHELF_SPACING - BOARD - 0.006, SHELF_DEPTH - 0.02),
    knob(BRASS).at(0, 0.27, 0.01 - SHELF_DEPTH / 2),
  ];
  return withSurface(
    height,
    upright.row(columns + 1, bay),
    !posts && box(finish, width, lift, SHELF_DEPTH - 0.04, 0),
    back && box(back, width, height - 0.02, 0.01, 0).at(0, 0.01, SHELF_DEPTH / 2 - 0.005),
    stepwise(levels, (_, level) =>
      box(natural(finish, level), width, BOARD, SHELF_DEPTH).up(lift + level * SHELF_SPACING),
    ),
    grid(cells, [bay, SHELF_SPACING], (column, level) =>
      doors && level === 0 ? door(doors) : filling(column, level, bay),
    ).up(lift + BOARD),
  );
}

const ladderShelf = (): Solid =>
  group(
    group(
      rod(OAK, [0.36, -0.003, -0.44], [0.36, 1.85, -0.03], 0.017),
      rod(OAK, [0.36, 0, 0], [0.36, 1.85, 0], 0.017),
    ).bothSides(),
    times(4, (level) => {
      // Depth shrinks from 0.42 to 0.195. Offsetting by half of it keeps the rear edges in line at
      // z = 0.01, while the front edges step back with the leaning rails.
      const depth = 0.42 - level * 0.075;
      return group(
        box(OAK, 0.72, 0.02, depth),
        shelfDressing(0.6, cyclic([4, 0, 1, 6], level)).up(0.02),
      ).at(0, 0.2 + level * 0.4, 0.01 - depth / 2);
    }),
  );

/**
 * Boards are 0.24 deep and shifted by -0.12, which puts their rear edge at z = 0.
 */
const wallShelves = (): Design =>
  onWall(
    1.25,
    times(2, (level) =>
      group(
        box(OAK, 1.2, 0.028, 0.24),
        box(BRASS, 0.014, 0.09, 0.16, 0).at(0.45, -0.09, 0.04).bothSides(),
        row(2, 0.58, (column) => shelfDressing(0.56, 1 + level * 4 + column)).at(0, 0.028, -0.01),
      ).at(0, level * 0.42, -0.12),
    ),
  );

export const SHELF: Kind = {
  category: 'storage',
  subcategory: 'shelf',
  entityType: 'cabinet',
  rooms: ['workspace', 'department', 'executive', 'focus'],
};

export const SHELVES = [
  ...family(SHELF, [
    [
      'ST-001',
      'Open shelving',
      'رفوف مفتوحة',
      shelving({
        cells: [2, 5],
        bay: 0.65,
        finish: OAK,
        posts: INK,
        doors: SAGE,
        filling: mixed(0),
      }),
    ],
    [
      'ST-002',
      'Walnut bookcase',
      'مكتبة من خشب الجوز',
      shelving({ cells: [2, 5], bay: 0.6, finish: WALNUT, back: WALNUT, filling: library }),
    ],
    [
      'ST-003',
      'Low cube shelf',
      'رف مكعبات منخفض',
      shelving({ cells: [4, 2], bay: 0.4, finish: OAK, filling: mixed(1) }),
    ],
    [
      'ST-007',
      'Library wall',
      'جدار مكتبة',
      shelving({
        cells: [3, 6],
        bay: 0.75,
        finish: OAK,
        back: PINE,
        doors: OAK,
        filling: mixed(3),
      }),
    ],
    [
      'ST-008',
      'Archive shelving',
      'رفوف أرشيف',
      shelving({ cells: [1, 5], bay: 0.85, finish: FOG, posts: GREY, filling: files }),
    ],
    ['ST-009', 'Ladder shelf', 'رف على شكل سلّم', ladderShelf()],
    [
      'ST-016',
      'Room-divider shelf',
      'رف فاصل للمساحات',
      shelving({
        cells: [4, 4],
        bay: 0.42,
        finish: PLASTER,
        // Fills alternate compartments like a chequerboard, 8 of 16; the rest stay open, and with
        // no back panel one can see through.
        filling: (column, level, width) =>
          (column + level) % 2 === 0 && mixed(0)(column, level * 2, width),
      }),
    ],
  ]),
  ...family({ ...SHELF, mount: 'wall' }, [
    ['ST-017', 'Wall shelves', 'رفوف جدارية', wallShelves()],
  ]),
];
