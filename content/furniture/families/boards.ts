/*
 * Models whiteboards, pinboards and a flip chart, and describes them as catalogue pieces. Small
 * helpers draw strokes, notes and charts as flat decals, boardFace lays these on a framed panel,
 * and the panel then goes on a rolling stand, an easel or a wall. Whatever looks irregular comes
 * from arithmetic or a seeded generator, so a rebuild gives the same drawings.
 */
import { box } from '#content/furniture/kit/boxes.ts';
import { between, cyclic, neighbours, pick, times } from '#content/furniture/kit/lists.ts';
import { type Finish, felt, paint } from '#content/furniture/kit/materials.ts';
import {
  band,
  circle,
  type Outline,
  oval,
  polygon,
  rectangle,
} from '#content/furniture/kit/outlines.ts';
import {
  BLUSH,
  CLAY,
  DENIM,
  FOG,
  GREY,
  HUE,
  INK,
  MOSS,
  OAK,
  OCHRE,
  PINE,
  PLASTER,
  SKY,
  SLATE,
} from '#content/furniture/kit/palette.ts';
import { decal } from '#content/furniture/kit/plates.ts';
import { group, type Parts, row, type Solid } from '#content/furniture/kit/solid.ts';
import { rod } from '#content/furniture/kit/tubes.ts';
import { frame, grid } from '#content/furniture/parts/joinery.ts';
import { rollingStand } from '#content/furniture/parts/legs.ts';
import { family, type Kind, onWall } from '#content/furniture/piece.ts';
import { seededRandom } from '#content/shared/random.ts';

const ENAMEL: Finish = { ...paint('#dfdfda'), isUnshaded: true };
const NOTES = [OCHRE, BLUSH, SKY, paint('#b4c48e')];

/** Everything here is drawn round the origin, just in front of z 0. */
const stroke = (finish: Finish, line: Outline, weight = 0.008): Solid =>
  decal(finish, band(line, weight / 2, -weight / 2));

/**
 * The seed picks both colour and tilt. For whole seeds from 0 up the tilt stays between -6 and 6:
 * seed 0 gives -6, seed 1 gives 5 and seed 2 gives 3.
 */
const note = (seed: number): Solid =>
  decal(cyclic(NOTES, seed), rectangle(0.085, 0.085)).roll(((seed * 37) % 13) - 6);

/**
 * Lines start at x 0 and run downwards, 0.05 apart. The remainder varies their length but keeps
 * each above 55% of the width: the first four are 1, 0.63, 0.71 and 0.79 of it.
 */
const writing = (finish: Finish, width: number, lines: number): Solid =>
  group(
    times(lines, (line) =>
      stroke(finish, [
        [0, -line * 0.05],
        [width * (1 - ((line * 0.37) % 0.45)), -line * 0.05],
      ]),
    ),
  );

/**
 * The first point is added again at the end; without it the outline would lack its closing edge.
 */
const outlined = (finish: Finish, outline: Outline): Solid =>
  group(neighbours([...outline, cyclic(outline, 0)]).map((edge) => stroke(finish, edge)));

/**
 * The boxes are 0.19 wide and 0.3 apart, which leaves a gap from 0.095 to 0.205, and the
 * connecting stroke from 0.1 to 0.2 fits inside it. The last box has none, since there is nothing
 * to its right.
 */
const flowChart = (): Solid =>
  group(
    row(3, 0.3, (index) => [
      outlined(index === 1 ? CLAY : PINE, index === 1 ? polygon(0.095, 4) : rectangle(0.19, 0.12)),
      index < 2 &&
        stroke(INK, [
          [0.1, 0],
          [0.2, 0],
        ]),
    ]).up(0.2),
    stroke(INK, [
      [0, 0.1],
      [0, 0],
      [-0.25, 0],
      [-0.25, -0.06],
    ]),
    outlined(DENIM, oval(0.24, 0.14, 2, 12)).at(-0.25, -0.13),
    writing(SLATE, 0.3, 4).at(0.08, -0.06),
  );

