/*
 * Builds tables of every height in the list, from low coffee tables to standing ones. table makes
 * the top from an outline and calls the base function with the height of the underside, so legs,
 * aprons and columns fit without repeating that sum. Small helpers supply outlines and bases that
 * several rows or one elaborate row need. The nesting and tray tables go straight to withSurface,
 * because a single top on a base does not describe them.
 */
import { box } from '#content/furniture/kit/boxes.ts';
import { stepwise } from '#content/furniture/kit/lists.ts';
import { type Finish, shaded } from '#content/furniture/kit/materials.ts';
import {
  circle,
  eightPointedStar,
  type Outline,
  oval,
  pebble,
  roundedRectangle,
} from '#content/furniture/kit/outlines.ts';
import {
  BRASS,
  CANE,
  FOG,
  INK,
  OAK,
  PINE,
  PLASTER,
  STONE,
  TEAK,
  WALNUT,
} from '#content/furniture/kit/palette.ts';
import { inlay, panel, plate } from '#content/furniture/kit/plates.ts';
import { group, type Parts, type Solid } from '#content/furniture/kit/solid.ts';
import { rod } from '#content/furniture/kit/tubes.ts';
import { cylinder, profile, ribbed, turned } from '#content/furniture/kit/turned.ts';
import { bookStack } from '#content/furniture/parts/accessories.ts';
import {
  frame,
  front,
  knob,
  TABLE_HEIGHT,
  TOP_THICKNESS,
  tableTop,
} from '#content/furniture/parts/joinery.ts';
import {
  discFoot,
  frameLegs,
  hairpinLegs,
  radialLegs,
  rollingStand,
  splayedLegs,
  squareLegs,
  trestleLegs,
  trumpetFoot,
} from '#content/furniture/parts/legs.ts';
import { type Design, family, type Kind, withSurface } from '#content/furniture/piece.ts';
import { lerp, type Vec2 } from '#content/shared/vector.ts';

/**
 * Shared by three of the high tables; the console table sets its own 0.82.
 */
const BAR_HEIGHT = 1.02;

/** `base` is given the height of the top's underside. */
const table = (
  finish: Finish,
  outline: Outline,
  height: number,
  base: (under: number) => Parts,
): Design => ({
  ...withSurface(height, tableTop(finish, outline, height), base(height - TOP_THICKNESS)),
  keepsOrigin: true,
});

/**
 * Larger circles get more points so that their edge still looks round. A diameter of exactly 0.7
 * falls on the coarser side, with 28.
 */
const round = (diameter: number): Outline => circle(diameter, diameter > 0.7 ? 44 : 28);

/**
 * Narrows quickly near the floor and slowly above: from 0.35 to 0.18 it has already reached 0.248
 * at 40 percent of the height, and the top fifth is straight. Equal foot and head give a plain
 * fluted drum, as under the boardroom table.
 */
const flutedCone = (finish: Finish, foot: number, head: number, height: number): Solid =>
  ribbed(
    finish,
    profile([foot, lerp(foot, head, 0.6), head, head], [0, height * 0.4, height * 0.8, height]),
    28,
  );

/**
 * The foot and neck keep their measures and the straight shaft between 0.14 and height - 0.12
 * takes up the difference, so the height must exceed 0.26 or the profile folds back on itself.
 * Stretching z by 1.35 turns the round column oval: a foot of 0.2 reaches 0.27 that way.
 */
const ovalColumn = (height: number): Solid =>
  turned(
    PLASTER,
    profile([0.2, 0.2, 0.13, 0.11, 0.11, 0.17], [0, 0.02, 0.06, 0.14, height - 0.12, height]),
    24,
  ).sized(1, 1, 1.35);

/**
 * Starts 0.002 below the table surface and is 0.004 thick, so it shows 0.002 above the wood. It is
 * passed along with the base but placed by TABLE_HEIGHT, and therefore suits tables of that height
 * alone.
 */
const cableLid = (x: number): Solid =>
  plate(INK, roundedRectangle(0.32, 0.11, 0.02, 2), 0.004).at(x, TABLE_HEIGHT - 0.002);

/**
 * under is the height of the top's underside; the band hangs 0.06 down from it.
 */
const apron = (finish: Finish, width: number, depth: number, under: number): Solid =>
  box(finish, width, 0.06, depth).up(under - 0.06);

/** Widest in the middle, so that everybody sees everybody. */
function boat(width: number, depth: number): Outline {
  // One long edge, from the left end to the right. The factor is 1 in the middle and 0.75 at the
  // ends, so a depth of 1.4 tapers to 1.05.
  const side = stepwise(
    12,
    (share): Vec2 => [(share - 0.5) * width, (depth / 2) * (1 - (share - 0.5) ** 2)],
  );
  // The other edge is the first turned by half a turn, not mirrored. That way it starts at the
  // right end, where the first one stopped, and the points keep going round; flipping z alone
  // would jump back to the left and cross the outline.
  return [...side, ...side.map(([x, z]): Vec2 => [-x, -z])];
}

