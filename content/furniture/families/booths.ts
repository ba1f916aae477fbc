/*
 * Builds office booths as solids: closed cabins with a glass front, and open alcoves under a
 * pitched or arched roof. The piece builders pass their furniture to `cabin` or `alcove`, which
 * puts the shell round it. Width runs along x, depth along z, and the front faces negative z. A
 * `seat` is measured from the ground, so one inside a cabin adds `FLOOR` to its height.
 */
import { box, softBox } from '#content/furniture/kit/boxes.ts';
import { type Finish, felt, GLASS, GLOW, upholstery } from '#content/furniture/kit/materials.ts';
import {
  arch,
  band,
  circle,
  type Outline,
  offset,
  oval,
  rectangle,
  roundedRectangle,
} from '#content/furniture/kit/outlines.ts';
import {
  CLAY,
  FOG,
  HUE,
  INK,
  MOSS,
  OAK,
  OCHRE,
  PINE,
  PLASTER,
  SAGE,
  SAND,
  SLATE,
} from '#content/furniture/kit/palette.ts';
import { inlay, panel, plate } from '#content/furniture/kit/plates.ts';
import { group, type Parts, type Solid } from '#content/furniture/kit/solid.ts';
import { rod, sidePath, tube } from '#content/furniture/kit/tubes.ts';
import { ball, cylinder } from '#content/furniture/kit/turned.ts';
import { pillow, roundCushion, seatCushion } from '#content/furniture/parts/cushions.ts';
import { frame, horseshoeLine, surround, tableTop } from '#content/furniture/parts/joinery.ts';
import { discFoot } from '#content/furniture/parts/legs.ts';
import { type Design, family } from '#content/furniture/piece.ts';
import type { Vec2 } from '#content/shared/vector.ts';

const HEIGHT = 2.22;
const FLOOR = 0.05;

function glassFront(width: number): Solid {
  // `cabin` passes its width less 0.1, so the 1.1 and 1.4 cabins get one leaf, while the 2.1 and
  // 2.3 pods get two leaves of 1.0 and 1.1.
  const leaves = width > 1.5 ? 2 : 1;
  const pane = group(
    frame(INK, width / leaves, HEIGHT - 0.12, 0.028, 0.04),
    box(GLASS, width / leaves - 0.04, HEIGHT - 0.16, 0.008, 0).at(0, 0.02, -0.02),
  );
  // With two leaves the handle sits 0.07 beside the middle joint; with one it sits 0.07 in from
  // the edge. It is not raised along with the panes, so 0.9 to 1.25 is its height above the
  // ground.
  const handle = tube(
    OAK,
    sidePath(
      leaves > 1 ? -0.07 : width / 2 - 0.07,
      [-0.03, -0.08, -0.08, -0.03],
      [0.9, 0.9, 1.25, 1.25],
    ),
    0.01,
    { bend: 0.02, sides: 6 },
  );
  return group(pane.row(leaves, width / leaves).up(FLOOR), handle);
}

/** A cabin with a glass front; what stands inside is given from the cabin's floor. */
function cabin(shell: Finish, lining: Finish, [width, depth]: Vec2, ...inside: Parts[]): Solid {
  // Negating x and z together is a half turn, which keeps the winding of the outline; negating
  // just one would mirror it and reverse the winding.
  const plan = horseshoeLine(width, depth, 0.16).map(([x, z]): Vec2 => [-x, -z]);
  // The shell wall runs from 0.04 to 2.16, which is 0.01 into the floor plate and 0.015 into the
  // roof, so neither joint shows a slit. The lining ends at 2.14, just under the roof's lower face
  // at 2.145.
  return group(
    plate(INK, plan, FLOOR),
    inlay(SAND, rectangle(width - 0.14, depth - 0.14)).up(FLOOR + 0.002),
    surround(shell, width, depth, HEIGHT - 0.1, 0.05).up(FLOOR - 0.01),
    surround(lining, width - 0.1, depth - 0.09, HEIGHT - 0.13, 0.015, 0.11).at(0, FLOOR, -0.005),
    plate(shell, plan, 0.075, { bevel: 0.016 }).up(HEIGHT - 0.075),
    inlay(FOG, circle(0.26)).at(0, HEIGHT + 0.002, depth / 6),
    cylinder(GLOW, 0.2, 0.012).up(HEIGHT - 0.09),
    glassFront(width - 0.1).at(0, 0, 0.045 - depth / 2),
    group(inside).up(FLOOR),
  );
}

/** Faces the front, its back at z 0. */
const boothBench = (finish: Finish, width: number): Solid =>
  group(
    softBox(finish, width, 0.41, 0.5, { radius: 0.04 }).at(0, 0, -0.25),
    softBox(finish, width, 0.5, 0.1, { radius: 0.04 }).at(0, 0.42, -0.05),
  );

