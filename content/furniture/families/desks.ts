/*
 * Builds the desk designs of the catalogue and lists them with ids and names in English and
 * Arabic. A DeskForm record goes through desk, which joins a top, a base, equipment and optional
 * extras; cornerDesk wraps that result with a side unit, while benchDesk and the pedestal are put
 * together on their own. The sitter's side is negative z, so screens and shelves stand at positive
 * z. Heights depend on TABLE_HEIGHT and UNDER_TOP, which must agree between tops, bases and
 * whatever rests on them. All designs are built once, when the module loads.
 */
import { box } from '#content/furniture/kit/boxes.ts';
import { type Finish, felt } from '#content/furniture/kit/materials.ts';
import { oval, roundedRectangle } from '#content/furniture/kit/outlines.ts';
import {
  FOG,
  HUE,
  INK,
  OAK,
  PLASTER,
  SAGE,
  SLATE,
  TEAK,
  WALNUT,
} from '#content/furniture/kit/palette.ts';
import { inlay, plate } from '#content/furniture/kit/plates.ts';
import { group, type Parts, type Solid } from '#content/furniture/kit/solid.ts';
import { rod } from '#content/furniture/kit/tubes.ts';
import { bookStack, books, storageBox } from '#content/furniture/parts/accessories.ts';
import { DESK_BASES, UNDER_TOP } from '#content/furniture/parts/desk-bases.ts';
import { keyboardAndMouse, laptop, monitors } from '#content/furniture/parts/electronics.ts';
import {
  board,
  drawerFronts,
  drawerUnit,
  surround,
  TABLE_HEIGHT,
  tableTop,
} from '#content/furniture/parts/joinery.ts';
import { CASTOR_HEIGHT, castor, hoopLegs } from '#content/furniture/parts/legs.ts';
import { type Design, family, type Kind, patch, withSurface } from '#content/furniture/piece.ts';
import type { Vec2 } from '#content/shared/vector.ts';

/** The office sets mugs and notebooks on desks beyond x ±0.32, so equipment keeps to the middle. */
const EQUIPMENT = {
  single: () => [monitors(1).at(0, 0, 0.18), keyboardAndMouse().at(0, 0, -0.16)],
  dual: () => [monitors(2, 0.56, 0.33).at(0, 0, 0.2), keyboardAndMouse().at(0, 0, -0.16)],
  triple: () => [monitors(3, 0.52, 0.31, INK).at(0, 0, 0.24), keyboardAndMouse().at(0, 0, -0.16)],
  wide: () => [monitors(1, 0.8, 0.42, INK).at(0, 0, 0.18), keyboardAndMouse().at(0, 0, -0.16)],
  // The mat spans x ±0.3, just inside the limit above. It lies 0.002 over the table top so that
  // the two faces do not share a plane, and the laptop is lifted by the same amount.
  laptop: () => [
    inlay(SLATE, roundedRectangle(0.6, 0.38, 0.03)).at(0, 0.002, -0.1),
    laptop().at(0, 0.002, -0.08),
  ],
};

interface DeskForm {
  size: Vec2;
  top: Finish;
  isOval?: boolean;
  /**
   * The first entry must be a key of DESK_BASES, so a misspelt base fails type checking; the
   * second is the finish given to that base.
   */
  base: [keyof typeof DESK_BASES, Finish];
  equipment: keyof typeof EQUIPMENT;
  /**
   * Placed in floor coordinates: unlike the equipment, extras are not raised to the table top, so
   * each brings its own height. cornerDesk replaces whatever is set here.
   */
  extras?: Parts;
}

function desk({
  size: [width, depth],
  top,
  isOval,
  base: [base, finish],
  equipment,
  extras,
}: DeskForm): Design {
  const outline = isOval ? oval(width, depth, 4.5, 44) : roundedRectangle(width, depth, 0.05);
  // The base gets half extents pulled in from the edge: a 1.6 by 0.8 top passes 0.74 and 0.35, so
  // the supports stay under the top. Equipment is modelled from zero and raised as one group.
  const parts = [
    tableTop(top, outline, TABLE_HEIGHT),
    DESK_BASES[base](finish, width / 2 - 0.06, depth / 2 - 0.05),
    group(EQUIPMENT[equipment]()).up(TABLE_HEIGHT),
    extras,
  ];
  return { ...withSurface(TABLE_HEIGHT, parts), keepsOrigin: true };
}