/**
 * Takes the underside height as its one argument, so it can be handed to table directly as the
 * base. The rod joins the two ends 0.06 below the top.
 */
const flipLegs = (under: number): Parts => [
  rollingStand(FOG, 0.55, under).sized(1, 1, 0.95),
  rod(FOG, [-0.55, under - 0.06, 0], [0.55, under - 0.06, 0], 0.016),
];

/**
 * The surface reported is that of the taller table. The lower one is shifted sideways so that its
 * top, at 0.33, slides partly under the other. Leg heights are written out as 0.025 less than each
 * top and must be changed along with it.
 */
const nestingTables = (): Design =>
  withSurface(
    0.44,
    group(
      tableTop(WALNUT, pebble(0.8, 0.66, 1), 0.44),
      radialLegs(INK, 3, 0.31, 0.22, 0.415, 0.014).yaw(20),
    ),
    group(
      tableTop(PLASTER, pebble(0.56, 0.48, 4), 0.33),
      radialLegs(INK, 3, 0.21, 0.15, 0.305, 0.013),
    ).at(0.42, 0, -0.26),
  );

/**
 * The tray's profile runs out along the underside at 0.45, up to the rim at 0.485 and back in
 * along the floor at 0.46, which leaves a lip of 0.025. The star lies 0.002 above that floor so
 * that it stays visible. Six frames, 0.45 high to meet the underside, form a hexagon; at 0.24 wide
 * and 0.19 from the centre, their edges overlap slightly at the corners.
 */
const trayTable = (): Design =>
  withSurface(
    0.46,
    turned(BRASS, profile([0, 0.33, 0.36, 0.35, 0.325, 0], [0.45, 0.45, 0.485, 0.485, 0.46]), 32),
    inlay(shaded(BRASS, 0.7), eightPointedStar(0.4)).up(0.462),
    group(
      frame(WALNUT, 0.24, 0.45, 0.03, 0.022),
      panel(WALNUT, eightPointedStar(0.2), 0.012).at(0, 0.3, -0.005),
    )
      .at(0, 0, -0.19)
      .around(6),
  );

/**
 * Defaults for the meeting tables; the other groups spread it and replace the subcategory and
 * rooms.
 */
const TABLE: Kind = {
  category: 'tables',
  subcategory: 'meeting table',
  entityType: 'table',
  rooms: ['meeting', 'executive'],
};

/**
 * Parts are often run a little into one another so that no gap shows. The console's legs end 0.01
 * inside its drawer box, and the waterfall table's sides rise 0.01 into the top. Objects on a
 * lower shelf need its height plus its thickness, as with the books at 0.14 + 0.016 = 0.156. Keep
 * those pairs in step when changing a measure.
 */
