/*
 * Builds the lounge armchairs, which face +z and have their backs towards −z, so a negative pitch
 * leans a part backwards. Two forms of upholstery are bent from straight soft boxes: `tub` wraps a
 * slab into back and arms, and `tubSeat` rounds a cushion to sit inside it. The chair makers stack
 * these with legs and frames, and `lounging` adds the point where a person sits.
 */
import { box, softBox } from '#content/furniture/kit/boxes.ts';
import { stepwise } from '#content/furniture/kit/lists.ts';
import { type Finish, felt, upholstery } from '#content/furniture/kit/materials.ts';
import { oval, squircle } from '#content/furniture/kit/outlines.ts';
import { BRASS, CANE, HUE, OAK, WALNUT } from '#content/furniture/kit/palette.ts';
import { plate } from '#content/furniture/kit/plates.ts';
import { group, type Parts, type Solid } from '#content/furniture/kit/solid.ts';
import { rod, tube } from '#content/furniture/kit/tubes.ts';
import { cylinder } from '#content/furniture/kit/turned.ts';
import { backCushion, horseshoe, pillow, seatCushion } from '#content/furniture/parts/cushions.ts';
import { frame, slats } from '#content/furniture/parts/joinery.ts';
import { splayedLegs } from '#content/furniture/parts/legs.ts';
import { type Design, family } from '#content/furniture/piece.ts';
import { lerp, smoothstep, type Vec3 } from '#content/shared/vector.ts';

const SEAT_HEIGHT = 0.45;

const lounging = (...parts: Parts[]): Design => ({
  solid: group(parts),
  seat: { height: SEAT_HEIGHT, z: 0.07 },
});

/** Back and arms in one sweep; the arms fall to `armShare` of the back's height. */
function tub(cloth: Finish, height: number, armShare: number, thickness = 0.1): Solid {
  // The length of the slab before it is bent, so x runs from −0.75 to 0.75 along the sweep.
  const reach = 1.5;
  const warp = ([x, y, z]: Vec3): Vec3 => {
    // The full height is kept up to 0.19 from the middle and the arm's share holds from 0.675
    // outwards, with a smooth fall between.
    const kept = lerp(1, armShare, smoothstep(0.25, 0.9, Math.abs(x) / (reach / 2)));
    // Measured from the lower edge, so scaling lowers the top and leaves the bottom level. A
    // height of 0.46 with a share of 0.66 gives arms of 0.30.
    const above = (y + height / 2) * kept;
    // The shift in z grows by 8% of the height, which makes the wall lean as it rises.
    return horseshoe(0.32, [x, above - height / 2, z + above * 0.08]);
  };
  return softBox(cloth, reach, height, thickness, { divisions: [18, 2, 1], warp });
}

/**
 * The cushion hangs from its top at 0.44, so a greater height only extends it downwards: 0.17
 * starts at 0.27, and 0.38 starts at 0.06.
 */
const tubSeat = (cloth: Finish, height: number): Solid =>
  softBox(cloth, 0.58, height, 0.64, {
    radius: 0.06,
    divisions: [3, 1, 4],
    crown: 0.022,
    warp: ([x, y, z]) => {
      // The half sizes match the 0.58 by 0.64 box. The back half is rounded strongly to follow the
      // tub and the front stays nearly square.
      const [across, along] = squircle([x, z], [0.29, 0.32], z < 0 ? 0.9 : 0.12);
      return [across, y, along];
    },
  }).at(0, SEAT_HEIGHT - 0.01 - height, 0.025);

const lumbarPillow = (hue: string): Solid =>
  pillow(felt(hue), 0.42, 0.28, 0.14)
    .pitch(-14)
    .at(0, SEAT_HEIGHT - 0.01, -0.13);

/**
 * The parts overlap slightly so that no gap opens: the plate fills 0.24 to 0.275, the legs end at
 * 0.245, and the tub and seat begin at 0.27.
 */
const leggedTub = (
  cloth: Finish,
  height: number,
  armShare: number,
  legs: Finish,
  accent: string,
): Design =>
  lounging(
    tub(cloth, height, armShare).up(0.27),
    tubSeat(cloth, 0.17),
    plate(legs, oval(0.64, 0.62, 3, 24), 0.035).up(0.24),
    splayedLegs(legs, 0.27, 0.26, 0.245, 0.06, 0.022),
    lumbarPillow(accent),
  );

