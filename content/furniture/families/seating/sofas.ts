/*
 * Builds sofas and their relatives, with the front towards −z. A `SofaForm` describes a straight
 * sofa, and `sofaBody` turns it into base, upholstery, arms, cushions and pillows on a grid of
 * `PLACE`. `sofa` adds the seat point, and the corner and high-back variants extend that result.
 * The curved sofa, banquette and daybed are modelled on their own. Parts overlap by a centimetre
 * or so in height, so that no gaps show.
 */
import { box, softBox } from '#content/furniture/kit/boxes.ts';
import { type Finish, felt, upholstery } from '#content/furniture/kit/materials.ts';
import { roundedRectangle } from '#content/furniture/kit/outlines.ts';
import { HUE, INK, OAK, WALNUT } from '#content/furniture/kit/palette.ts';
import { plate } from '#content/furniture/kit/plates.ts';
import { group, type Parts, type Solid } from '#content/furniture/kit/solid.ts';
import {
  backCushion,
  pillow,
  roundCushion,
  seatCushion,
} from '#content/furniture/parts/cushions.ts';
import { frame, slats, surround } from '#content/furniture/parts/joinery.ts';
import { sledLegs, splayedLegs } from '#content/furniture/parts/legs.ts';
import { type Design, family, type Kind, patch } from '#content/furniture/piece.ts';
import type { Vec3 } from '#content/shared/vector.ts';

const SEAT_HEIGHT = 0.45;
/**
 * The width of one person's place. Cushions, backs and the corner wing are all set out in steps of
 * it.
 */
const PLACE = 0.7;
const DEPTH = 0.88;
const HIPS_Z = -0.16;
/**
 * The keys are also the choices for `arms`. The zero for `none` lets the width sums work without a
 * special case.
 */
const ARM_WIDTHS = { full: 0.17, slim: 0.08, wood: 0.05, none: 0 };

interface SofaForm {
  places: number;
  hue: string;
  arms: keyof typeof ARM_WIDTHS;
  base: 'legs' | 'plinth' | 'sled';
  back?: 'cushions' | 'channels';
  pillows?: readonly string[];
}

/**
 * The outer width: three places with full arms make 2.1 + 0.34 = 2.44.
 */
const widthOf = ({ places, arms }: SofaForm): number => places * PLACE + 2 * ARM_WIDTHS[arms];

/**
 * Each base takes half the sofa's outer width and rises to 0.15 or 0.16, a little into the body,
 * which starts at 0.14.
 */
const BASES = {
  legs: (x: number) => splayedLegs(OAK, x - 0.09, 0.36, 0.16, 0.025, 0.021),
  plinth: (x: number) => box(WALNUT, 2 * x - 0.1, 0.15, DEPTH - 0.14),
  sled: (x: number) => sledLegs(INK, x - 0.14, 0.36, 0.16, 0.011, 0),
};

/**
 * The arm is built around x 0 and moved into place by `sofaBody`; `false` leaves it out.
 */
function arm(cloth: Finish, arms: SofaForm['arms']): Parts {
  if (arms === 'none') return false;
  // The frame is modelled facing the front, as wide as the sofa is deep, and turned by 90 degrees
  // at the end. The slats have to be added before that turn.
  if (arms === 'wood')
    return group(
      frame(OAK, DEPTH - 0.04, 0.46, 0.04, 0.05),
      slats(OAK, 0.7, 0.42, 0.016, 0.07).at(0, 0.02, -0.025),
    )
      .at(0, 0.14, 0.025)
      .yaw(90);
  return softBox(cloth, ARM_WIDTHS[arms], arms === 'full' ? 0.44 : 0.52, DEPTH, {
    radius: 0.065,
    divisions: [1, 2, 3],
    bulge: 0.008,
  }).up(0.14);
}

/** The first leans into the left corner, the second into the right, the third on the first. */
const scatterPillows = (hues: readonly string[], halfWidth: number): Parts =>
  hues.map((hue, index) => {
    const side = index % 2 ? 1 : -1;
    // With a half width of 1.05 the pillows stand at x −0.82, 0.82 and −0.58, the third also 0.08
    // further forward. A fifth would land exactly on the third.
    const inwards = index > 1 ? 0.24 : 0;
    return pillow(felt(hue), 0.42, 0.4)
      .pitch(20)
      .roll(side * 4)
      .yaw(side * 16)
      .at(side * (halfWidth - 0.23 - inwards), SEAT_HEIGHT - 0.01, -inwards / 3);
  });

