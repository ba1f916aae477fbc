/*
 * Composes prints, a mirror and a woven hanging from thin flat shapes. Pictures are drawn round
 * the origin, stacked by `collage` from back to front, and then set by `framed` in the middle of a
 * frame whose lower edge is at y 0. The order of arguments to `collage` is therefore the painting
 * order. `ART` is the base record for the other decor families as well.
 */
import { box } from '#content/furniture/kit/boxes.ts';
import { cyclic, times } from '#content/furniture/kit/lists.ts';
import { type Finish, felt, paint } from '#content/furniture/kit/materials.ts';
import {
  arc,
  arch,
  circle,
  eightPointedStar,
  type Outline,
  oval,
  pebble,
  polygon,
  rectangle,
  shifted,
} from '#content/furniture/kit/outlines.ts';
import {
  BRASS,
  CLAY,
  HUE,
  INK,
  MOSS,
  OAK,
  OCHRE,
  PINE,
  PLASTER,
  SAGE,
  SAND,
  WALNUT,
} from '#content/furniture/kit/palette.ts';
import { decal } from '#content/furniture/kit/plates.ts';
import { group, type Parts, type Solid } from '#content/furniture/kit/solid.ts';
import { hoop, rod } from '#content/furniture/kit/tubes.ts';
import { frame, grid } from '#content/furniture/parts/joinery.ts';
import { DUNES, landscape } from '#content/furniture/parts/landscapes.ts';
import { family, type Kind, onWall } from '#content/furniture/piece.ts';

/** Patches of colour round the origin, each a little in front of the one before. */
const collage = (...patches: Solid[]): Solid =>
  group(patches.map((layer, index) => layer.at(0, 0, -0.0012 * (index + 1))));

const blot = (finish: Finish, outline: Outline, x = 0, y = 0): Solid =>
  decal(finish, outline).at(x, y);

/**
 * The paper is 0.012 thick and its front lies at z -0.012, exactly where the picture is placed;
 * the first `collage` layer then starts 0.0012 before it, which keeps the two surfaces apart.
 */
const framed = (
  rim: Finish,
  width: number,
  height: number,
  picture: Solid,
  paper = PLASTER,
): Solid =>
  group(
    frame(rim, width, height, 0.022, 0.04),
    box(paper, width - 0.02, height - 0.02, 0.012, 0).at(0, 0.01, -0.006),
    picture.at(0, height / 2, -0.012),
  );

const pebbles = (): Solid =>
  collage(
    blot(CLAY, pebble(0.44, 0.42, 1), 0.07, 0.22),
    blot(MOSS, pebble(0.54, 0.36, 3), -0.08, -0.08),
    blot(OCHRE, pebble(0.46, 0.25, 5), 0.1, -0.3),
    blot(INK, circle(0.13), -0.2, 0.34),
  );

/**
 * Each arch is 0.09 narrower and 0.045 lower than the last, and they share a base line, so the
 * visible bands are an even 0.045 at the sides and the crown.
 */
const rainbow = (): Solid =>
  collage(
    ...[CLAY, PLASTER, OCHRE, PLASTER, PINE].map((finish, index) =>
      blot(finish, arch(0.52 - index * 0.09, 0.68 - index * 0.045), 0, -0.36),
    ),
  );

function sprig(): Solid {
  // The oval is shifted up first, so its lower tip is near the origin and the roll swings it about
  // that tip. Leaves alternate sides and climb from -0.2 to 0.15.
  const blade = (index: number) =>
    decal(index % 3 ? MOSS : PINE, shifted(oval(0.07, 0.18, 1.5, 14), 0, 0.095))
      .roll(index % 2 ? 48 : -48)
      .up(index * 0.05 - 0.2);
  return collage(
    blot(SAND, circle(0.34), 0.03, 0.08),
    blot(PINE, rectangle(0.008, 0.5), 0, -0.05),
    group(times(8, blade), decal(PINE, oval(0.07, 0.16, 1.5, 14)).up(0.26)),
  );
}

const quarterCircles = (): Solid =>
  grid([3, 3], [0.26, 0.26], (column, level) => {
    // The number counts quarter turns, so just its remainder by 4 shows in the angle: the middle
    // level has 1, 4 and 7, giving 90, 0 and 270 degrees. Colour uses the full sum with `level`
    // added.
    const turn = column * 2 + level * level + column * level;
    // The arc's centre is put in the cell's lower left corner, and its radius equals the cell.
    // Rolling about the cell's middle then moves that centre to another corner while the shape
    // still fits the square.
    const quarter = shifted([[0, 0], ...arc(0.26, 0, 90, 8)], -0.13, -0.13);
    return collage(
      blot(cyclic([SAND, PLASTER, SAGE], column + level), rectangle(0.26, 0.26)),
      decal(cyclic([PINE, CLAY, OCHRE, INK], turn + level), quarter).roll(turn * 90),
    );
  }).up(-0.26);

const starPattern = (): Solid =>
  grid([3, 3], [0.26, 0.26], () =>
    collage(
      blot(OCHRE, eightPointedStar(0.26)),
      blot(PINE, eightPointedStar(0.22)),
      decal(PLASTER, eightPointedStar(0.13)).roll(22.5),
      blot(CLAY, circle(0.04, 8)),
    ),
  ).up(-0.26);

