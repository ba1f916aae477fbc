/*
 * Builds the floor rugs as a thin pile with flat felt patterns laid on it. `rug` lifts each
 * further argument by another millimetre, so parts that overlap need separate layers, while parts
 * in one array share a height and should lie side by side. Layers come to 9, 10 and 11 mm; a
 * fourth would reach the contact shadows at 12. `woven` fills an outline, `border` follows one,
 * and `field` repeats a motif, each at height 0 until `rug` places it.
 */
import { cyclic, times } from '#content/furniture/kit/lists.ts';
import { felt, rugPile } from '#content/furniture/kit/materials.ts';
import { skin, vertex } from '#content/furniture/kit/mesh.ts';
import {
  circle,
  eightPointedStar,
  type Outline,
  offset,
  oval,
  pebble,
  polygon,
  rectangle,
  roundedRectangle,
} from '#content/furniture/kit/outlines.ts';
import { HUE } from '#content/furniture/kit/palette.ts';
import { inlay, plate } from '#content/furniture/kit/plates.ts';
import { body, group, type Parts, row, type Solid } from '#content/furniture/kit/solid.ts';
import { family } from '#content/furniture/piece.ts';
import type { Vec2 } from '#content/shared/vector.ts';

/** Above a room's floor finish at 6 mm, and with its pattern below the contact shadows at 12. */
const PILE = 0.008;

/** A rug and its pattern: each further layer is woven over the one before. */
const rug = (hue: string, outline: Outline, ...layers: Parts[]): Solid =>
  group(
    plate(rugPile(hue), outline, PILE, { bevel: 0.002, undercut: 0 }),
    layers.map((layer, index) => group(layer).up(PILE + 0.001 * (index + 1))),
  );

const woven = (hue: string, outline: Outline, x = 0, z = 0): Solid =>
  inlay(felt(hue), outline).at(x, 0, z);

/** A line of that weight along a closed outline. */
function border(hue: string, outline: Outline, weight: number): Solid {
  // The normals point straight up, and the plan position doubles as the surface coordinate, so the
  // felt's texture runs on evenly instead of bending round the corners.
  const edge = (line: Outline) => line.map(([x, z]) => vertex([x, 0, z], [0, 1, 0], [x, z]));
  // The outline is closed by hand. One extra point at either end gives the first and last real
  // corners both neighbours when `offset` works out their direction, and the slices below drop
  // those helpers. Corners A B C D become D A B C D A B, and then A B C D A.
  const loop = [cyclic(outline, -1), ...outline, cyclic(outline, 0), cyclic(outline, 1)];
  // The outline is the band's outer edge and the weight goes inwards: a width of 2.88 with a
  // weight of 0.22 leaves 2.44 inside.
  return body(felt(hue), () =>
    skin([edge(loop).slice(1, -1), edge(offset(loop, -weight)).slice(1, -1)]),
  );
}

/** Motifs in columns and rows, centred. */
const field = (cells: Vec2, spacing: Vec2, motif: (column: number, line: number) => Parts): Solid =>
  group(
    times(cells[1], (line) =>
      row(cells[0], spacing[0], (column) => motif(column, line)).at(
        0,
        0,
        (line - (cells[1] - 1) / 2) * spacing[1],
      ),
    ),
  );

/**
 * The threads are set out along x and then turned to run down the rug's short ends. A 0.08 thread
 * centred 0.035 beyond the edge keeps 5 mm on the pile, so no gap shows. The count is rounded
 * down: a depth of 2 gives 57 threads. The −0.001 cancels the lift of the first layer, which is
 * where fringes belong.
 */
const fringes = (width: number, depth: number): Solid =>
  woven(HUE.boucle, rectangle(0.014, 0.08))
    .row(Math.floor(depth / 0.035), 0.035)
    .yaw(90)
    .at(width / 2 + 0.035, -0.001)
    .bothSides()
    .fine();

/**
 * The polygon measures 1 from corner to corner, so the factors are the full width and depth.
 * Diamonds spaced by their own size therefore meet at the corners, as the lattice rug needs.
 */
const diamond = (width: number, depth: number): Outline =>
  polygon(0.5, 4).map(([x, z]) => [x * width, z * depth]);

/**
 * The stars follow the middle of the dark border, which runs from 0.72 to 0.94 in z and from 1.22
 * to 1.44 in x, hence 0.83 and 1.33. The rows of 13 reach x ±1.332 and so fill the corners; the
 * rows of 6 end at z ±0.59, one step short, so that no corner star is laid twice.
 */
const medallionRug = (): Solid =>
  rug(
    HUE.wine,
    rectangle(3, 2),
    [
      border('#34454d', rectangle(2.88, 1.88), 0.22),
      border(HUE.sand, rectangle(2.4, 1.4), 0.025),
      woven('#34454d', diamond(1.7, 1.1)),
      fringes(3, 2),
    ],
    [
      woven(HUE.sand, eightPointedStar(0.72)),
      woven(HUE.sand, eightPointedStar(0.14)).row(13, 0.222).at(0, 0, 0.83).frontAndBack(),
      woven(HUE.sand, eightPointedStar(0.14)).row(6, 0.237).yaw(90).at(1.33, 0).bothSides(),
      woven(HUE.ochre, eightPointedStar(0.26), 0.95, 0.46).fourCorners(),
    ],
    woven(HUE.clay, eightPointedStar(0.42)).yaw(22.5),
  );