function sofaBody(form: SofaForm): Solid {
  const { places, hue, arms, base, back = 'cushions', pillows = [] } = form;
  const cloth = upholstery(hue);
  const inner = places * PLACE;
  // Cushions come one to a place with 1 cm between them. Channels come four to a place and are 1
  // cm wider than their step, so they press together: four places give 16 channels of 0.185 at
  // steps of 0.175.
  const backrest =
    back === 'cushions'
      ? backCushion(cloth, PLACE - 0.01, 0.4).row(places, PLACE)
      : softBox(cloth, PLACE / 4 + 0.01, 0.42, 0.16, { radius: 0.075, divisions: [1, 1, 1] }).row(
          places * 4,
          PLACE / 4,
        );
  // With arms, the body is 0.04 wider than its places and reaches 2 cm into either side; without
  // them it keeps the exact width. The arm is wrapped in a group because it may be `false`, which
  // has no `at`.
  return group(
    BASES[base](widthOf(form) / 2),
    softBox(cloth, inner + (arms === 'none' ? 0 : 0.04), 0.16, DEPTH - 0.04, {
      radius: 0.035,
      steps: 1,
    }).up(0.14),
    softBox(cloth, inner + (arms === 'none' ? 0 : 0.04), 0.54, 0.15, { radius: 0.06 }).at(
      0,
      0.16,
      DEPTH / 2 - 0.075,
    ),
    group(arm(cloth, arms))
      .at((inner + ARM_WIDTHS[arms]) / 2, 0)
      .bothSides(),
    seatCushion(cloth, PLACE - 0.005, 0.15, 0.7)
      .row(places, PLACE)
      .at(0, 0.285, -0.085),
    backrest.pitch(11).at(0, 0.41, 0.19),
    scatterPillows(pillows, inner / 2),
  );
}

/** The seat is the middle cushion, or the one to the right of the middle. */
const seatOn = (places: number): Design['seat'] => ({
  height: SEAT_HEIGHT,
  x: places % 2 ? 0 : PLACE / 2,
  z: HIPS_Z,
});

const sofa = (form: SofaForm, ...extras: Parts[]): Design => ({
  solid: group(sofaBody(form), extras),
  seat: seatOn(form.places),
});

/**
 * The heights repeat those of `sofaBody`, so that a wing made of these lies flush with the sofa;
 * change both together.
 */
const ottoman = (cloth: Finish, width: number, depth: number): Solid =>
  group(
    splayedLegs(OAK, width / 2 - 0.07, depth / 2 - 0.07, 0.16, 0.025, 0.021),
    softBox(cloth, width, 0.16, depth, { radius: 0.035, steps: 1 }).up(0.14),
    seatCushion(cloth, width, 0.15, depth).up(0.285),
  );

/** A sofa whose right end carries on to the front by some places; more than one get a back. */
function cornerSofa(form: SofaForm, places: number): Design {
  const reach = places * PLACE;
  const cloth = upholstery(form.hue);
  // The wing lies under the last place and starts at the sofa's front edge. For three places and a
  // reach of 0.7 its centre is x 0.7, z −0.79, and it covers z −0.44 to −1.14.
  const [x, z] = [((form.places - 1) * PLACE) / 2, -(DEPTH + reach) / 2];
  // The side panel is 0.7 longer than the wing and moved back by half of that, so it also runs
  // along the sofa's own end. The cushions are tilted before the turn, which makes them lean away
  // from the wing.
  const back = [
    softBox(cloth, 0.17, 0.56, reach + 0.7, { radius: 0.065 }).at(
      x + PLACE / 2 + 0.087,
      0.14,
      z + 0.35,
    ),
    backCushion(cloth, PLACE, 0.4)
      .row(places, PLACE)
      .pitch(11)
      .yaw(90)
      .at(x + 0.25, 0.41, z),
  ];
  const wing = ottoman(cloth, PLACE - 0.005, PLACE - 0.005)
    .row(places, PLACE)
    .yaw(90)
    .at(x, 0, z);
  // The seat has to follow the spread to replace the one from `sofa`. It moves one place in from
  // the wing, where there is room for legs: x 0 with three places, 0.35 with four. Two colliders
  // instead of one box leave the inner corner free to walk into.
  return {
    ...sofa(form, wing, places > 1 && back),
    seat: { height: SEAT_HEIGHT, x: x - PLACE, z: HIPS_Z },
    colliders: [patch(widthOf(form), DEPTH), patch(PLACE + 0.17, reach, x + 0.085, z)],
  };
}

