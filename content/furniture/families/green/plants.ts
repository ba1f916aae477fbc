/*
 * Builds potted, desk and hanging plants from foliage helpers, and supplies the pot assembly and
 * base kind that the trees reuse. A growth function or a shape constant yields parts that start at
 * y 0; potted lifts them into a pot and adds the collider, and onStand may then raise the whole.
 * Variation comes from the index or a fixed number passed to the helpers. The hanging plant skips
 * potted and assembles its own pot and cords.
 */
import { box } from '#content/furniture/kit/boxes.ts';
import { stepwise, times } from '#content/furniture/kit/lists.ts';
import { type Finish, greenery, paint } from '#content/furniture/kit/materials.ts';
import {
  BARK,
  BRASS,
  CANE,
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
  SLATE,
  STONE,
} from '#content/furniture/kit/palette.ts';
import { leaf } from '#content/furniture/kit/sheets.ts';
import { group, type Parts, type Solid } from '#content/furniture/kit/solid.ts';
import { alongCurve, rod, sidePath, tube } from '#content/furniture/kit/tubes.ts';
import { ball, cylinder, profile, ribbed } from '#content/furniture/kit/turned.ts';
import {
  DARK,
  FRESH,
  type Frond,
  fronds,
  leafCloud,
  leafyStem,
  type PotForm,
  pot,
  type Rosette,
  rosette,
  SILVERY,
  type Stalked,
  stalkedLeaves,
  vine,
} from '#content/furniture/parts/foliage.ts';
import { type Design, family, type Kind, patch } from '#content/furniture/piece.ts';
import { lerp, type Vec2 } from '#content/shared/vector.ts';

type Pot = [form: PotForm, finish: Finish, radius: number, height: number];

/** Only the pot blocks the way; the office turns a plant about its origin. */
export function potted([form, finish, radius, height]: Pot, ...growth: Parts[]): Design {
  // Growth starts at 88 percent of the pot's height, so it emerges from inside the rim: 0.352 in a
  // pot 0.4 high. Growth functions can therefore treat y 0 as the soil.
  return {
    solid: group(pot(finish, form, radius, height), group(growth).up(height * 0.88)),
    colliders: [patch(2 * radius, 2 * radius)],
    keepsOrigin: true,
  };
}

/**
 * The radius must equal that of the pot in the design, because the legs stand just outside it.
 * Collider and origin flag are carried over unchanged; only the solid is replaced.
 */
function onStand(design: Design, radius: number, height: number): Design {
  // One quarter of the stand. The bar runs from the centre to the pot's radius and its upper face
  // is at height, so four copies form the cross the pot rests on, while the legs continue 0.16
  // higher beside it.
  const stand = group(
    rod(OAK, [radius + 0.014, 0, 0], [radius + 0.014, height + 0.16, 0], 0.014),
    box(OAK, radius, 0.03, 0.022).at(radius / 2, height - 0.03),
  );
  return { ...design, solid: group(stand.around(4), design.solid.up(height)) };
}

/**
 * Spreads the stems evenly round the pot, each curving outwards to 0.15 at its tip; three heights
 * give turns of 0, 120 and 240 degrees. Adding the leaf count to the index gives plants with
 * different counts different variation numbers.
 */
const stems = (
  heights: readonly number[],
  leaves: number,
  blade: Vec2,
  greens = FRESH,
  bare = 0.3,
): Parts =>
  heights.map((height, index) =>
    leafyStem(
      sidePath(0, [0.03, 0.08, 0.15], [0, height / 2, height]),
      leaves,
      blade,
      index + leaves,
      greens,
      bare,
    ).yaw((index * 360) / heights.length),
  );

/**
 * The leaf head sits at the cane's leaning tip, z 0.12, slightly below its end so no gap shows.
 * The fixed 120 degree turn suits three canes; a fourth would point the same way as the first.
 */
const canes = (heights: readonly number[]): Parts =>
  heights.map((height, index) =>
    group(
      rod(BARK, [0, 0, 0.04], [0, height, 0.12], 0.022, 0.016),
      rosette(
        {
          count: 36,
          reach: 0.42,
          width: 0.035,
          lift: [88, -5],
          droop: 45,
          steps: 3,
          greens: index % 2 ? FRESH : DARK,
        },
        index,
      ).at(0, height - 0.02, 0.12),
    ).yaw(index * 120),
  );

const CACTUS = paint('#5f8260');

/**
 * The shoulder begins one radius below the top and narrows almost to a point. Levels must rise, so
 * the height has to exceed about 1.43 times the radius; the shortest column used, 0.28 at radius
 * 0.062, is well above that.
 */
const cactusColumn = (radius: number, height: number): Solid =>
  ribbed(
    CACTUS,
    profile(
      [radius * 0.8, radius, radius, radius * 0.75, 0.004],
      [0, height * 0.3, height - radius, height - radius * 0.3, height],
    ),
    9,
  );