/**
 * The stripes of the first layer don't overlap: ink ends at z 0.14, ochre covers 0.19 to 0.21 and
 * the pale stripe 0.27 to 0.35. The diamonds lie on top in the second layer, and those of 0.07
 * depth fit within the 0.08 stripe at 0.31.
 */
const saduRunner = (): Solid =>
  rug(
    HUE.wine,
    rectangle(3.2, 0.9),
    [
      woven(HUE.ink, rectangle(3.2, 0.28)),
      woven(HUE.boucle, rectangle(3.2, 0.08), 0, 0.31).frontAndBack(),
      woven(HUE.ochre, rectangle(3.2, 0.02), 0, 0.2).frontAndBack(),
      fringes(3.2, 0.9),
    ],
    [
      woven(HUE.boucle, diamond(0.26, 0.22)).row(12, 0.26),
      woven(HUE.ink, diamond(0.1, 0.07)).row(31, 0.1).at(0, 0, 0.31).frontAndBack(),
    ],
  );

/**
 * The striped rug takes its colour from the distance to the middle stripe, so both halves mirror
 * each other: indexes 4 and 6 are moss, 3 and 7 ochre, and 2 and 8 wrap round to clay. The
 * chequered rug colours a square where column plus line is even, and its 8 × 0.3 = 2.4 leaves a
 * margin of 0.05. The pebbles are passed as separate layers, so they may overlap, unlike the jute
 * rings, which share one.
 */
export const RUGS = family(
  {
    category: 'floors',
    subcategory: 'rug',
    entityType: 'rug',
    rooms: ['lobby', 'social', 'meeting', 'executive'],
    styles: ['creative', 'majlis'],
  },
  [
    [
      'FL-001',
      'Oval wool rug',
      'سجادة صوف بيضاوية',
      rug('#cfc4b0', oval(3.2, 2.3, 3, 48), [
        border('#b98f73', oval(2.98, 2.08, 3, 48), 0.045),
        border(HUE.seaGreen, oval(2.8, 1.9, 3, 48), 0.02),
      ]),
    ],
    [
      'FL-002',
      'Round jute rug',
      'سجادة جوت دائرية',
      rug(
        '#bba581',
        circle(2.4, 48),
        times(6, (ring) => border('#a58e6a', circle(2.3 - ring * 0.38, 48), 0.06)),
      ),
    ],
    [
      'FL-003',
      'Bordered rug',
      'سجادة بإطار',
      rug(HUE.sage, roundedRectangle(3, 2, 0.04), border(HUE.boucle, rectangle(2.76, 1.76), 0.05)),
    ],
    [
      'FL-004',
      'Large meeting rug',
      'سجادة اجتماعات كبيرة',
      rug('#8d9694', roundedRectangle(4.6, 3.2, 0.3, 6), [
        border(HUE.slate, roundedRectangle(4.5, 3.1, 0.26, 6), 0.14),
        woven('#9ba3a0', rectangle(0.03, 2.6)).row(20, 0.2),
      ]),
    ],
    [
      'FL-005',
      'Diamond lattice rug',
      'سجادة بنقش المعيّنات',
      rug('#d2c9b8', rectangle(3, 2), [
        field([6, 3], [0.48, 0.64], () => border(HUE.slate, diamond(0.48, 0.64), 0.016)),
        fringes(3, 2),
      ]),
    ],
    [
      'FL-006',
      'Striped flat-weave rug',
      'بساط مخطط',
      rug('#c9bda6', rectangle(2.4, 1.7), [
        row(11, 0.2, (index) =>
          woven(
            cyclic([HUE.clay, HUE.moss, HUE.ochre], Math.abs(index - 5)),
            rectangle(index % 2 ? 0.11 : 0.035, 1.68),
          ),
        ),
        fringes(2.4, 1.7),
      ]),
    ],
    ['FL-007', 'Medallion carpet', 'سجادة شرقية مزخرفة', medallionRug()],
    ['FL-008', 'Sadu runner', 'بساط سدو طويل', saduRunner()],
    [
      'FL-009',
      'Corridor runner',
      'سجادة ممر',
      rug(HUE.moss, roundedRectangle(4, 1.1, 0.04), [
        woven(HUE.sand, rectangle(3.96, 0.04), 0, 0.45).frontAndBack(),
        woven(HUE.sand, rectangle(3.96, 0.012), 0, 0.39).frontAndBack(),
      ]),
    ],
    [
      'FL-010',
      'Pebble rug',
      'سجادة بشكل الحصى',
      rug(
        HUE.sand,
        pebble(3.2, 2.4, 2),
        woven(HUE.seaGreen, pebble(1.7, 1.4, 4), -0.4, 0.15),
        woven(HUE.clay, pebble(1.1, 0.9, 6), 0.55, -0.3),
        woven(HUE.ochre, pebble(0.5, 0.45, 1), 0.7, 0.5),
      ),
    ],
    [
      'FL-011',
      'Chequered rug',
      'سجادة بمربعات',
      rug(
        '#cdc2ad',
        rectangle(2.5, 2.5),
        field(
          [8, 8],
          [0.3, 0.3],
          (column, line) => (column + line) % 2 === 0 && woven('#b39a78', rectangle(0.3, 0.3)),
        ),
      ),
    ],
    [
      'FL-012',
      'Entrance mat',
      'دعّاسة مدخل',
      rug(HUE.slate, roundedRectangle(1.8, 1.1, 0.06), [
        border(HUE.ink, roundedRectangle(1.78, 1.08, 0.05), 0.05),
        field([1, 11], [0, 0.082], () => woven(HUE.grey, rectangle(1.56, 0.03))),
      ]),
    ],
  ],
);