/**
 * A bar grows by 0.07 per step and its middle rises by half of that, 0.035, so all four stand at
 * -0.15, just above the axis at -0.16. Change one of these numbers and the other must follow.
 */
const barChart = (): Solid =>
  group(
    stroke(INK, [
      [-0.22, 0.18],
      [-0.22, -0.16],
      [0.24, -0.16],
    ]),
    row(4, 0.1, (index) =>
      decal(index === 3 ? CLAY : MOSS, rectangle(0.06, 0.08 + index * 0.07)).up(
        index * 0.035 - 0.11,
      ),
    ),
  );

/**
 * Five columns hold 7, 4, 6, 3 and 5 notes. Even indexes go left and odd ones right, each pair
 * 0.125 below the one before, and the seed changes after every third note so that colours come in
 * runs.
 */
const taskColumns = (columns: number): Solid =>
  row(columns, 0.3, (column) => [
    decal(PINE, rectangle(0.22, 0.03)).up(0.36),
    times(7 - ((column * 3) % 5), (index) =>
      note(column + Math.floor(index / 3)).at(
        index % 2 ? 0.055 : -0.055,
        0.25 - Math.floor(index / 2) * 0.125,
      ),
    ),
  ]);

function pinnedPapers(columns: number, rows: number, seed: number): Solid {
  // All papers draw from this one generator in turn. Adding, removing or reordering a draw changes
  // every paper after it, even with the same seed.
  const random = seededRandom(seed);
  const paper = () => {
    const [width, height] = [between(0.16, 0.23, random), between(0.17, 0.27, random)];
    const picture = decal(
      pick([CLAY, MOSS, DENIM, OCHRE, PINE], random),
      random() < 0.4 ? circle(width * 0.6, 14) : rectangle(width - 0.04, height * 0.55),
    );
    // The front faces towards negative z, so the -0.002 brings picture and pin in front of the
    // sheet instead of level with it.
    return group(
      decal(PLASTER, rectangle(width, height)),
      picture.at(0, 0.005, -0.002),
      decal(INK, circle(0.014, 6))
        .at(0, height / 2 - 0.015, -0.002)
        .fine(),
    )
      .roll(between(-6, 6, random))
      .up(between(-0.015, 0.015, random));
  };
  // The grid's steps exceed the largest paper, 0.23 by 0.27. 0.155 is half the row step, so three
  // rows move down by 0.31 and two by 0.155, which keeps the block centred on the board.
  return grid([columns, rows], [0.28, 0.31], paper).up((1 - rows) * 0.155);
}

/** A framed board standing on its lower edge, its back at z 0. */
const boardFace = (
  face: Finish,
  rim: Finish,
  width: number,
  height: number,
  ...drawn: Parts[]
): Solid =>
  group(
    frame(rim, width, height, 0.022, 0.034),
    box(face, width - 0.02, height - 0.02, 0.02, 0).at(0, 0.01, -0.014),
    group(drawn).at(0, height / 2, -0.027),
  );

/**
 * The pens' height of 0.022 is the tray's 0.014 plus the rod's 0.008, so they rest on it. Each is
 * 0.11 long at a spacing of 0.14, which keeps their ends apart.
 */
const penTray = (finish: Finish): Solid =>
  group(
    box(finish, 0.5, 0.014, 0.06),
    row(3, 0.14, (index) =>
      rod(cyclic([INK, CLAY, PINE], index), [-0.055, 0.022, 0], [0.055, 0.022, 0], 0.008).fine(),
    ),
  ).at(0, 0, -0.06);

/**
 * The width is not measured from the face, so callers must pass the same number they gave
 * boardFace, or the posts and the rail will not meet its edges.
 */
const mobileBoard = (face: Solid, stand: Finish, width: number): Solid =>
  group(
    face.at(0, 0.75, 0.017),
    rollingStand(stand, width / 2 + 0.015, 1.7),
    rod(stand, [-width / 2, 0.3, 0], [width / 2, 0.3, 0], 0.013),
  );