/**
 * At z 0.389 the 0.026 thick board ends at 0.402, level with the back edge of a 0.8 deep desk. A
 * desk of another depth needs another z.
 */
const backScreen = (hue: string, width: number, z: number): Solid =>
  board(felt(hue), width, 0.48, 0.026, 0.07).at(0, 0.66, z);

/**
 * Callers pass a width slightly larger than the desk so the felt runs outside the top: 1.64 around
 * a 1.6 desk leaves 0.02 at each end.
 */
const wrapScreen = (hue: string, width: number, depth: number, height: number): Solid =>
  surround(felt(hue), width, depth, height, 0.028, 0.1);

const underDrawers = (finish: Finish, x: number): Solid =>
  drawerUnit(finish, 0.38, 0.6, 0.52).at(x, 0, -0.04);

/**
 * Posts rise behind the shelf centre and are mirrored to both ends. The shelf starts at 1.38 and
 * is 0.022 thick, so books and box stand at 1.402; moving or thickening the shelf means changing
 * those heights too.
 */
const shelfRiser = (width: number): Solid =>
  group(
    rod(INK, [width / 2 - 0.03, 0.7, 0.385], [width / 2 - 0.03, 1.42, 0.385], 0.011).bothSides(),
    box(OAK, width, 0.022, 0.22).at(0, 1.38, 0.29),
    books(0.3, 4).at(-0.45, 1.402, 0.3),
    storageBox(SAGE, 0.26, 0.14).sized(1, 1, 0.7).at(0.42, 1.402, 0.29),
  );

/** Places face to face along one table, a screen between the rows. */
function benchDesk(pairs: number, top: Finish, legs: Finish, hue: string): Design {
  // Width of one workplace along the table. It sets the table length, the row spacing and the
  // screen width together, so three pairs give a table 4.2 long.
  const place = 1.4;
  const width = pairs * place;
  const workplace = group(
    monitors(1, 0.56, 0.33).at(0, 0, -0.2),
    keyboardAndMouse().at(0, 0, -0.54),
  ).up(TABLE_HEIGHT);
  // One side of the table, for one person. The top covers z -0.74 to -0.02, so after the half turn
  // a 0.04 gap remains along the middle, where the 0.026 screen stands. Taking 0.006 off the width
  // leaves a fine joint between neighbours.
  const half = group(
    tableTop(top, roundedRectangle(place - 0.006, 0.72, 0.03), TABLE_HEIGHT).at(0, 0, -0.38),
    workplace,
  );
  // Each pair is a half plus its turned copy, then repeated along x. Hoop legs carry the two ends,
  // and one inner support goes under each joint between pairs: none for one pair, two for three.
  // With a single pair the condition yields false, which the group takes as an empty part.
  return withSurface(
    TABLE_HEIGHT,
    group(half.around(2), backScreen(hue, place - 0.08, 0)).row(pairs, place),
    hoopLegs(legs, width / 2 - 0.06, 0.68, UNDER_TOP, 0.02),
    pairs > 1 && box(legs, 0.05, UNDER_TOP, 0.4).row(pairs - 1, place),
    box(legs, width - 0.12, 0.04, 0.04)
      .at(0, UNDER_TOP - 0.04, 0.3)
      .frontAndBack(),
  );
}

/** A desk with a second top or a low cabinet at its right hand. */
function cornerDesk(main: DeskForm, wing: Solid): Design {
  // The wing is 0.5 wide and 0.9 deep as far as collisions go. For a 1.8 by 0.8 desk x is 0.65, so
  // it covers 0.4 to 0.9 and ends flush with the side; its z of -0.85 covers -1.3 to -0.4, meeting
  // the front edge of the main top.
  const [width, depth] = main.size;
  const x = width / 2 - 0.25;
  const { solid } = desk({ ...main, extras: wing.at(x, 0, -depth / 2 - 0.45) });
  // Two patches replace a single box so that the corner where the chair goes stays free. They
  // repeat the wing's offset from above and must move with it. Only the solid is taken from desk,
  // so its keepsOrigin is not carried over.
  return {
    ...withSurface(TABLE_HEIGHT, solid),
    colliders: [patch(width, depth), patch(0.5, 0.9, x, -depth / 2 - 0.45)],
  };
}

