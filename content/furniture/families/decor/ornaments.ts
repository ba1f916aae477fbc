/*
 * Makes clocks, vases, a sculpture and an incense burner, and sorts them into wall, floor and
 * surface pieces. Most shapes are turned profiles or index-driven copies placed round the upright
 * axis. The order of calls matters throughout: a shape is first moved off the axis and then
 * turned, so that it travels round the centre.
 */
import { box } from '#content/furniture/kit/boxes.ts';
import { times } from '#content/furniture/kit/lists.ts';
import { type Finish, greenery } from '#content/furniture/kit/materials.ts';
import { circle, rectangle, shifted } from '#content/furniture/kit/outlines.ts';
import {
  BRASS,
  CLAY,
  INK,
  OAK,
  PINE,
  PLASTER,
  SAND,
  WALNUT,
} from '#content/furniture/kit/palette.ts';
import { decal } from '#content/furniture/kit/plates.ts';
import { leaf } from '#content/furniture/kit/sheets.ts';
import { group, row, type Solid } from '#content/furniture/kit/solid.ts';
import { rod, tube } from '#content/furniture/kit/tubes.ts';
import { ball, cylinder, profile, turned } from '#content/furniture/kit/turned.ts';
import { bookStack, ringSculpture, vase } from '#content/furniture/parts/accessories.ts';
import { LEAF_TURN } from '#content/furniture/parts/foliage.ts';
import { family, onWall, patch } from '#content/furniture/piece.ts';
import type { Vec3 } from '#content/shared/vector.ts';
import { ART } from './wall-art.ts';

/**
 * Everything is drawn for a diameter of 1 and scaled at the end, so the sizes inside are shares of
 * the diameter.
 */
function clock(rim: Finish, diameter: number, hour: number): Solid {
  // `turn` is a share of a full circle. Shifting by 0.4 of the length leaves a tenth of the hand
  // as a tail behind the pivot. An `hour` of 10 turns the short hand by (10 + 1/6) / 12, about 305
  // degrees, and the long hand shows ten past; an hour of 15 wraps round to read as 3.
  const hand = (reach: number, weight: number, turn: number) =>
    decal(INK, shifted(rectangle(weight, reach), 0, reach * 0.4)).roll(-360 * turn);
  const marks = times(12, (index) =>
    decal(INK, shifted(rectangle(index % 3 ? 0.012 : 0.025, 0.07), 0, 0.39)).roll(index * 30),
  );
  // The face is 0.47 in radius and the rim's opening 0.46, so the rim hides the face's edge.
  // Marks, hands and the centre cap lie at small steps in front of it.
  return group(
    turned(rim, profile([0.5, 0.5, 0.48, 0.46, 0.46], [0, 0.09, 0.1, 0.09, 0.05]), 32).pitch(-90),
    group(
      decal(PLASTER, circle(0.94, 32)),
      group(marks, hand(0.26, 0.035, (hour + 1 / 6) / 12), hand(0.38, 0.022, 1 / 6)).at(
        0,
        0,
        -0.008,
      ),
      decal(CLAY, circle(0.06, 10)).at(0, 0, -0.014),
    ).at(0, 0, -0.06),
  ).sized(diameter);
}

const PLUME = greenery('#cdb995');

const pampasVase = (): Solid =>
  group(
    vase(CLAY, 'column', 0.62),
    times(9, (index) => {
      // The remainder spreads the nine stems between 1 and 1.26 without an obvious order: 1, 1.13,
      // 1.26, 1.09 and so on.
      const height = 1 + ((index * 0.13) % 0.3);
      const plume = leaf(PLUME, 0.38, 0.08, { droop: 45, fold: 0.9 });
      // Stems start at 0.5, hidden inside the 0.62 vase. The three leaves are rolled about their
      // own length before the pitch stands them up, and the plume starts 0.02 below the stem's tip
      // so that they join.
      return group(
        rod(SAND, [0, 0.5, 0.02], [0, height, 0.12], 0.004),
        group(plume, plume.sized(0.9).roll(120), plume.sized(0.9).roll(-120))
          .pitch(-80)
          .at(0, height - 0.02, 0.118),
      ).yaw(index * LEAF_TURN);
    }),
  );

