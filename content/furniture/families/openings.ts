/*
 * Assembles archways, a door and windows as decorative pieces and lists them by kind. Archways and
 * the portal stand on the floor and carry colliders for their sides alone, which keeps the passage
 * open. The door and windows go through the wall helper, which takes a mounting height and then
 * solids whose depth grows towards -z, away from the wall. Windows put a flat painted view just in
 * front of the wall, then frame and bars, then curtains, blinds or ornaments further out.
 */
import { box } from '#content/furniture/kit/boxes.ts';
import { cyclic, times } from '#content/furniture/kit/lists.ts';
import { type Finish, upholstery } from '#content/furniture/kit/materials.ts';
import { arch, band, type Outline, pointedArch } from '#content/furniture/kit/outlines.ts';
import {
  BRASS,
  CLAY,
  HUE,
  INK,
  OAK,
  PLASTER,
  SAND,
  TEAK,
  WALNUT,
} from '#content/furniture/kit/palette.ts';
import { decal, panel } from '#content/furniture/kit/plates.ts';
import { group, row, type Solid } from '#content/furniture/kit/solid.ts';
import { rod, tube } from '#content/furniture/kit/tubes.ts';
import { ball, cylinder } from '#content/furniture/kit/turned.ts';
import { vase } from '#content/furniture/parts/accessories.ts';
import { smallPlant } from '#content/furniture/parts/foliage.ts';
import { curtain, starLattice } from '#content/furniture/parts/hangings.ts';
import { frame, natural, reededFace } from '#content/furniture/parts/joinery.ts';
import { DESERT, HILLS, landscape, skyline } from '#content/furniture/parts/landscapes.ts';
import { type Design, family, type Kind, onWall, patch } from '#content/furniture/piece.ts';
import type { Vec2 } from '#content/shared/vector.ts';

/**
 * Frames start at the wall and reach z -0.07. Blinds at -0.085, curtains at -0.13 and the sill
 * ornaments are placed to clear that, so a deeper frame means moving them as well.
 */
const FRAME_DEPTH = 0.07;

/** A window with a painted view, to hang on a wall; it stands on its sill. */
const glazing = (
  finish: Finish,
  [width, height]: Vec2,
  [columns, rows]: Vec2,
  view: Solid,
): Solid =>
  group(
    view.at(0, height / 2, -0.004),
    frame(finish, width + 0.04, height + 0.04, 0.05, FRAME_DEPTH).up(-0.02),
    box(finish, 0.03, height, 0.04)
      .row(columns - 1, width / columns)
      .at(0, 0, -0.03),
    times(rows - 1, (index) =>
      box(finish, width, 0.026, 0.038).at(0, (height * (index + 1)) / rows, -0.03),
    ),
  );

/**
 * Its top lies at -0.02, level with the underside of the window frame, and that is the height at
 * which ornaments stand. It is 0.18 deep, leaving about 0.11 of ledge in front of the frame.
 */
const sill = (width: number): Solid => box(OAK, width + 0.16, 0.03, 0.18).at(0, -0.05, -0.09);

/**
 * Three columns need two upright bars, 2.2 / 3 = 0.733 apart, and a single row needs no crossbar.
 * View, glazing and sill repeat the same width and must agree.
 */
const sillWindow = (): Design =>
  onWall(
    0.85,
    glazing(OAK, [2.2, 1.5], [3, 1], landscape(2.2, 1.5, HILLS)),
    sill(2.2),
    smallPlant(CLAY, 1).at(-0.75, -0.02, -0.125),
    vase(PLASTER, 'bottle', 0.24).at(0.8, -0.02, -0.125),
  );

/**
 * Half the rail, with its knob and bracket, is drawn from the centre outwards and then mirrored,
 * so the two halves join at x 0. The curtains are 2.48 tall and end just under the rail's centre
 * at 2.49.
 */
const curtainedWindow = (): Design =>
  onWall(
    0.03,
    glazing(OAK, [2.2, 1.9], [2, 1], landscape(2.2, 1.9, HILLS)).up(0.45),
    curtain(upholstery(HUE.boucle), 0.56, 2.48).at(1.18, 0, -0.13).bothSides(),
    group(
      rod(BRASS, [0, 0, -0.13], [1.5, 0, -0.13], 0.012),
      ball(BRASS, 0.024, 8).at(1.5, 0, -0.13),
      rod(BRASS, [1.42, 0, 0], [1.42, 0, -0.13], 0.008),
    )
      .up(2.49)
      .bothSides(),
  );

/**
 * Both blinds end at 1.94 however far they are drawn: 1.62 + 0.32 and 1.42 + 0.52. That keeps
 * their tops at the roller, so lowering a hem means lengthening the cloth by the same amount.
 */
const cityWindow = (): Design =>
  onWall(
    0.5,
    glazing(INK, [3, 1.95], [4, 3], skyline(3, 1.95)),
    box(upholstery(HUE.sand), 1.46, 0.32, 0.006, 0).at(-0.75, 1.62, -0.085),
    box(upholstery(HUE.sand), 1.46, 0.52, 0.006, 0).at(0.75, 1.42, -0.085),
    rod(upholstery(HUE.sand), [-1.5, 1.95, -0.1], [1.5, 1.95, -0.1], 0.032),
  );