export const TABLES = [
  ...family({ ...TABLE, subcategory: 'café table', rooms: ['social'], styles: ['cafe'] }, [
    [
      'TB-001',
      'Round café table',
      'طاولة مقهى دائرية',
      table(PLASTER, round(0.8), TABLE_HEIGHT, (under) => trumpetFoot(PLASTER, 0.26, under)),
    ],
    [
      'TB-002',
      'Square café table',
      'طاولة مقهى مربعة',
      table(OAK, roundedRectangle(0.75, 0.75, 0.07), TABLE_HEIGHT, (under) =>
        discFoot(INK, 0.23, under, 0.028),
      ),
    ],
    [
      'TB-003',
      'Dining table for four',
      'طاولة طعام لأربعة',
      table(OAK, roundedRectangle(1.4, 0.85, 0.08), TABLE_HEIGHT, (under) => [
        splayedLegs(OAK, 0.63, 0.36, under, 0.05, 0.028),
        apron(OAK, 1.16, 0.62, under),
      ]),
    ],
    [
      'TB-004',
      'Long communal table',
      'طاولة جماعية طويلة',
      table(TEAK, roundedRectangle(2.8, 0.95, 0.03), TABLE_HEIGHT, (under) => [
        trestleLegs(TEAK, 1.1, 0.4, under),
        rod(TEAK, [-1.1, 0.25, 0], [1.1, 0.25, 0], 0.016),
      ]),
    ],
  ]),
  ...family(TABLE, [
    [
      'TB-006',
      'Round meeting table',
      'طاولة اجتماعات دائرية',
      table(OAK, round(1.5), TABLE_HEIGHT, (under) => flutedCone(OAK, 0.35, 0.18, under)),
    ],
    [
      'TB-007',
      'Meeting table for six',
      'طاولة اجتماعات لستة',
      table(OAK, roundedRectangle(2.2, 1, 0.06), TABLE_HEIGHT, (under) => [
        frameLegs(INK, 0.95, 0.84, under),
        apron(INK, 1.9, 0.2, under),
        cableLid(0),
      ]),
    ],
    [
      'TB-008',
      'Boardroom table',
      'طاولة مجلس الإدارة',
      table(WALNUT, boat(4.2, 1.4), TABLE_HEIGHT, (under) => [
        flutedCone(WALNUT, 0.3, 0.3, under).sized(1.3, 1, 1).at(1.2, 0).bothSides(),
        cableLid(0.9).bothSides(),
      ]),
    ],
    [
      'TB-009',
      'Mobile training table',
      'طاولة تدريب متحركة',
      table(PLASTER, roundedRectangle(1.4, 0.65, 0.04), TABLE_HEIGHT, flipLegs),
    ],
    [
      'TB-010',
      'Oval planning table',
      'طاولة تخطيط بيضاوية',
      table(OAK, oval(2.6, 1.1, 3.4, 48), TABLE_HEIGHT, (under) =>
        ovalColumn(under).at(0.72, 0).bothSides(),
      ),
    ],
  ]),
  ...family({ ...TABLE, subcategory: 'coffee table', rooms: ['lobby', 'social', 'executive'] }, [
    [
      'TB-005',
      'Pedestal side table',
      'طاولة جانبية بقاعدة',
      table(PINE, round(0.46), 0.5, (under) => discFoot(PINE, 0.16, under, 0.016)),
    ],
    [
      'TB-011',
      'Round oak coffee table',
      'طاولة قهوة دائرية من البلوط',
      table(OAK, round(0.9), 0.38, (under) => radialLegs(OAK, 3, 0.33, 0.25, under, 0.034)),
    ],
    [
      'TB-012',
      'Coffee table with shelf',
      'طاولة قهوة برف',
      table(WALNUT, roundedRectangle(1.2, 0.6, 0.1), 0.4, (under) => [
        splayedLegs(WALNUT, 0.52, 0.23, under, 0.02, 0.024),
        box(CANE, 1.02, 0.016, 0.44).up(0.14),
        bookStack(2, 3).at(-0.22, 0.156, -0.06),
      ]),
    ],
    [
      'TB-013',
      'Fluted drum table',
      'طاولة أسطوانية مضلّعة',
      table(PLASTER, round(0.56), 0.46, (under) => flutedCone(OAK, 0.23, 0.23, under)),
    ],
    ['TB-014', 'Nesting tables', 'طاولتان متداخلتان', nestingTables()],
    [
      'TB-015',
      'Stone pebble table',
      'طاولة حجرية منخفضة',
      table(STONE, pebble(1.35, 0.85, 2), 0.34, (under) => [
        cylinder(STONE, 0.17, under, 24).at(-0.3, 0),
        cylinder(STONE, 0.1, under, 20).at(0.3, 0, 0.15).frontAndBack(),
      ]),
    ],
  ]),
  ...family(
    {
      ...TABLE,
      subcategory: 'coffee table',
      rooms: ['lobby', 'social'],
      styles: ['gulf', 'majlis'],
    },
    [['TB-016', 'Brass tray table', 'طاولة بصينية نحاسية', trayTable()]],
  ),
  ...family(
    { ...TABLE, subcategory: 'high table', rooms: ['social', 'workspace'], styles: ['cafe'] },
    [
      [
        'TB-017',
        'Round standing table',
        'طاولة وقوف دائرية',
        table(OAK, round(0.7), BAR_HEIGHT, (under) => discFoot(INK, 0.24, under, 0.026)),
      ],
      [
        'TB-018',
        'High project table',
        'طاولة مشاريع مرتفعة',
        table(OAK, roundedRectangle(2, 0.8, 0.04), BAR_HEIGHT, (under) => [
          squareLegs(PINE, 0.92, 0.33, under),
          apron(PINE, 1.84, 0.66, under),
          box(PINE, 0.03, 0.03, 0.66).at(0.92, 0.26).bothSides(),
          box(PINE, 1.84, 0.03, 0.03).up(0.26),
        ]),
      ],
      [
        'TB-019',
        'Waterfall bar table',
        'طاولة مرتفعة بجوانب مصمتة',
        table(WALNUT, roundedRectangle(1.6, 0.6, 0.01), BAR_HEIGHT, (under) => [
          box(WALNUT, 0.04, under + 0.01, 0.59)
            .at(0.775, 0)
            .bothSides(),
          rod(BRASS, [-0.76, 0.26, 0], [0.76, 0.26, 0], 0.014),
        ]),
      ],
      [
        'TB-020',
        'Console table',
        'طاولة مدخل',
        table(OAK, roundedRectangle(1.4, 0.38, 0.04), 0.82, (under) => [
          hairpinLegs(INK, 0.66, 0.17, under - 0.1),
          box(OAK, 1.3, 0.11, 0.33).up(under - 0.11),
          group(front(OAK, 0.62, 0.1), knob(BRASS).at(0, 0.05, -0.018))
            .row(2, 0.62)
            .at(0, under - 0.105, -0.16),
        ]),
      ],
    ],
  ),
];