/**
 * Drawn around its own centre to fill the 0.5 by 0.9 wing. The drawers, turned sideways, are
 * UNDER_TOP high and so reach up to the top, near the end away from the main desk.
 */
const returnTop = group(
  tableTop(OAK, roundedRectangle(0.5, 0.9, 0.04), TABLE_HEIGHT),
  drawerUnit(PLASTER, 0.42, UNDER_TOP, 0.44).yaw(90).at(0, 0, -0.2),
);
/**
 * Two units make a run of 1.2, which turned and shifted covers z -0.45 to 0.75. The far end
 * matches the wing's collider, while the surplus 0.3 slides under the main top; that works because
 * the cabinet is only 0.6 high.
 */
const lowCabinet = group(
  drawerUnit(WALNUT, 0.6, 0.6, 0.46, 2).row(2, 0.6).yaw(90).at(0, 0, 0.15),
  bookStack(3, 2).at(0, 0.6, -0.2),
);

/**
 * The lid starts at 0.58 and is 0.02 thick, which gives the surface height of 0.6. Its shift of
 * -0.008 lets it reach z -0.283, covering the drawer fronts at -0.26. Changing the body or castor
 * height means moving the lid and the surface as well.
 */
const mobilePedestal = (): Design =>
  withSurface(
    0.6,
    castor().at(0.16, 0, 0.2).fourCorners(),
    box(SAGE, 0.42, 0.51, 0.52, 0.012).up(CASTOR_HEIGHT),
    drawerFronts(SAGE, OAK, 0.4, 0.49, 3).at(0, 0.08, -0.26),
    plate(OAK, roundedRectangle(0.43, 0.55, 0.02), 0.02).at(0, 0.58, -0.008),
  );

const WORK: Kind = {
  category: 'desks',
  subcategory: 'desk',
  entityType: 'desk',
  rooms: ['workspace', 'department', 'focus'],
};

/**
 * Rows hold id, English name, Arabic name and design. They are grouped by kind, not by number, so
 * DK-010 comes after DK-021. Each later family spreads WORK and overrides only what differs.
 */