const latticeWindow = (): Design => {
  // One outline serves both the painted sky and the wooden surround, so the view fills the arch
  // exactly.
  const head = pointedArch(1.2, 1.9);
  // The sky covers the whole arch while the desert view is centred at 0.45 and fills only the
  // lower 0.9. Four stars of 0.3 make up the width of 1.2 in the strip between the crossbars at
  // 0.9 and 1.22, and one larger star fills the point above.
  return onWall(
    0.6,
    decal(HILLS.sky, head).at(0, 0, -0.004),
    landscape(1.2, 0.9, DESERT).at(0, 0.45, -0.004),
    panel(WALNUT, band(head, 0.06, 0), FRAME_DEPTH),
    starLattice(WALNUT, [4, 1], 0.3).at(0, 0.92, -0.02),
    [0.9, 1.22].map((y) => box(WALNUT, 1.2, 0.025, 0.04).at(0, y, -0.03)),
    box(WALNUT, 0.03, 0.9, 0.04).at(0, 0, -0.03),
    starLattice(WALNUT, [1, 1], 0.62).at(0, 1.25, -0.02),
    box(WALNUT, 1.44, 0.04, 0.14).at(0, -0.04, -0.07),
  );
};

/** A wall with an opening to walk through; only its two piers block the way. */
function archway(finish: Finish, trim: Finish, opening: Outline, width: number): Design {
  // The height has to stay above the tallest opening, now 2.55, or the arch would break through
  // the top of the wall. Wall and trim are each shifted by half their depth to centre them on z 0.
  const [height, depth] = [2.75, 0.24];
  // Relies on the opening's outline starting at its right foot, whose x is half the clear width.
  const half = cyclic(opening, 0)[0];
  // The wall goes up the left side, across and down the right, then joins the opening at its right
  // foot and follows it back to the left. One outline thus forms a wall with a notch open to the
  // floor. An opening listed the other way round would make the outline cross itself.
  const wall: Outline = [
    [-width / 2, 0],
    [-width / 2, height],
    [width / 2, height],
    [width / 2, 0],
    ...opening,
  ];
  // For a wall 2.4 wide and an opening of 1.6, each pier is 1.2 - 0.8 = 0.4 and its collider is
  // centred at 1.0, covering 0.8 to 1.2.
  const pier = width / 2 - half;
  return {
    solid: group(
      panel(finish, wall, depth).at(0, 0, depth / 2),
      panel(trim, band(opening, 0.05, -0.015), depth + 0.04).at(0, 0, depth / 2 + 0.02),
    ),
    colliders: [-1, 1].map((side) => patch(pier, depth, side * (half + pier / 2))),
  };
}

/**
 * Each frame is turned to face along the row, and the row is then turned to run front to back, so
 * one walks through all seven. Six steps of 0.13 plus one thickness of 0.045 give 0.825, hence the
 * collider depth of 0.83. The colliders span 0.9 to 1.02 on each side, matching the uprights.
 */
const slatPortal = (): Design => ({
  solid: row(7, 0.13, (index) =>
    panel(
      natural(OAK, index),
      band(
        [
          [0.9, 0],
          [0.9, 2.4],
          [-0.9, 2.4],
          [-0.9, 0],
        ],
        0.12,
        0,
      ),
      0.045,
    ).yaw(90),
  ).yaw(90),
  colliders: [patch(0.12, 0.83, -0.96), patch(0.12, 0.83, 0.96)],
});

/**
 * The leaf leaves a gap of 0.005 on all four edges: it is 0.91 wide in an opening of 0.92, and
 * runs from 0.005 to 2.095 under a head at 2.1. The reeded field is shifted left to leave room for
 * the handle plate at x 0.37.
 */
const closedDoor = (): Design =>
  onWall(
    0,
    panel(
      TEAK,
      band(
        [
          [0.46, 0],
          [0.46, 2.1],
          [-0.46, 2.1],
          [-0.46, 0],
        ],
        0.06,
        0,
      ),
      0.05,
    ),
    box(OAK, 0.91, 2.09, 0.03).at(0, 0.005, -0.015),
    reededFace(OAK, 0.6, 1.8, 0.05).at(-0.04, 0.15, -0.03),
    cylinder(BRASS, 0.026, 0.008, 12).pitch(-90).at(0.37, 1.02, -0.03),
    tube(
      BRASS,
      [
        [0.37, 1.02, -0.03],
        [0.37, 1.02, -0.08],
        [0.25, 1.02, -0.08],
      ],
      0.009,
      { bend: 0.02 },
    ),
  );

/** As decorations: a working door belongs to its wall and is built with it. */
const OPENING: Kind = {
  category: 'doors',
  subcategory: 'arch',
  entityType: 'decoration',
  rooms: ['lobby', 'social', 'workspace', 'meeting'],
  styles: ['gulf'],
};

/**
 * Arches carry no mount, while doors and windows spread the same kind and add the wall mount. All
 * of them remain decorations in the same rooms.
 */
export const OPENINGS = [
  ...family(OPENING, [
    ['AR-001', 'Round archway', 'مدخل بقوس دائري', archway(PLASTER, OAK, arch(1.6, 2.45, 18), 2.4)],
    [
      'AR-002',
      'Pointed archway',
      'مدخل بقوس مدبّب',
      archway(SAND, WALNUT, pointedArch(1.5, 2.55), 2.2),
    ],
    ['AR-003', 'Slatted oak portal', 'بوابة بشرائح البلوط', slatPortal()],
  ]),
  ...family({ ...OPENING, subcategory: 'door', mount: 'wall' }, [
    ['AR-004', 'Closed oak door', 'باب بلوط مغلق', closedDoor()],
  ]),
  ...family({ ...OPENING, subcategory: 'window', mount: 'wall' }, [
    ['AR-005', 'Window with a view of hills', 'نافذة تطل على التلال', sillWindow()],
    ['AR-006', 'Window with curtains', 'نافذة بستائر', curtainedWindow()],
    ['AR-007', 'City window with blinds', 'نافذة تطل على المدينة', cityWindow()],
    ['AR-008', 'Arched lattice window', 'نافذة مقوّسة بمشربية', latticeWindow()],
  ]),
];