/**
 * The legs start slightly below zero so that assembly's cut at the floor can level their slanting
 * ends. Bars, writing, clip and tray share one group and therefore lean back together.
 */
const flipChart = (): Solid =>
  group(
    rod(OAK, [0.36, -0.003, -0.24], [0.22, 1.8, 0.02], 0.016).bothSides(),
    rod(OAK, [0, -0.005, 0.48], [0, 1.7, 0.03], 0.016),
    group(
      boardFace(
        ENAMEL,
        OAK,
        0.7,
        0.98,
        barChart().up(-0.15),
        writing(SLATE, 0.42, 4).at(-0.22, 0.32),
      ),
      box(INK, 0.62, 0.04, 0.016).at(0, 0.91, -0.04),
      penTray(OAK),
    )
      .pitch(8)
      .at(0, 0.85, -0.13),
  );

/**
 * The entity type also limits a board to three materials in assembly, which matters when another
 * finish is added. No mount is set here; the wall boards below add their own.
 */
const BOARD: Kind = {
  category: 'collaboration',
  subcategory: 'whiteboard',
  entityType: 'whiteboard',
  rooms: ['meeting', 'training', 'workspace', 'department'],
  styles: ['creative'],
};

/**
 * Each entry gives id, English name, Arabic name and model. In the wall planner a remainder of 1
 * marks a day: day 1 of week 0 gives 1 and takes a note colour, while day 2 gives 4 and stays
 * GREY.
 */
export const BOARDS = [
  ...family(BOARD, [
    [
      'CO-007',
      'Mobile whiteboard',
      'سبورة متحركة',
      mobileBoard(
        group(
          boardFace(
            ENAMEL,
            OAK,
            1.5,
            1.1,
            flowChart().at(-0.2, 0.05),
            times(4, (index) => note(index).at(0.5, 0.3 - index * 0.14)),
          ),
          penTray(OAK),
        ),
        INK,
        1.5,
      ),
    ],
    ['CO-010', 'Flip chart', 'لوح ورقي قلّاب', flipChart()],
    [
      'CO-012',
      'Mobile mood board',
      'لوحة أفكار متحركة',
      mobileBoard(boardFace(felt(HUE.moss), OAK, 1, 1.1, pinnedPapers(3, 3, 4)), OAK, 1),
    ],
  ]),
  ...family({ ...BOARD, mount: 'wall' }, [
    [
      'CO-008',
      'Wall whiteboard',
      'سبورة جدارية',
      onWall(
        0.95,
        boardFace(
          ENAMEL,
          FOG,
          2,
          1.1,
          flowChart().at(-0.42, 0.05),
          barChart().at(0.55, 0.05),
          writing(DENIM, 0.4, 2).at(0.33, -0.25),
        ),
        penTray(FOG),
      ),
    ],
    [
      'CO-009',
      'Task board',
      'لوحة مهام',
      onWall(1, boardFace(ENAMEL, OAK, 1.7, 1, taskColumns(5))),
    ],
    [
      'CO-011',
      'Cork pinboard',
      'لوحة إعلانات من الفلين',
      onWall(1.15, boardFace(felt('#b08d62'), OAK, 1.3, 0.8, pinnedPapers(4, 2, 9))),
    ],
    [
      'CO-013',
      'Wall planner',
      'لوحة تخطيط شهرية',
      onWall(
        1.1,
        boardFace(
          SLATE,
          OAK,
          1.2,
          0.95,
          decal(PLASTER, rectangle(0.4, 0.04)).at(-0.3, 0.37),
          grid([7, 5], [0.152, 0.138], (day, week) =>
            decal(
              (day * day + week * 5) % 6 === 1 ? cyclic(NOTES, day) : GREY,
              rectangle(0.138, 0.124),
            ),
          ).up(-0.33),
        ),
      ),
    ],
  ]),
];