export const DESKS = [
  ...family(WORK, [
    [
      'DK-001',
      'Oak desk with screen',
      'مكتب بلوط بحاجز',
      desk({
        size: [1.6, 0.8],
        top: OAK,
        base: ['hoop', INK],
        equipment: 'single',
        extras: backScreen(HUE.sage, 1.54, 0.389),
      }),
    ],
    [
      'DK-002',
      'Walnut desk, two monitors',
      'مكتب جوز بشاشتين',
      desk({ size: [1.8, 0.85], top: WALNUT, base: ['splayed', WALNUT], equipment: 'dual' }),
    ],
    [
      'DK-003',
      'Compact laptop desk',
      'مكتب صغير لحاسوب محمول',
      desk({ size: [1.5, 0.7], top: OAK, base: ['splayed', OAK], equipment: 'laptop' }),
    ],
    [
      'DK-004',
      'Steel-frame desk with drawers',
      'مكتب بهيكل معدني وأدراج',
      desk({
        size: [1.6, 0.8],
        top: OAK,
        base: ['frame', PLASTER],
        equipment: 'single',
        extras: underDrawers(SAGE, 0.48),
      }),
    ],
    [
      'DK-005',
      'Developer desk with screen',
      'مكتب مطوّر بحاجز',
      desk({
        size: [1.6, 0.8],
        top: PLASTER,
        base: ['frame', INK],
        equipment: 'dual',
        extras: backScreen(HUE.clay, 1.54, 0.389),
      }),
    ],
    [
      'DK-006',
      'Trestle studio desk',
      'مكتب استوديو بحوامل خشبية',
      desk({ size: [1.8, 0.8], top: PLASTER, base: ['trestle', OAK], equipment: 'wide' }),
    ],
    [
      'DK-007',
      'Hairpin writing desk',
      'مكتب كتابة بأرجل رفيعة',
      desk({ size: [1.5, 0.7], top: TEAK, base: ['hairpin', INK], equipment: 'laptop' }),
    ],
    [
      'DK-008',
      'Desk with bookshelf',
      'مكتب برف للكتب',
      desk({
        size: [1.6, 0.8],
        top: OAK,
        base: ['hoop', PLASTER],
        equipment: 'single',
        extras: shelfRiser(1.5),
      }),
    ],
    [
      'DK-009',
      'Oak panel desk',
      'مكتب بلوط بجوانب مصمتة',
      desk({ size: [1.6, 0.75], top: OAK, base: ['cheeks', OAK], equipment: 'single' }),
    ],
    [
      'DK-012',
      'Height-adjustable desk',
      'مكتب بارتفاع قابل للتعديل',
      desk({ size: [1.6, 0.8], top: OAK, base: ['lift', PLASTER], equipment: 'single' }),
    ],
    [
      'DK-013',
      'Height-adjustable desk with screen',
      'مكتب قابل للتعديل بحاجز',
      desk({
        size: [1.6, 0.8],
        top: OAK,
        base: ['lift', INK],
        equipment: 'dual',
        extras: backScreen(HUE.moss, 1.54, 0.389),
      }),
    ],
    [
      'DK-014',
      'Analyst desk, three monitors',
      'مكتب محلل بثلاث شاشات',
      desk({ size: [2, 0.85], top: WALNUT, base: ['lift', INK], equipment: 'triple' }),
    ],
    [
      'DK-015',
      'Desk with wrap-around screen',
      'مكتب بحاجز محيط',
      desk({
        size: [1.6, 0.8],
        top: OAK,
        base: ['lift', FOG],
        equipment: 'wide',
        extras: wrapScreen(HUE.seaGreen, 1.64, 0.6, 0.56).at(0, 0.66, 0.12),
      }),
    ],
    [
      'DK-019',
      'Corner desk',
      'مكتب زاوية',
      cornerDesk(
        { size: [1.8, 0.8], top: OAK, base: ['frame', PLASTER], equipment: 'dual' },
        returnTop,
      ),
    ],
    [
      'DK-021',
      'Focus carrel',
      'مقصورة عمل للتركيز',
      desk({
        size: [1.2, 0.7],
        top: OAK,
        base: ['splayed', OAK],
        equipment: 'laptop',
        extras: wrapScreen(HUE.moss, 1.26, 0.8, 0.95).at(0, 0.42, -0.02),
      }),
    ],
  ]),
  ...family({ ...WORK, subcategory: 'executive desk', rooms: ['executive'], styles: ['gulf'] }, [
    [
      'DK-010',
      'Executive walnut desk',
      'مكتب تنفيذي من خشب الجوز',
      desk({ size: [2, 0.9], top: WALNUT, base: ['chests', WALNUT], equipment: 'wide' }),
    ],
    [
      'DK-011',
      'Fluted executive desk',
      'مكتب تنفيذي بقواعد مضلّعة',
      desk({
        size: [2.1, 0.95],
        top: OAK,
        isOval: true,
        base: ['drums', OAK],
        equipment: 'laptop',
      }),
    ],
    [
      'DK-020',
      'Executive desk with side cabinet',
      'مكتب تنفيذي بخزانة جانبية',
      cornerDesk(
        { size: [2, 0.9], top: WALNUT, base: ['cheeks', INK], equipment: 'single' },
        lowCabinet,
      ),
    ],
  ]),
  ...family({ ...WORK, subcategory: 'bench desk' }, [
    ['DK-016', 'Bench desk for two', 'مكتب مشترك لشخصين', benchDesk(1, OAK, INK, HUE.sage)],
    ['DK-017', 'Bench desk for four', 'مكتب مشترك لأربعة', benchDesk(2, OAK, PLASTER, HUE.moss)],
    ['DK-018', 'Bench desk for six', 'مكتب مشترك لستة', benchDesk(3, PLASTER, OAK, HUE.clay)],
  ]),
  ...family({ ...WORK, subcategory: 'drawers', entityType: 'cabinet' }, [
    ['DK-022', 'Mobile pedestal', 'وحدة أدراج متحركة', mobilePedestal()],
  ]),
];
