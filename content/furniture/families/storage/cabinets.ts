/*
 * Builds the floor-standing storage pieces: cabinets, lockers, a trolley, a coat stand and
 * recycling bins. cabinet starts from an overall size and divides it into doors, whose look comes
 * from FRONTS, while lockers starts from the size of one cell and works outwards. In both, the
 * doors hang at -depth / 2, so the front faces negative z. The common category and rooms come from
 * SHELF, and the rows override what differs.
 */
import { box } from '#content/furniture/kit/boxes.ts';
import { cyclic, times } from '#content/furniture/kit/lists.ts';
import { type Finish, felt } from '#content/furniture/kit/materials.ts';
import { circle, rectangle, roundedRectangle } from '#content/furniture/kit/outlines.ts';
import {
  BRASS,
  CANE,
  CLAY,
  DENIM,
  HUE,
  INK,
  MOSS,
  OAK,
  OCHRE,
  PINE,
  PLASTER,
  SAGE,
  SAND,
  STEEL,
  WALNUT,
} from '#content/furniture/kit/palette.ts';
import { decal, inlay, plate } from '#content/furniture/kit/plates.ts';
import { group, type Parts, row, type Solid } from '#content/furniture/kit/solid.ts';
import { frontPath, rod, tube } from '#content/furniture/kit/tubes.ts';
import { ball } from '#content/furniture/kit/turned.ts';
import { bookStack, books, storageBox } from '#content/furniture/parts/accessories.ts';
import { plantedBed } from '#content/furniture/parts/beds.ts';
import { pillow } from '#content/furniture/parts/cushions.ts';
import { smallPlant } from '#content/furniture/parts/foliage.ts';
import {
  drawerFronts,
  frame,
  front,
  grid,
  knob,
  reededFace,
} from '#content/furniture/parts/joinery.ts';
import { castor, hoopLegs, radialLegs, splayedLegs } from '#content/furniture/parts/legs.ts';
import { type Design, family, withSurface } from '#content/furniture/piece.ts';
import type { Vec2, Vec3 } from '#content/shared/vector.ts';
import { SHELF } from './shelves.ts';

/**
 * Door styles by name, drawn with the lower edge at zero and the handle side at positive x.
 * satisfies checks the signatures but keeps the exact keys, which CabinetForm uses as its list of
 * allowed styles.
 */
const FRONTS = {
  // The reeds stop 0.01 short of the door's edge on all sides, hence the 0.02 off each measure and
  // the lift of 0.01.
  reeded: (finish, width, height) => [
    front(finish, width, height),
    reededFace(finish, width - 0.02, height - 0.02).at(0, 0.01, -0.017),
  ],
  // The knob sits 0.08 below the top of a low door but no higher than 1 on a tall one: a 0.65 door
  // has it at 0.57, a 1.85 door at 1.
  plain: (finish, width, height) => [
    front(finish, width, height),
    knob(BRASS).at(width / 2 - 0.05, Math.min(height - 0.08, 1), -0.018),
  ],
  // The cane is set 0.01 behind the frame, so the frame stands proud of it.
  cane: (finish, width, height) => [
    frame(finish, width - 0.008, height - 0.008, 0.045, 0.02).up(0.004),
    front(CANE, width, height).at(0, 0, 0.01),
    knob(BRASS).at(width / 2 - 0.028, height / 2, -0.02),
  ],
  // Aims at drawers about 0.3 high, with at least two: a front of 1.2 gives 4 and one of 0.85
  // gives 3.
  drawers: (finish, width, height) =>
    drawerFronts(finish, STEEL, width, height, Math.max(2, Math.round(height / 0.3))),
} satisfies Record<string, (finish: Finish, width: number, height: number) => Parts>;

interface CabinetForm {
  /**
   * Width, height and depth, in that order; the height includes the legs or plinth.
   */
  size: Vec3;
  carcass: Finish;
  /**
   * The count is the number of doors, or stacks of drawers, side by side.
   */
  fronts: [keyof typeof FRONTS, Finish, count: number];
  /**
   * Without a finish here the cabinet stands on a dark plinth.
   */
  legs?: Finish;
}

/**
 * The extras are added after the cabinet in its own coordinates, so something standing on top must
 * be lifted by the full height, as the planter is.
 */
