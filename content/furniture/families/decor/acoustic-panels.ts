/*
 * Lays out felt sound panels for walls and a set of baffles that hangs from the ceiling. Rows and
 * grids pass an index to a small callback, which picks colour, size and depth from it. Both
 * families start from `ART`, which is read while this module loads, so the wall art module must
 * not import from here.
 */
import { box, softBox } from '#content/furniture/kit/boxes.ts';
import { cyclic, stepwise } from '#content/furniture/kit/lists.ts';
import { felt } from '#content/furniture/kit/materials.ts';
import { arch, polygon } from '#content/furniture/kit/outlines.ts';
import { HUE, OAK } from '#content/furniture/kit/palette.ts';
import { panel } from '#content/furniture/kit/plates.ts';
import { group, type Parts, row, type Solid } from '#content/furniture/kit/solid.ts';
import { grid } from '#content/furniture/parts/joinery.ts';
import { family, onWall } from '#content/furniture/piece.ts';
import { lerp, type Vec2 } from '#content/shared/vector.ts';
import { ART } from './wall-art.ts';

const feltArches = (): Parts =>
  row(3, 0.66, (index) =>
    panel(
      felt(cyclic([HUE.sage, HUE.sand, HUE.clay], index)),
      arch(0.62, cyclic([1.1, 1.45, 1.25], index), 16),
      0.04,
      { bevel: 0.012 },
    ),
  );

/**
 * The `% 9` test drops two opposite corners, column 0 level 0 and column 4 level 1, leaving eight
 * tiles; a dropped cell yields `false`. Odd columns rise by 0.2, half the vertical step, so the
 * hexagons interlock.
 */
const feltHexagons = (): Parts =>
  grid(
    [5, 2],
    [0.345, 0.4],
    (column, level) =>
      (column * 2 + level) % 9 !== 0 &&
      panel(
        felt(
          cyclic([HUE.moss, HUE.sand, HUE.seaGreen, HUE.ochre, HUE.stone], column * 2 + level * 3),
        ),
        polygon(0.222, 6),
        0.03 + ((column + level) % 2) * 0.015,
        { bevel: 0.012 },
      ).up(column % 2 ? 0.2 : 0),
  );

const feltRibs = (): Parts =>
  row(9, 0.17, (index) =>
    softBox(felt(index % 4 === 2 ? HUE.moss : HUE.seaGreen), 0.168, 1.3, 0.07, {
      divisions: [1, 1, 1],
    }),
  ).at(0, 0, -0.035);

const ceilingBaffles = (): Solid =>
  group(
    row(8, 0.24, (index) => {
      // The lower edge waves between -0.23 and -0.37, and `index * 0.7` shifts the wave from one
      // baffle to the next. Heights are negative because y 0 is the ceiling.
      const edge = stepwise(
        14,
        (share): Vec2 => [lerp(-0.8, 0.8, share), -0.3 - 0.07 * Math.sin(share * 6 + index * 0.7)],
      );
      // The two top corners run right to left, closing the outline without crossing the wavy edge.
      // Their -0.03 laps into the rails, which reach down to -0.035.
      return panel(
        felt(index % 2 ? HUE.sand : HUE.seaGreen),
        [...edge, [0.8, -0.03], [-0.8, -0.03]],
        0.025,
      ).yaw(90);
    }),
    box(OAK, 1.85, 0.035, 0.04).at(0, -0.035, 0.5).frontAndBack(),
  );

export const ACOUSTIC_PANELS = [
  ...family({ ...ART, subcategory: 'acoustic panel', rooms: ['meeting', 'focus', 'workspace'] }, [
    ['DC-002', 'Arched acoustic panels', 'ألواح عازلة للصوت مقوّسة', onWall(0.8, feltArches())],
    ['DC-011', 'Hexagon acoustic tiles', 'بلاطات سداسية عازلة للصوت', onWall(1.15, feltHexagons())],
    ['DC-012', 'Ribbed acoustic panel', 'لوح مضلّع عازل للصوت', onWall(0.9, feltRibs())],
  ]),
  ...family({ ...ART, subcategory: 'acoustic panel', mount: 'ceiling' }, [
    ['DC-013', 'Acoustic ceiling baffles', 'عوازل صوت سقفية', ceilingBaffles()],
  ]),
];