/**
 * Each column is tilted, moved off centre and only then turned, so the turn carries it round the
 * pot. Tilts run 0, 2, 4 and 6 degrees, and steps of 95 degrees avoid a regular square.
 */
const cacti = (): Parts =>
  [1.15, 0.8, 0.5, 0.28].map((height, index) =>
    cactusColumn(0.062, height)
      .pitch(index * 2)
      .at(0, 0, 0.075)
      .yaw(index * 95),
  );

const blossom = (finish: Finish, size: number): Solid =>
  group(
    leaf(finish, size, size * 0.85, { steps: 3, droop: 20 })
      .pitch(-20)
      .around(5),
    ball(OCHRE, size * 0.16, 6),
  );

function orchid(): Parts {
  // The path climbs to 0.43, then bends out and slightly down. Stem and flowers are both sampled
  // from it, so a change here moves them together.
  const spike = sidePath(0, [0, 0.01, 0, -0.06, -0.15], [0, 0.18, 0.34, 0.43, 0.42]);
  const spray = group(
    tube(
      MOSS,
      stepwise(8, (share) => alongCurve(spike, share)),
      0.003,
      { sides: 4 },
    ),
    stepwise(5, (share, index) =>
      blossom(greenery('#e0d3d0'), 0.036)
        .pitch(-75)
        .yaw(index % 2 ? 60 : -50)
        .at(...alongCurve(spike, lerp(0.45, 1, share))),
    ),
  );
  // Both sprays are the same solid; the second is smaller and turned 130 degrees from the first,
  // which hides the repetition.
  return [
    rosette(
      { count: 6, reach: 0.2, width: 0.07, lift: [50, 22], droop: 55, steps: 5, greens: DARK },
      2,
    ),
    spray.yaw(50),
    spray.sized(0.85).yaw(-80),
  ];
}

/**
 * Index 0 stays in the centre; the other four move out by 0.075 and are turned by 90, 180, 270 and
 * 360 degrees, one to each side.
 */
const succulents = (): Parts =>
  times(5, (index) =>
    rosette(
      {
        count: 24,
        reach: 0.085,
        width: 0.042,
        lift: [80, 0],
        droop: -20,
        steps: 3,
        belly: 1.3,
        greens: index % 2 ? SILVERY : FRESH,
      },
      index,
    )
      .at(0, 0.012, index ? 0.075 : 0)
      .yaw(index * 90),
  );

/**
 * The second set uses the leaf helper for the flowers: five small, steep blades in plaster colour
 * that reach 0.66, above the 0.4 foliage.
 */
const peaceLily = (): Parts => [
  stalkedLeaves(
    {
      count: 30,
      height: 0.4,
      spread: 0.17,
      blade: [0.27, 0.11],
      lift: [65, 15],
      droop: 60,
      steps: 4,
      greens: DARK,
    },
    2,
  ),
  stalkedLeaves(
    {
      count: 5,
      height: 0.66,
      spread: 0.16,
      blade: [0.13, 0.07],
      lift: [85, 70],
      droop: 10,
      steps: 4,
      greens: [greenery(HUE.plaster)],
    },
    5,
  ),
];

/**
 * Three cords run from the pot's rim to a point at 0.62, under the brass cap. Nine vines at 40
 * degree steps close the circle, with lengths growing from 0.2 by 0.02 each, since the remainder
 * of index times 0.37 by 0.35 is 0.02 times the index here.
 */
const hangingPothos = (): Solid =>
  group(
    pot(PLASTER, 'bowl', 0.15, 0.15),
    rod(SAND, [0, 0.14, 0.145], [0, 0.62, 0], 0.003).around(3),
    cylinder(BRASS, 0.03, 0.02, 10).up(0.61),
    rosette({ count: 20, reach: 0.18, width: 0.08, lift: [80, 20], steps: 3, spread: 0.08 }, 4).up(
      0.13,
    ),
    times(9, (index) =>
      vine(0.15, 0.2 + ((index * 0.37) % 0.35), index)
        .up(0.14)
        .yaw(index * 40),
    ),
  );

/**
 * Shape constants hold the form of a species, while the varying number is passed at the call. The
 * greens are spread into a new array, so the shared DARK list is not altered.
 */