/**
 * The backs stand 0.07 in from the sides and the seats are 0.5 deep, so a table 1.45 narrower than
 * the pod keeps 0.155 clear of both benches at any width. The width must stay above 1.45, or no
 * table is left.
 */
const facingBenches = (finish: Finish, [width, depth]: Vec2): Parts => [
  boothBench(finish, depth - 0.3)
    .yaw(90)
    .at(width / 2 - 0.07, 0)
    .bothSides(),
  tableTop(OAK, roundedRectangle(width - 1.45, depth - 0.45, 0.08), 0.7),
  discFoot(INK, 0.18, 0.68),
];

/**
 * The cushion starts at 0.6 and is 0.07 thick, hence the 0.67. The seat's x and z repeat those of
 * the cushion and foot, so move them together.
 */
const phoneBooth = (): Design => ({
  solid: cabin(
    PINE,
    SAGE,
    [1.1, 1.1],
    tableTop(OAK, roundedRectangle(0.24, 0.6, 0.04), 0.98).at(0.36, 0),
    roundCushion(CLAY, 0.17, 0.07).at(-0.06, 0.6, 0.14),
    discFoot(INK, 0.17, 0.61).at(-0.06, 0, 0.14),
  ),
  seat: { height: 0.67 + FLOOR, x: -0.06, z: 0.14 },
});

const focusPod = (): Design => ({
  solid: cabin(
    PLASTER,
    MOSS,
    [1.4, 1.3],
    boothBench(OCHRE, 1.05).at(0, 0, 0.57),
    tableTop(OAK, oval(0.4, 0.34, 3, 20), 0.66).at(0.38, 0, -0.25),
    discFoot(INK, 0.13, 0.64, 0.014).at(0.38, 0, -0.25),
  ),
  seat: { height: 0.41 + FLOOR, x: -0.1, z: 0.33 },
});

const meetingPod = (shell: Finish, lining: Finish, seats: Finish, size: Vec2): Solid =>
  cabin(shell, lining, size, facingBenches(seats, size));

/** An open alcove under a pitched roof or a vault, given as its outer line from foot to foot. */
function alcove(line: Outline, depth: number, lining: string, ...inside: Parts[]): Solid {
  // The back panel is drawn in by 0.04 while the oak is 0.05 thick, so its edge ends under the oak
  // and leaves no gap.
  return group(
    panel(OAK, band(line, 0, -0.05), depth).at(0, 0, depth / 2),
    panel(felt(lining), band(line, -0.05, -0.075), depth - 0.04).at(0, 0, depth / 2 - 0.02),
    panel(felt(lining), offset(line, -0.04), 0.03).at(0, 0, depth / 2 - 0.005),
    inside,
  );
}

/**
 * The benches get the full outer width of 2.2, which puts their backs at x 1.03, a hair inside the
 * lining that ends at 1.025.
 */
const meetingHut = (): Solid =>
  alcove(
    [
      [1.1, 0],
      [1.1, 1.75],
      [0, 2.4],
      [-1.1, 1.75],
      [-1.1, 0],
    ],
    1.3,
    HUE.seaGreen,
    facingBenches(upholstery(HUE.clay), [2.2, 1.4]),
    rod(INK, [0, 1.7, 0], [0, 2.32, 0], 0.004),
    ball(GLOW, 0.11).up(1.62),
  );

const readingNook = (): Design => ({
  solid: alcove(
    arch(1.5, 2.2, 16),
    0.75,
    HUE.clay,
    box(OAK, 1.36, 0.33, 0.7),
    seatCushion(upholstery(HUE.boucle), 1.33, 0.12, 0.68).up(0.325),
    [HUE.moss, HUE.ochre].map((hue, index) =>
      pillow(felt(hue), 0.44, 0.42)
        .pitch(16)
        .yaw(index ? 18 : -18)
        .at(index ? 0.4 : -0.4, 0.45, 0.13),
    ),
    ball(GLOW, 0.08).at(0, 1.7, 0.26),
  ),
  seat: { height: 0.46, z: -0.07 },
});

export const BOOTHS = family(
  {
    category: 'collaboration',
    subcategory: 'booth',
    entityType: 'booth',
    rooms: ['focus', 'workspace', 'meeting'],
  },
  [
    ['CO-001', 'Phone booth', 'كابينة اتصال', phoneBooth()],
    ['CO-002', 'Focus pod', 'كابينة تركيز', focusPod()],
    [
      'CO-003',
      'Meeting pod for two',
      'كابينة اجتماع لشخصين',
      meetingPod(CLAY, SAND, SLATE, [2.1, 1.15]),
    ],
    [
      'CO-004',
      'Meeting pod for four',
      'كابينة اجتماع لأربعة',
      meetingPod(OAK, PLASTER, MOSS, [2.3, 1.7]),
    ],
    ['CO-005', 'Open meeting hut', 'ركن اجتماع مسقوف', meetingHut()],
    ['CO-006', 'Arched reading nook', 'ركن قراءة مقوّس', readingNook()],
  ],
);