function cabinet(
  { size: [width, height, depth], carcass, fronts: [style, finish, count], legs }: CabinetForm,
  ...extras: Parts[]
): Design {
  // Taken off the carcass height below, so choosing legs does not make the piece taller.
  const lift = legs ? 0.17 : 0.06;
  // Leaves a margin of 0.02 at either end: three doors on a width of 1.6 are 0.52 each.
  const door = (width - 0.04) / count;
  // Odd doors are mirrored, which turns their knobs to the other side so that neighbours open as a
  // pair. The doors lose 0.04 in height and start 0.02 up, giving equal margins above and below.
  return withSurface(
    height,
    legs
      ? splayedLegs(legs, width / 2 - 0.08, depth / 2 - 0.05, lift, 0.02, 0.018)
      : box(INK, width - 0.05, lift, depth - 0.06, 0),
    box(carcass, width, height - lift, depth, 0.008).up(lift),
    row(count, door, (index) =>
      group(FRONTS[style](finish, door, height - lift - 0.04)).sized(index % 2 ? -1 : 1, 1, 1),
    ).at(0, lift + 0.02, -depth / 2),
    extras,
  );
}

/**
 * cells counts columns and levels; cell is the width and height of one door.
 */
function lockers(cells: Vec2, cell: Vec2, carcass: Finish, colours: readonly Finish[]): Design {
  // The carcass adds a border of 0.02 all round: 4 by 3 cells of 0.38 by 0.5 make 1.56 by 1.54,
  // before the plinth of 0.07.
  const [width, height, depth] = [cells[0] * cell[0] + 0.04, cells[1] * cell[1] + 0.04, 0.46];
  // Stepping by 2 per column and 3 per level scatters the colours. With seven of them, column 3 on
  // level 2 gives 12, which wraps round to entry 5.
  const door = (column: number, level: number) => [
    front(cyclic(colours, column * 2 + level * 3), ...cell),
    knob(BRASS).at(cell[0] / 2 - 0.05, cell[1] / 2, -0.018),
    decal(INK, rectangle(cell[0] * 0.45, 0.012))
      .at(0, cell[1] - 0.07, -0.02)
      .fine(),
  ];
  // The grid starts at 0.09, the plinth of 0.07 plus the lower border of 0.02.
  return withSurface(
    height + 0.07,
    box(INK, width - 0.04, 0.07, depth - 0.06, 0),
    box(carcass, width, height, depth).up(0.07),
    grid(cells, cell, door).at(0, 0.09, -depth / 2),
  );
}

/**
 * Contents rest on the trays, so their heights are the tray heights plus the thickness of 0.014:
 * 0.154, 0.464 and 0.754. Move a tray and its contents must move too.
 */
const trolley = (): Solid =>
  group(
    castor().at(0.3, 0, 0.16).fourCorners(),
    hoopLegs(CLAY, 0.33, 0.2, 0.86, 0.012).up(0.065),
    [0.14, 0.45, 0.74].map((y) =>
      group(
        box(CLAY, 0.66, 0.014, 0.34),
        frame(CLAY, 0.66, 0.35, 0.012, 0.05).pitch(90).at(0, 0, -0.175),
      ).up(y),
    ),
    storageBox(SAND, 0.26, 0.18).row(2, 0.3).up(0.154),
    books(0.45, 7).sized(0.9).up(0.464),
    bookStack(2, 5).at(-0.13, 0.754),
    smallPlant(PLASTER, 3).at(0.19, 0.754),
  );

/**
 * Six hooks stand 60 degrees apart at alternating heights. The bag is turned by 240 degrees to
 * hang from hook 4, whose tip is at 1.34 + 0.12 = 1.46, the same height as the top of the strap,
 * 0.8 + 0.66.
 */
const coatStand = (): Solid =>
  group(
    rod(OAK, [0, 0.3, 0], [0, 1.78, 0], 0.022, 0.018),
    radialLegs(OAK, 3, 0.28, 0, 0.45, 0.022),
    times(6, (index) =>
      group(rod(OAK, [0, 0, 0], [0, 0.12, 0.15], 0.01), ball(OAK, 0.018, 8).at(0, 0.12, 0.15))
        .up(index % 2 ? 1.58 : 1.34)
        .yaw(index * 60),
    ),
    group(
      pillow(felt(HUE.sand), 0.32, 0.36, 0.08),
      tube(felt(HUE.cognac), frontPath(0, [-0.08, 0, 0.08], [0.33, 0.66, 0.33]), 0.006, {
        bend: 0.04,
        sides: 4,
      }),
    )
      .at(0, 0.8, 0.11)
      .yaw(240),
  );