const SNAKE_PLANT: Rosette = {
  count: 22,
  reach: 0.9,
  width: 0.085,
  lift: [89, 70],
  droop: 14,
  fold: 0.35,
  steps: 5,
  spread: 0.11,
  greens: [...DARK, greenery('#7c9a58')],
};
const FERN: Frond = { reach: 0.56, droop: 95, pairs: 11, leaflet: [0.09, 0.04], bare: 0.15 };
const KENTIA: Frond = { reach: 1.35, droop: 72, pairs: 12, leaflet: [0.32, 0.05], bare: 0.42 };
const ZZ_PLANT: Frond = { reach: 0.66, droop: 25, pairs: 7, leaflet: [0.12, 0.055], bare: 0.3 };
const ELEPHANT_EAR: Stalked = {
  count: 14,
  height: 0.85,
  spread: 0.24,
  blade: [0.42, 0.34],
  lift: [30, 0],
  droop: 60,
  belly: 0.6,
};
const BIRD_OF_PARADISE: Stalked = {
  count: 11,
  height: 1.05,
  spread: 0.22,
  blade: [0.7, 0.26],
  lift: [84, 58],
  droop: 38,
  belly: 0.9,
};
const MONEY_PLANT: Stalked = {
  count: 22,
  height: 0.2,
  spread: 0.09,
  blade: [0.075, 0.075],
  lift: [15, -15],
  droop: 20,
  steps: 5,
  belly: 1,
  fold: 0.05,
};

export const PLANT: Kind = {
  category: 'plants',
  subcategory: 'potted plant',
  entityType: 'plant',
  rooms: ['lobby', 'workspace', 'social', 'meeting'],
};

/**
 * Pot tuples give form, finish, radius and height. Desk and hanging plants are separate families
 * because their mount differs from the floor plants.
 */
export const PLANTS = [
  ...family(PLANT, [
    [
      'PL-001',
      'Fiddle-leaf fig',
      'تين قيثاري',
      potted(['tapered', PLASTER, 0.2, 0.4], stems([0.9, 1.1, 1.3], 18, [0.36, 0.23])),
    ],
    [
      'PL-002',
      'Snake plant',
      'نبتة جلد النمر',
      potted(['rimmed', CLAY, 0.19, 0.34], rosette(SNAKE_PLANT, 1)),
    ],
    [
      'PL-003',
      'Boston fern on a stand',
      'سرخس على حامل',
      onStand(potted(['straight', INK, 0.16, 0.26], fronds(24, [85, 25], FERN, 2)), 0.16, 0.32),
    ],
    [
      'PL-004',
      'Kentia palm',
      'نخلة كنتيا',
      potted(['bellied', CANE, 0.2, 0.38], fronds(13, [89, 66], KENTIA, 4)),
    ],
    [
      'PL-005',
      'Elephant ear',
      'نبتة أذن الفيل',
      potted(['ribbed', PLASTER, 0.21, 0.36], stalkedLeaves(ELEPHANT_EAR, 3)),
    ],
    [
      'PL-006',
      'Bird of paradise',
      'نبتة عصفور الجنة',
      potted(['straight', STONE, 0.22, 0.44], stalkedLeaves(BIRD_OF_PARADISE, 6)),
    ],
    [
      'PL-007',
      'Rubber plant',
      'نبتة المطاط',
      potted(['bellied', SAND, 0.17, 0.32], stems([0.6, 0.8, 1], 13, [0.28, 0.15], DARK, 0.2)),
    ],
    [
      'PL-008',
      'Dragon tree',
      'نبتة الدراسينا',
      potted(['tapered', SLATE, 0.18, 0.46], canes([0.45, 0.8, 1.15])),
    ],
    [
      'PL-009',
      'ZZ plant',
      'نبتة الزاميا',
      onStand(
        potted(['straight', PLASTER, 0.15, 0.26], fronds(15, [89, 60], ZZ_PLANT, 5, DARK)),
        0.15,
        0.16,
      ),
    ],
    ['PL-010', 'Column cactus', 'صبّار عمودي', potted(['bowl', CLAY, 0.24, 0.28], cacti())],
    [
      'PL-011',
      'Bay topiary',
      'شجيرة غار مشذّبة',
      potted(
        ['rimmed', STONE, 0.2, 0.38],
        rod(BARK, [0, 0, 0], [0, 0.7, 0], 0.018),
        leafCloud(0.33, 420, [0.11, 0.06], 8).up(0.85),
      ),
    ],
    ['PL-012', 'Peace lily', 'زنبق السلام', potted(['ribbed', SAGE, 0.17, 0.3], peaceLily())],
  ]),
  ...family({ ...PLANT, subcategory: 'desk plant', mount: 'surface' }, [
    [
      'PL-013',
      'Succulent bowl',
      'وعاء نباتات عصارية',
      potted(['bowl', STONE, 0.145, 0.09], succulents()),
    ],
    ['PL-014', 'White orchid', 'أوركيد أبيض', potted(['tapered', PINE, 0.07, 0.12], orchid())],
    [
      'PL-015',
      'Money plant',
      'نبتة المال',
      potted(['bellied', CLAY, 0.07, 0.11], stalkedLeaves(MONEY_PLANT, 1)),
    ],
  ]),
  ...family({ ...PLANT, subcategory: 'hanging plant', mount: 'ceiling' }, [
    ['PL-016', 'Hanging pothos', 'نبتة بوتس معلّقة', hangingPothos()],
  ]),
];
