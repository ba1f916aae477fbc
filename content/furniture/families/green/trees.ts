/*
 * Builds the large trees for lobbies and social rooms, each set in a pot by the shared potted
 * function and registered under a variant of the plant kind. Broad trees share one parametric
 * form, while palm, cypress and bamboo have their own. All of them grow from y 0, which potted
 * moves up into the pot, so tree heights are measured from the soil and not the floor.
 */
import { stepwise, times } from '#content/furniture/kit/lists.ts';
import { type Finish, paint } from '#content/furniture/kit/materials.ts';
import { BARK, CLAY, PLASTER, SAND, SLATE, STONE } from '#content/furniture/kit/palette.ts';
import { group, type Parts } from '#content/furniture/kit/solid.ts';
import { rod, tube } from '#content/furniture/kit/tubes.ts';
import { ball, turned } from '#content/furniture/kit/turned.ts';
import {
  DARK,
  FRESH,
  fronds,
  LEAF_TURN,
  leafCloud,
  rosette,
  SILVERY,
} from '#content/furniture/parts/foliage.ts';
import { family } from '#content/furniture/piece.ts';
import { lerp, type Vec2, type Vec3 } from '#content/shared/vector.ts';
import { PLANT, potted } from './plants.ts';

interface TreeForm {
  /**
   * Measured from the soil. The olive at 1.9 in a 0.55 pot stands about 2.38 above the floor,
   * since growth starts 0.484 up.
   */
  height: number;
  /** The radius of the crown. */
  spread: number;
  blade: Vec2;
  greens: readonly Finish[];
  fruit?: Finish;
}

function crownedTree({ height, spread, blade, greens, fruit }: TreeForm): Parts {
  const fork = height * 0.42;
  const boughs = 7;
  return [
    tube(
      BARK,
      [
        [0, 0, 0],
        [0.03, fork * 0.4, 0.02],
        [-0.02, fork * 0.75, 0],
        [0, fork, 0],
      ],
      height * 0.024,
      { endRadius: height * 0.016, bend: 0.2 },
    ),
    times(boughs, (index) => {
      // Runs from 0 for the central bough to 1 for the lowest, so there must be at least two
      // boughs or the division gives NaN.
      const outwards = index / (boughs - 1);
      const radius = spread * lerp(0.52, 0.42, outwards);
      // The first tip is on the axis, one cloud radius below the tree's height. From the third
      // bough on the sideways factor is 1, so tip plus radius equals spread. For the olive, fork
      // 0.798, the tips descend from about 1.53 to 1.16.
      const tip: Vec3 = [
        0,
        lerp(height - radius, fork + radius * 1.2, outwards),
        (spread - radius) * Math.min(1, outwards * 3),
      ];
      // Everything is laid out along z and the whole bough is turned last. Its tube starts 0.04
      // below the fork, inside the trunk, to hide the joint. Fruits are turned around the cloud's
      // centre before being moved to the tip, and are left out when no finish is given.
      return group(
        tube(
          BARK,
          [[0, fork - 0.04, 0], [0, lerp(fork, tip[1], 0.45), tip[2] * 0.7], tip],
          height * 0.011,
          { sides: 5, endRadius: 0.008 },
        ),
        leafCloud(radius, 125, blade, index, greens)
          .sized(1, 0.85, 1)
          .at(...tip),
        fruit &&
          times(3, (place) =>
            ball(fruit, 0.032, 6)
              .at(0, -radius * 0.25 * (place - 1), radius * 0.95)
              .yaw(place * 70 - 70)
              .at(...tip)
              .fine(),
          ),
      ).yaw(index * LEAF_TURN);
    }),
  ];
}

function datePalm(height: number): Parts {
  // Pairs of points form eleven rings: each widens from 0.078 to 0.105 over 95 percent of its
  // step, then cuts back sharply like old leaf bases. At height 1.4 the last point is at about
  // 1.394, under the closing point at the top.
  const scales = times(
    22,
    (index): Vec2 => [
      index % 2 ? 0.105 : 0.078,
      (Math.floor(index / 2) + (index % 2) * 0.95) * (height / 11),
    ],
  );
  return [
    turned(BARK, [...scales, [0, height]], 10),
    fronds(
      22,
      [85, 5],
      { reach: 1.15, droop: 65, pairs: 14, leaflet: [0.3, 0.045], bare: 0.15 },
      3,
    ).up(height - 0.04),
  ];
}

/**
 * Clouds shrink from radius 0.33 to 0.114 and from 120 leaves to 54 going up, and are stretched so
 * that neighbours overlap. Beyond nine further steps the radius would turn negative.
 */
const cypress = (): Parts => [
  rod(BARK, [0, 0, 0], [0, 0.4, 0], 0.035),
  times(7, (level) =>
    leafCloud(0.33 - level * 0.036, 120 - level * 11, [0.12, 0.05], level, DARK)
      .sized(1, 1.45, 1)
      .up(0.55 + level * 0.26),
  ),
];

const bamboo = (): Parts =>
  times(9, (index) => {
    // The remainder scatters the heights between 1.5 and 2.2: the first four are 1.5, 1.87, 1.54
    // and 1.91.
    const height = 1.5 + ((index * 0.37) % 0.7);
    // Later canes start further out, up to 0.152, inside the 0.28 pot. The squared term bends the
    // tip by 0.16. Cane and tufts both use this function, so the leaves stay on the cane, on its
    // upper part from 0.42.
    const lean = (share: number): Vec3 => [
      0,
      height * share,
      0.04 + index * 0.014 + share ** 2 * 0.16,
    ];
    const tuft = (place: number) =>
      rosette(
        { count: 8, reach: 0.26, width: 0.036, lift: [50, -10], steps: 2 },
        index + place * 3,
      );
    return group(
      tube(paint('#8f9a58'), stepwise(4, lean), 0.012, { sides: 5, endRadius: 0.005 }),
      stepwise(6, (share, place) => tuft(place).at(...lean(lerp(0.42, 1, share)))),
    ).yaw(index * LEAF_TURN);
  });

export const TREES = family(
  { ...PLANT, subcategory: 'tree', rooms: ['lobby', 'social'], styles: ['gulf'] },
  [
    [
      'TR-001',
      'Olive tree',
      'شجرة زيتون',
      potted(
        ['bellied', STONE, 0.34, 0.55],
        crownedTree({ height: 1.9, spread: 0.72, blade: [0.18, 0.06], greens: SILVERY }),
      ),
    ],
    [
      'TR-002',
      'Weeping fig',
      'شجرة فيكس',
      potted(
        ['straight', PLASTER, 0.38, 0.5],
        crownedTree({ height: 2.2, spread: 0.85, blade: [0.18, 0.1], greens: FRESH }),
      ),
    ],
    ['TR-003', 'Date palm', 'نخلة تمر', potted(['tapered', SAND, 0.4, 0.55], datePalm(1.4))],
    [
      'TR-004',
      'Lemon tree',
      'شجرة ليمون',
      potted(
        ['rimmed', CLAY, 0.3, 0.48],
        crownedTree({
          height: 1.5,
          spread: 0.56,
          blade: [0.13, 0.07],
          greens: DARK,
          fruit: paint('#d9b844'),
        }),
      ),
    ],
    ['TR-005', 'Cypress', 'شجرة سرو', potted(['ribbed', STONE, 0.3, 0.45], cypress())],
    ['TR-006', 'Bamboo', 'خيزران', potted(['straight', SLATE, 0.28, 0.45], bamboo())],
  ],
);