const recyclingStation = (): Solid =>
  row(3, 0.38, (index) => {
    const colour = cyclic([MOSS, DENIM, OCHRE], index);
    // Colour and opening share the index, so both lists need as many entries as there are bins to
    // keep them distinct.
    const opening = cyclic(
      [circle(0.16), roundedRectangle(0.22, 0.05, 0.02), roundedRectangle(0.2, 0.16, 0.03)],
      index,
    );
    // The opening and the badge sit 0.002 outside the lid's top at 0.84 and the body's front at
    // -0.19, which keeps them from being buried in the surface.
    return [
      plate(PLASTER, roundedRectangle(0.36, 0.38, 0.05), 0.78),
      plate(colour, roundedRectangle(0.365, 0.385, 0.05), 0.06, { bevel: 0.012 }).up(0.78),
      inlay(INK, opening).up(0.842),
      decal(colour, circle(0.13)).at(0, 0.58, -0.192),
    ];
  });

export const CABINETS = [
  ...family({ ...SHELF, subcategory: 'cabinet' }, [
    [
      'ST-004',
      'Reeded oak sideboard',
      'خزانة جانبية مضلّعة من البلوط',
      cabinet({ size: [1.6, 0.72, 0.44], carcass: OAK, fronts: ['reeded', OAK, 3], legs: INK }),
    ],
    [
      'ST-005',
      'Cane-front credenza',
      'خزانة جانبية بأبواب خيزران',
      cabinet({
        size: [1.9, 0.76, 0.45],
        carcass: WALNUT,
        fronts: ['cane', WALNUT, 4],
        legs: WALNUT,
      }),
    ],
    [
      'ST-006',
      'Low office cabinet',
      'خزانة مكتبية منخفضة',
      cabinet({ size: [1.2, 0.75, 0.42], carcass: OAK, fronts: ['plain', SAGE, 2] }),
    ],
    [
      'ST-012',
      'Filing cabinet',
      'خزانة ملفات',
      cabinet({ size: [0.48, 1.3, 0.58], carcass: SAGE, fronts: ['drawers', SAGE, 1] }),
    ],
    [
      'ST-013',
      'Tall cupboard',
      'خزانة طويلة',
      cabinet({ size: [1, 1.95, 0.46], carcass: OAK, fronts: ['plain', PLASTER, 2] }),
    ],
    [
      'ST-014',
      'Wide drawer chest',
      'خزانة أدراج عريضة',
      cabinet({ size: [1.5, 0.95, 0.5], carcass: PLASTER, fronts: ['drawers', OAK, 2] }),
    ],
    [
      'ST-015',
      'Cabinet with planter',
      'خزانة بحوض نباتات',
      cabinet(
        { size: [1.6, 1.05, 0.44], carcass: PLASTER, fronts: ['plain', PLASTER, 4] },
        plantedBed(1.5, 0.34, 'leafy', 3).up(1.052),
      ),
    ],
  ]),
  ...family({ ...SHELF, subcategory: 'lockers' }, [
    [
      'ST-010',
      'Personal lockers',
      'خزائن شخصية',
      lockers([4, 3], [0.38, 0.5], OAK, [PLASTER, SAGE, PLASTER, CLAY, SAGE, PLASTER, SAND]),
    ],
    [
      'ST-011',
      'Tall lockers',
      'خزائن ملابس طويلة',
      lockers([3, 2], [0.36, 0.88], PINE, [PINE, MOSS, PINE]),
    ],
  ]),
  ...family({ ...SHELF, subcategory: 'utility', rooms: ['workspace', 'lobby', 'social'] }, [
    ['ST-018', 'Supply trolley', 'عربة مستلزمات', trolley()],
    ['ST-019', 'Coat stand', 'علّاقة معاطف', coatStand()],
    ['ST-020', 'Recycling station', 'حاويات فرز النفايات', recyclingStation()],
  ]),
];