function curvedSofa(cloth: Finish): Design {
  const radius = 1.9;
  const bentAt =
    (depth: number) =>
    ([x, y, z]: Vec3): Vec3 => {
      // The distance from the bend's centre, so parts with a larger z or depth lie on a wider arc.
      const reach = radius + depth + z;
      // Here x is a length along the arc, and subtracting the radius keeps the middle at the
      // origin. A point at x 1.2 turns by 36 degrees and lands at x 1.12, z −0.37, so the ends
      // come forward.
      return [Math.sin(x / radius) * reach, y, Math.cos(x / radius) * reach - radius];
    };
  // The many divisions along x give the warp points to bend; with one the boxes would stay
  // straight. The pillows keep their shape and are instead pushed out to the arc, turned about its
  // centre and moved back by the radius.
  const solid = group(
    softBox(WALNUT, 2.1, 0.08, 0.62, {
      radius: 0.01,
      steps: 1,
      divisions: [10, 1, 1],
      warp: bentAt(0),
    }),
    softBox(cloth, 2.4, 0.39, 0.86, {
      radius: 0.13,
      steps: 3,
      divisions: [12, 1, 2],
      warp: bentAt(0),
    }).up(0.06),
    softBox(cloth, 2.2, 0.46, 0.26, {
      radius: 0.13,
      steps: 3,
      divisions: [12, 1, 1],
      warp: bentAt(0.3),
    }).up(0.32),
    [HUE.clay, HUE.moss].map((hue, index) =>
      pillow(felt(hue), 0.42, 0.38)
        .pitch(18)
        .at(0, 0.44, radius + 0.04)
        .yaw(index ? 21 : -20)
        .at(0, 0, -radius),
    ),
  );
  return { solid, seat: seatOn(1) };
}

function highBackSofa(form: SofaForm, wallHue: string): Design {
  // The wall wraps round the outside, so it is wider than the sofa: one place without arms gives
  // 0.85.
  const width = widthOf(form) + 0.15;
  return sofa(
    form,
    surround(felt(wallHue), width, DEPTH + 0.08, 1.24, 0.07, 0.13).at(0, 0.14, 0.04),
  );
}

/**
 * Nine channels of 0.205 at steps of 0.197 span 1.78, the width of the seat cushion.
 */
const banquette = (cloth: Finish): Design => ({
  solid: group(
    box(OAK, 1.8, 0.34, 0.56),
    box(OAK, 1.8, 1.12, 0.06).at(0, 0, 0.31),
    softBox(cloth, 1.78, 0.12, 0.56, { radius: 0.04, crown: 0.012 }).at(0, 0.335, -0.03),
    softBox(cloth, 0.205, 0.6, 0.1, { divisions: [1, 1, 1] })
      .row(9, 0.197)
      .pitch(5)
      .at(0, 0.47, 0.19),
  ),
  seat: { height: 0.46, z: -0.03 },
});

/**
 * The bolster is laid down along the depth, from z −0.35 to 0.35. Its centre at 0.535 sinks it 5
 * mm into the cushions, whose top is 0.44.
 */
const daybed = (cloth: Finish): Design => ({
  solid: group(
    splayedLegs(WALNUT, 0.85, 0.32, 0.27, 0.03, 0.026),
    plate(WALNUT, roundedRectangle(1.95, 0.8, 0.05), 0.05).up(0.26),
    softBox(cloth, 0.325, 0.13, 0.76, { radius: 0.045, divisions: [1, 1, 2], crown: 0.008 })
      .row(6, 0.312)
      .up(0.31),
    roundCushion(cloth, 0.1, 0.7).pitch(90).at(0.78, 0.535, -0.35),
  ),
  seat: { height: 0.44, z: -0.11 },
});

