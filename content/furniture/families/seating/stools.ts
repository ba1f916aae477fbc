/*
 * Assembles stools and poufs from shared cushion, leg and tube parts. Small helpers make the
 * repeated solids, and the rows at the end lift those into place and pass them to seated with a
 * sitting height. That height has to match the top of the cushion, so the two must change
 * together. The beanbag bypasses seated: it bends one soft box and reports its own seat point.
 */
import { softBox } from '#content/furniture/kit/boxes.ts';
import { type Finish, shaded, upholstery } from '#content/furniture/kit/materials.ts';
import { circle, squircle } from '#content/furniture/kit/outlines.ts';
import { BRASS, HUE, INK, OAK } from '#content/furniture/kit/palette.ts';
import { plate } from '#content/furniture/kit/plates.ts';
import { group, type Solid } from '#content/furniture/kit/solid.ts';
import { hoop, rod } from '#content/furniture/kit/tubes.ts';
import { ball, cylinder } from '#content/furniture/kit/turned.ts';
import { roundCushion } from '#content/furniture/parts/cushions.ts';
import { discFoot, radialLegs, splayedLegs } from '#content/furniture/parts/legs.ts';
import { type Design, family } from '#content/furniture/piece.ts';
import { smoothstep, type Vec3 } from '#content/shared/vector.ts';
import { CHAIR, seated, shell } from './chairs.ts';

/**
 * Cushions are lifted by this minus their own thickness, as in 0.72 - 0.07 = 0.65, so the sitting
 * surface stays put when the padding changes.
 */
const STOOL_HEIGHT = 0.72;

/**
 * One bar at distance half from the centre, repeated at quarter turns to close a square; half has
 * to suit the spread of the legs at that height.
 */
const footRing = (finish: Finish, half: number, height: number): Solid =>
  rod(finish, [-half, height, half], [half, height, half], 0.009).around(4);

/**
 * circle takes a diameter, hence 2 * radius. The piping lies 0.075 below the top, at 0.315 for a
 * height of 0.39.
 */
const pouf = (cloth: Finish, radius: number, height: number): Solid =>
  group(
    roundCushion(cloth, radius, height),
    hoop(shaded(cloth, 0.78), circle(2 * radius), 0.006)
      .up(height - 0.075)
      .fine(),
  );

/** Gores sewn together like the segments of a pumpkin. */
const goredPouf = (cloth: Finish): Solid =>
  group(
    ball(cloth, 0.21, 16).sized(0.55, 1, 0.8).at(0, 0.21, 0.115).around(10),
    roundCushion(shaded(cloth, 0.8), 0.14, 0.1).up(0.325),
  );

/** A sack with a hollow sat into it, which pushes the filling up behind and at the sides. */
function beanbag(cloth: Finish): Design {
  const slump = ([x, y, z]: Vec3): Vec3 => {
    // Zero up to y = -0.2 and one from y = 0.2, with y measured from mid-height, so the underside
    // stays flat on the floor.
    const above = smoothstep(-0.2, 0.2, y);
    const hollow = 0.14 * Math.exp(-16 * (x * x + 0.55 * (z - 0.12) ** 2));
    // The edges run from high to low, so the rise grows towards the back: 0 at z = 0.25, 0.12 at z
    // = -0.05 and the full 0.24 at z = -0.35.
    const backrest = 0.24 * smoothstep(0.25, -0.35, z);
    // Seven whole waves fit one turn, so the ripple joins up where the angle jumps from pi to -pi;
    // a fractional count would leave a seam.
    const creases = 1 + 0.02 * Math.sin(Math.atan2(z, x) * 7) * above;
    // The half-extents are half the box's 0.92 and 0.96 and must follow them.
    const [across, along] = squircle([x, z], [0.46, 0.48], 0.45);
    return [across * creases, y + above * (backrest - hollow), along * creases];
  };
  const solid = softBox(cloth, 0.92, 0.55, 0.96, {
    radius: 0.22,
    steps: 4,
    divisions: [7, 1, 8],
    warp: slump,
  });
  return { solid, seat: { height: 0.45, z: 0.2 } };
}

export const STOOLS = [
  ...family({ ...CHAIR, subcategory: 'stool', rooms: ['social'], styles: ['cafe'] }, [
    [
      'SE-013',
      'Upholstered bar stool',
      'مقعد مرتفع منجّد',
      seated(
        STOOL_HEIGHT,
        roundCushion(upholstery(HUE.sage), 0.19, 0.07).up(STOOL_HEIGHT - 0.07),
        splayedLegs(OAK, 0.18, 0.18, 0.66, 0.07),
        footRing(BRASS, 0.152, 0.27),
      ),
    ],
    [
      'SE-014',
      'Bar stool with backrest',
      'مقعد مرتفع بمسند ظهر',
      seated(
        STOOL_HEIGHT,
        shell(upholstery(HUE.cognac), 0.24, 0.028, 0.05).sized(0.88).up(STOOL_HEIGHT),
        splayedLegs(INK, 0.21, 0.2, 0.7, 0.08, 0.013),
        footRing(INK, 0.175, 0.27),
      ),
    ],
    [
      'SE-015',
      'Swivel counter stool',
      'مقعد مرتفع دوّار',
      seated(
        STOOL_HEIGHT,
        roundCushion(upholstery(HUE.pine), 0.2, 0.1).up(STOOL_HEIGHT - 0.1),
        discFoot(BRASS, 0.21, 0.63, 0.024),
        group(
          hoop(BRASS, circle(0.32, 20), 0.009),
          rod(BRASS, [-0.16, 0, 0], [0.16, 0, 0], 0.007),
        ).up(0.27),
      ),
    ],
    [
      'SE-016',
      'Three-legged stool',
      'مقعد بثلاث أرجل',
      seated(
        0.45,
        plate(OAK, circle(0.35), 0.035, { bevel: 0.01 }).up(0.415),
        radialLegs(OAK, 3, 0.19, 0.11, 0.42, 0.023),
      ),
    ],
  ]),
  ...family(
    { ...CHAIR, subcategory: 'pouf', rooms: ['social', 'lobby'], styles: ['creative', 'majlis'] },
    [
      [
        'SE-020',
        'Round pouf',
        'مقعد بف دائري',
        seated(
          0.42,
          cylinder(OAK, 0.22, 0.04, 24),
          pouf(upholstery(HUE.ochre), 0.25, 0.39).up(0.03),
        ),
      ],
      ['SE-021', 'Gored pouf', 'مقعد بف مضلّع', seated(0.42, goredPouf(upholstery(HUE.clay)))],
      ['SE-024', 'Beanbag', 'مقعد إسفنجي مرن', beanbag(upholstery(HUE.denim))],
    ],
  ),
];