function framedArmchair(cloth: Finish): Design {
  // The feet start a few millimetres below the floor, because the slanted rods would otherwise
  // show a gap under one edge.
  const side = group(
    rod(WALNUT, [0.32, -0.003, 0.32], [0.32, 0.57, 0.26], 0.014, 0.021),
    rod(WALNUT, [0.32, -0.005, -0.38], [0.32, 0.55, -0.2], 0.014, 0.021),
    plate(WALNUT, oval(0.07, 0.66, 4, 20), 0.022, { bevel: 0.008 })
      .pitch(-2)
      .at(0.32, 0.555, 0.02),
  );
  // Cushion, frame and slats are assembled upright and tilted as one about their foot before being
  // moved, so they stay aligned.
  return lounging(
    side.bothSides(),
    box(WALNUT, 0.63, 0.04, 0.58).up(0.28),
    seatCushion(cloth, 0.58, 0.12, 0.6).at(0, 0.315, 0.04),
    group(
      backCushion(cloth, 0.56, 0.42, 0.12).at(0, 0.1, 0.07),
      frame(WALNUT, 0.58, 0.48, 0.035, 0.024),
      slats(WALNUT, 0.5, 0.46, 0.012, 0.1).at(0, 0.01, -0.012),
    )
      .pitch(-15)
      .at(0, 0.31, -0.25),
  );
}

const clubChair = (cloth: Finish): Design =>
  lounging(
    softBox(cloth, 0.16, 0.52, 0.78, { radius: 0.06, bulge: 0.008 }).at(0.35, 0.08).bothSides(),
    softBox(cloth, 0.6, 0.64, 0.16, { radius: 0.06 }).at(0, 0.08, -0.31),
    softBox(cloth, 0.58, 0.22, 0.7, { radius: 0.03, steps: 1 }).up(0.08),
    seatCushion(cloth, 0.55, 0.15, 0.6).at(0, 0.29, 0.07),
    backCushion(cloth, 0.53, 0.36, 0.14).pitch(-10).at(0, 0.43, -0.15),
    splayedLegs(WALNUT, 0.35, 0.31, 0.1, 0, 0.028),
  );

function rattanChair(cloth: Finish): Design {
  // A share of −1 to 1 runs round the horseshoe from one front end to the other.
  const rim = (share: number, flare: number, y: number) =>
    horseshoe(0.31, [share * 0.72, y, flare]);
  // The rim is 0.8 high behind and falls to 0.6 at the front; a share of 0.6 gives 0.7.
  const top = (share: number) =>
    rim(share, 0.04, lerp(0.8, 0.6, smoothstep(0.2, 1, Math.abs(share))));
  const shares = stepwise(22, (share) => share * 2 - 1);
  // One tube climbs from the floor, follows the rim and comes down again, so its ends serve as
  // front legs. The upright canes skip the first and last share, where those legs already stand,
  // and start at 0.32, inside the seat plate.
  return lounging(
    tube(CANE, [rim(-1, 0.01, -0.003), ...shares.map(top), rim(1, 0.01, -0.003)], 0.017),
    shares
      .slice(1, -1)
      .map((share) => tube(CANE, [rim(share, -0.01, 0.32), top(share)], 0.0065, { sides: 5 })),
    plate(CANE, oval(0.64, 0.64, 2.8, 24), 0.035, { bevel: 0.012 }).up(0.3),
    rod(CANE, [0.24, -0.003, -0.28], [0.2, 0.31, -0.2], 0.016).bothSides(),
    tubSeat(cloth, 0.11).sized(0.96, 1, 0.92),
    lumbarPillow(HUE.moss),
  );
}

/**
 * The barrel chair has no legs: its tub sinks 1 cm into the 0.06 brass disc, and its seat of 0.38
 * is just deep enough to rest on the disc.
 */
export const ARMCHAIRS = family(
  {
    category: 'seating',
    subcategory: 'armchair',
    entityType: 'seat',
    rooms: ['lobby', 'social', 'executive', 'focus'],
    styles: ['creative'],
  },
  [
    [
      'LN-001',
      'Walnut-frame armchair',
      'كرسي استرخاء بهيكل من الجوز',
      framedArmchair(upholstery(HUE.moss)),
    ],
    ['LN-002', 'Leather club chair', 'كرسي جلدي وثير', clubChair(upholstery(HUE.cognac))],
    [
      'LN-003',
      'Bouclé tub chair',
      'كرسي دائري من قماش البوكليه',
      leggedTub(upholstery(HUE.boucle), 0.46, 0.66, OAK, HUE.clay),
    ],
    [
      'LN-004',
      'High-back reading chair',
      'كرسي قراءة بظهر عالٍ',
      leggedTub(upholstery('#476559'), 0.86, 0.38, WALNUT, HUE.ochre),
    ],
    [
      'LN-005',
      'Swivel barrel chair',
      'كرسي أسطواني دوّار',
      lounging(
        cylinder(BRASS, 0.29, 0.06, 28),
        tub(upholstery(HUE.clay), 0.66, 0.92, 0.13).up(0.05),
        tubSeat(upholstery(HUE.clay), 0.38),
      ),
    ],
    [
      'LN-006',
      'Rattan lounge chair',
      'كرسي استرخاء من الخيزران',
      rattanChair(upholstery(HUE.boucle)),
    ],
  ],
);