export const SOFA: Kind = {
  category: 'seating',
  subcategory: 'sofa',
  entityType: 'sofa',
  rooms: ['lobby', 'social', 'executive'],
};

export const SOFAS = [
  ...family(SOFA, [
    [
      'LN-007',
      'Modular sofa seat',
      'وحدة أريكة مفردة',
      sofa({ places: 1, hue: HUE.ochre, arms: 'none', base: 'plinth' }),
    ],
    [
      'LN-008',
      'Slim-arm sofa for two',
      'أريكة لشخصين بمساند رفيعة',
      sofa({ places: 2, hue: HUE.cognac, arms: 'slim', base: 'sled' }),
    ],
    [
      'LN-009',
      'Oak-frame sofa',
      'أريكة بهيكل من البلوط',
      sofa({ places: 2, hue: HUE.moss, arms: 'wood', base: 'legs', pillows: [HUE.boucle] }),
    ],
    [
      'LN-010',
      'Three-seat sofa',
      'أريكة بثلاثة مقاعد',
      sofa({
        places: 3,
        hue: HUE.seaGreen,
        arms: 'full',
        base: 'legs',
        pillows: [HUE.clay, HUE.boucle, HUE.ochre],
      }),
    ],
    [
      'LN-011',
      'Two-seat sofa',
      'أريكة بمقعدين',
      sofa({
        places: 2,
        hue: HUE.boucle,
        arms: 'full',
        base: 'legs',
        pillows: [HUE.moss, HUE.ochre],
      }),
    ],
    [
      'LN-012',
      'Channelled four-seat sofa',
      'أريكة مضلّعة بأربعة مقاعد',
      sofa({ places: 4, hue: '#476559', arms: 'slim', base: 'plinth', back: 'channels' }),
    ],
    [
      'LN-013',
      'Sofa with chaise',
      'أريكة بامتداد للاسترخاء',
      cornerSofa(
        { places: 3, hue: HUE.stone, arms: 'full', base: 'legs', pillows: [HUE.denim, HUE.clay] },
        1,
      ),
    ],
    [
      'LN-014',
      'Corner sofa',
      'أريكة زاوية',
      cornerSofa({ places: 4, hue: HUE.sage, arms: 'full', base: 'legs', pillows: [HUE.ochre] }, 2),
    ],
    ['LN-015', 'Curved lobby sofa', 'أريكة استقبال منحنية', curvedSofa(upholstery(HUE.boucle))],
    [
      'LN-016',
      'Daybed with bolster',
      'أريكة استرخاء بوسادة أسطوانية',
      daybed(upholstery(HUE.clay)),
    ],
  ]),
  ...family({ ...SOFA, subcategory: 'high-back sofa', rooms: ['focus', 'social'] }, [
    [
      'LN-019',
      'High-back privacy seat',
      'مقعد خصوصية بظهر عالٍ',
      highBackSofa({ places: 1, hue: HUE.ochre, arms: 'none', base: 'sled' }, HUE.stone),
    ],
    [
      'LN-020',
      'High-back sofa for two',
      'أريكة بظهر عالٍ لشخصين',
      highBackSofa(
        { places: 2, hue: HUE.seaGreen, arms: 'none', base: 'legs', pillows: [HUE.clay] },
        '#476559',
      ),
    ],
    [
      'LN-021',
      'High-back sofa for three',
      'أريكة بظهر عالٍ لثلاثة',
      highBackSofa(
        { places: 3, hue: HUE.boucle, arms: 'none', base: 'sled', pillows: [HUE.moss, HUE.ochre] },
        HUE.clay,
      ),
    ],
  ]),
  ...family({ ...SOFA, subcategory: 'banquette', rooms: ['social'], styles: ['cafe'] }, [
    ['LN-022', 'Café banquette', 'مقعد مقهى طويل', banquette(upholstery(HUE.moss))],
  ]),
];