function knotSculpture(): Solid {
  const knot = times(60, (index): Vec3 => {
    // Dividing by 60 stops one step short of a full circle, so the first point is not repeated;
    // `isClosed` joins the ends. The formula traces a trefoil knot.
    const angle = (index / 60) * 2 * Math.PI;
    return [
      0.085 * (Math.sin(angle) + 2 * Math.sin(2 * angle)),
      0.085 * (2 * Math.cos(2 * angle) - Math.cos(angle)),
      0.08 * Math.sin(3 * angle),
    ];
  });
  // The longest lobe, 0.085 * 3 = 0.255 at half a circle, points up until the roll turns it down.
  // With the tube's 0.036 it reaches 1.21 - 0.291 = 0.919, just inside the disc that ends at 0.93.
  return group(
    box(PLASTER, 0.42, 0.9, 0.42, 0.008),
    cylinder(INK, 0.07, 0.03).up(0.9),
    tube(BRASS, knot, 0.036, { isClosed: true }).roll(180).up(1.21),
  );
}

/**
 * Four sides make the turned shapes square, with corners on the axes where the four balls sit. The
 * final yaw turns the whole group, so a flat side faces front and the balls stay on their corners.
 */
const incenseBurner = (): Solid =>
  group(
    turned(
      WALNUT,
      profile([0, 0.085, 0.085, 0.04, 0.04, 0.095], [0, 0, 0.02, 0.08, 0.12, 0.21]),
      4,
    ),
    turned(BRASS, profile([0.095, 0.104, 0.09, 0.06, 0], [0.21, 0.235, 0.235, 0.205]), 4),
    turned(BRASS, profile([0.04, 0.05, 0.05, 0.04], [0.08, 0.085, 0.115, 0.12]), 4),
    ball(BRASS, 0.011, 8).at(0.097, 0.243).around(4),
    ball(INK, 0.026, 6).up(0.22),
  ).yaw(45);

export const ORNAMENTS = [
  ...family({ ...ART, subcategory: 'clock' }, [
    ['DC-003', 'Oak wall clock', 'ساعة حائط من البلوط', onWall(1.85, clock(OAK, 0.42, 10))],
    [
      'DC-014',
      'World clocks',
      'ساعات التوقيت العالمي',
      onWall(
        1.8,
        row(3, 0.42, (index) => [
          clock(INK, 0.3, 7 + index * 4),
          box(BRASS, 0.18, 0.04, 0.008, 0).at(0, -0.23, -0.004),
        ]),
      ),
    ],
  ]),
  ...family({ ...ART, subcategory: 'ornament', mount: 'floor' }, [
    [
      'DC-016',
      'Floor vase with pampas',
      'مزهرية أرضية بأعشاب البامبا',
      { solid: pampasVase(), colliders: [patch(0.3, 0.3)], keepsOrigin: true },
    ],
    ['DC-017', 'Sculpture on a plinth', 'منحوتة على قاعدة', knotSculpture()],
  ]),
  ...family(
    { ...ART, subcategory: 'ornament', mount: 'surface', styles: ['creative', 'gulf', 'majlis'] },
    [
      [
        'DC-018',
        'Three vases',
        'ثلاث مزهريات',
        group(
          vase(PLASTER, 'bellied', 0.24).at(-0.12, 0),
          vase(CLAY, 'bottle', 0.34).at(0.03, 0, 0.06),
          vase(PINE, 'column', 0.17).at(0.12, 0, -0.04),
        ),
      ],
      [
        'DC-019',
        'Books and ring sculpture',
        'كتب ومنحوتة حلقية',
        group(bookStack(3, 1), ringSculpture(BRASS).up(0.09)),
      ],
      ['DC-020', 'Incense burner', 'مبخرة', incenseBurner()],
    ],
  ),
];