/**
 * The frames are spaced so that neighbours stand 0.07 apart, such as 0.47 to 0.54 between lower
 * and upper ones; resizing one means moving the next. Pictures are scaled in x and y but keep z at
 * 1, since shrinking z would squeeze the gaps between their layers.
 */
const galleryWall = (): Parts => [
  framed(OAK, 0.5, 0.7, sprig().sized(0.9, 0.9, 1)).at(-0.55, 0.15),
  framed(INK, 0.46, 0.46, quarterCircles().sized(0.45, 0.45, 1)).at(0, 0.54),
  framed(OAK, 0.36, 0.47, rainbow().sized(0.45, 0.45, 1)).at(-0.05, 0),
  framed(WALNUT, 0.5, 0.38, landscape(0.38, 0.26, DUNES)).at(0.45, 0.09),
  framed(OAK, 0.3, 0.38, pebbles().sized(0.33, 0.33, 1)).at(0.45, 0.54),
];

/** A mirror cannot reflect the office, so its glass is painted with the sheen of one. */
const roundMirror = (): Parts => [
  hoop(BRASS, circle(0.8, 40), 0.014).pitch(90).at(0, 0, -0.014),
  collage(
    blot(paint('#b3c0c0'), circle(0.8, 40)),
    decal(paint('#cdd6d4'), arc(0.39, 20, 160, 14)).roll(40),
    decal(paint('#bcc8c7'), arc(0.39, 40, 140, 10)).roll(40),
  ).at(0, 0, -0.008),
];

function saduHanging(): Parts {
  const stripe = (hue: string, width: number, x: number) =>
    decal(felt(hue), rectangle(width, 1.2)).at(x, 0.6);
  // Diamonds are `size * 2` from tip to tip, and the count keeps the chain within 1.16, shorter
  // than the 1.2 stripe: 0.08 gives 7 diamonds and 1.12, 0.03 gives 19 and 1.14. The row is laid
  // flat and then rolled upright.
  const diamonds = (hue: string, size: number, x: number) =>
    decal(felt(hue), polygon(size, 4))
      .row(Math.floor(0.58 / size), size * 2)
      .roll(90)
      .at(x, 0.6);
  // Stripes form the first layer and diamonds the second, so the diamonds lie on top. The cloth's
  // front is at z -0.018, just behind the pattern. Eleven fringe cords span 0.75 of its 0.8 width.
  return [
    box(felt(HUE.wine), 0.8, 1.22, 0.012, 0).at(0, -0.01, -0.012),
    collage(
      group(
        stripe(HUE.ink, 0.2, 0),
        stripe(HUE.boucle, 0.07, 0.27).bothSides(),
        stripe(HUE.ochre, 0.016, 0.14).bothSides(),
      ),
      group(diamonds(HUE.boucle, 0.08, 0), diamonds(HUE.ink, 0.03, 0.27).bothSides()),
    ).at(0, 0, -0.019),
    rod(WALNUT, [-0.47, 1.21, -0.016], [0.47, 1.21, -0.016], 0.016),
    rod(felt(HUE.boucle), [0, -0.12, -0.012], [0, 0, -0.012], 0.011, 0.006).row(11, 0.075),
  ];
}

/**
 * It has to stand above `WALL_ART`, which reads it as the module loads. The acoustic panels and
 * ornaments spread it too, so a new room or style here reaches those that do not override the
 * field.
 */
export const ART: Kind = {
  category: 'decor',
  subcategory: 'print',
  entityType: 'decoration',
  mount: 'wall',
  rooms: ['lobby', 'meeting', 'social', 'executive'],
  styles: ['creative'],
};

export const WALL_ART = [
  ...family(ART, [
    ['DC-001', 'Pebbles print', 'لوحة الحصى', onWall(1, framed(OAK, 0.9, 1.2, pebbles()))],
    ['DC-004', 'Arches print', 'لوحة الأقواس', onWall(1.15, framed(OAK, 0.7, 0.95, rainbow()))],
    [
      'DC-005',
      'Dunes panorama',
      'لوحة الكثبان',
      onWall(1.25, framed(WALNUT, 1.8, 0.8, landscape(1.66, 0.66, DUNES))),
    ],
    ['DC-006', 'Botanical print', 'لوحة نباتية', onWall(1.25, framed(INK, 0.55, 0.75, sprig()))],
    [
      'DC-007',
      'Geometric print',
      'لوحة هندسية',
      onWall(1.15, framed(INK, 0.95, 0.95, quarterCircles())),
    ],
    ['DC-008', 'Gallery wall', 'مجموعة لوحات جدارية', onWall(1.1, galleryWall())],
  ]),
  ...family({ ...ART, subcategory: 'wall art', styles: ['gulf', 'majlis'] }, [
    [
      'DC-009',
      'Star pattern panel',
      'لوحة زخرفة نجمية',
      onWall(1.15, framed(WALNUT, 0.9, 0.9, starPattern(), SAND)),
    ],
    ['DC-010', 'Sadu wall hanging', 'معلّقة سدو جدارية', onWall(0.9, saduHanging())],
  ]),
  ...family({ ...ART, subcategory: 'mirror' }, [
    ['DC-015', 'Round mirror', 'مرآة دائرية', onWall(1.2, roundMirror())],
  ]),
];
