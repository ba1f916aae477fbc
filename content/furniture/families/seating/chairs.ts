/*
 * Builds the single chairs, which face +z, and supplies `seated`, `shell` and `CHAIR` for use
 * elsewhere. `shell` bends one sheet into seat and back; `shellChair` lifts it to seat height over
 * a base that has to reach it. The wooden and metal chairs are assembled from rods and tubes
 * instead, often as one side that is mirrored. `seated` adds the point where a person sits.
 */
import { box } from '#content/furniture/kit/boxes.ts';
import { type Finish, upholstery } from '#content/furniture/kit/materials.ts';
import { arc, arch, band, circle, oval, squircle } from '#content/furniture/kit/outlines.ts';
import { CANE, HUE, INK, OAK, SAGE, STEEL, WALNUT } from '#content/furniture/kit/palette.ts';
import { plate } from '#content/furniture/kit/plates.ts';
import { type SheetForm, sheet } from '#content/furniture/kit/sheets.ts';
import { group, type Parts, type Solid } from '#content/furniture/kit/solid.ts';
import { alongCurve, hoop, rod, sidePath, tube } from '#content/furniture/kit/tubes.ts';
import { cylinder } from '#content/furniture/kit/turned.ts';
import { pad } from '#content/furniture/parts/cushions.ts';
import { board, frame } from '#content/furniture/parts/joinery.ts';
import { sledLegs, splayedLegs, starBase } from '#content/furniture/parts/legs.ts';
import { type Design, family, type Kind } from '#content/furniture/piece.ts';
import { add, lerp, mix, scale, smoothstep, type Vec3 } from '#content/shared/vector.ts';

const SEAT_HEIGHT = 0.46;
export const seated = (height: number, ...parts: Parts[]): Design => ({
  solid: group(parts),
  seat: { height, z: -0.02 },
  keepsOrigin: true,
});

/** Seat and back in one piece, the seat's face at y 0. */
export function shell(
  finish: Finish,
  backHeight: number,
  thickness: number,
  cupping = 0.085,
): Solid {
  // The path runs from the front edge to the top of the back, with z in the first list and y in
  // the second, so both need the same number of entries. Just the last three heights follow
  // `backHeight`; the seat's curve stays as it is.
  const spine = sidePath(
    0,
    [0.25, 0.13, 0, -0.12, -0.195, -0.228, -0.25, -0.268],
    [-0.02, 0.004, -0.006, 0, 0.05, backHeight * 0.42, backHeight * 0.72, backHeight],
  );
  const form: SheetForm = (across, along) => {
    // The sines map 0 to 1 onto −1 to 1 and crowd the samples towards the edges, where the outline
    // curves. Lengthwise the sine counts for half: 0.25 becomes −0.35 − 0.25 = −0.60.
    const [u, v] = squircle(
      [Math.sin((across - 0.5) * Math.PI), Math.sin((along - 0.5) * Math.PI) * 0.5 + along - 0.5],
      [1, 1],
      0.55,
    );
    const share = (v + 1) / 2;
    // The direction towards the sitter: up on the seat, forwards on the back, and blended between
    // shares of 0.3 and 0.72.
    const inwards = mix([0, 1, 0], [0, 0.1, 1], smoothstep(0.3, 0.72, share));
    // The square of u keeps the centreline flat and raises the sides. The sine is zero at both
    // ends and peaks at a share of about 0.59, where a side with the default cupping comes in by
    // 0.012 + 0.064 = 0.076.
    const cup = u * u * (0.012 + cupping * 0.75 * Math.sin(Math.PI * share ** 1.3) ** 2);
    return add(
      add(alongCurve(spine, share), [u * lerp(0.26, 0.235, share), 0, 0]),
      scale(inwards, cup),
    );
  };
  // The sheet's thickness lies on both sides of the form, so lowering it by half brings the upper
  // face to the form's own height.
  return sheet(finish, form, [12, 20], thickness).up(-thickness / 2);
}

/**
 * The base isn't moved, so it has to be built up to the shell's underside. With a thickness of
 * 0.034 that lies near 0.426, and the oak base ends at 0.43.
 */
const shellChair = (seat: Solid, ...base: Parts[]): Design =>
  seated(SEAT_HEIGHT, seat.up(SEAT_HEIGHT), base);

const dowelBase = (finish: Finish): Solid =>
  group(splayedLegs(finish, 0.225, 0.215, 0.43, 0.1), box(INK, 0.27, 0.02, 0.25).up(0.41));

/**
 * The arm starts below the seat, passes outside it at x 0.31 and ends at 0.68; with its radius of
 * 0.01 it just carries the tablet at 0.69.
 */
const writingTablet = group(
  tube(
    INK,
    [
      [0.15, 0.42, -0.05],
      [0.31, 0.43, -0.05],
      [0.31, 0.68, 0],
      [0.27, 0.68, 0.2],
    ],
    0.01,
    { bend: 0.05 },
  ),
  plate(OAK, oval(0.28, 0.36, 3.4, 24), 0.016).at(0.24, 0.69, 0.2),
);

function spindleChair(finish: Finish): Design {
  // The spindles lean outwards, from points drawn in towards the seat's middle up to this rail.
  // They run from 0.45 to 0.8, so their ends are hidden in the seat and in the top band, which
  // fills 0.78 to 0.835.
  const rail = arc(0.22, 195, 345, 8).map(([x, z]): Vec3 => [x, 0.8, z - 0.03]);
  return seated(
    SEAT_HEIGHT,
    splayedLegs(finish, 0.2, 0.2, 0.43, 0.055),
    plate(finish, oval(0.45, 0.44, 2.8, 28), 0.032, { bevel: 0.01, undercut: 0.02 }).up(
      SEAT_HEIGHT - 0.032,
    ),
    rod(finish, [-0.175, 0.2, 0.175], [0.175, 0.2, 0.175], 0.009).around(4),
    rail.slice(1, -1).map(([x, y, z]) => rod(finish, [x * 0.85, 0.45, z * 0.76], [x, y, z], 0.008)),
    plate(finish, band(arc(0.22, 195, 345, 10), 0.011, -0.011), 0.055, { bevel: 0.007 }).at(
      0,
      0.78,
      -0.03,
    ),
  );
}

function bistroChair(): Design {
  // The arch is drawn flat and then leans back by 0.2 for each unit of height: at y 0.44 its z is
  // −0.248.
  const bow = (width: number, top: number) =>
    arch(width, top, 8).map(([x, y]): Vec3 => [x, y + 0.44, -0.16 - y * 0.2]);
  return seated(
    SEAT_HEIGHT,
    splayedLegs(WALNUT, 0.18, 0.18, 0.44, 0.045, 0.016),
    hoop(WALNUT, circle(0.4), 0.019).up(0.44),
    cylinder(CANE, 0.195, 0.02, 20).up(0.438),
    hoop(WALNUT, circle(0.42, 20), 0.009).up(0.26),
    tube(WALNUT, bow(0.36, 0.44), 0.013).at(0, 0, 0.05),
    tube(WALNUT, bow(0.17, 0.36), 0.01).at(0, 0, -0.012).pitch(1.8),
  );
}

function foldingChair(): Design {
  // The crossing rods lie 0.03 apart in x, twice their radius, so they touch without cutting into
  // each other.
  const side = group(
    rod(OAK, [0.21, -0.004, 0.24], [0.21, 0.82, -0.25], 0.015),
    rod(OAK, [0.18, -0.004, -0.25], [0.18, 0.44, 0.19], 0.015),
  );
  // The cross rods top out at 0.43 + 0.012 = 0.442, exactly the underside of the 0.018 slats.
  return seated(
    SEAT_HEIGHT,
    side.bothSides(),
    box(OAK, 0.062, 0.018, 0.39)
      .row(5, 0.073)
      .at(0, SEAT_HEIGHT - 0.018, 0.04),
    [0.2, -0.06].map((z) => rod(OAK, [-0.2, 0.43, z], [0.2, 0.43, z], 0.012)),
    rod(OAK, [-0.18, 0.1, -0.145], [0.18, 0.1, -0.145], 0.01),
    board(OAK, 0.46, 0.14, 0.016, 0.04).pitch(-28).at(0, 0.7, -0.16),
  );
}

function cantileverChair(cloth: Finish): Design {
  // Along the floor to the front, up, back beneath the seat and up again behind it. The floor
  // height of 0.012 is the tube's radius, so it rests on the ground.
  const half = sidePath(0.24, [-0.24, 0.24, 0.24, -0.22, -0.26], [0.012, 0.012, 0.42, 0.41, 0.82]);
  // The extra point at x 0 makes the mirrored halves meet in one bar across the floor. The pad's
  // top, 0.415 + 0.055, gives the raised seat height of 0.47.
  return seated(
    SEAT_HEIGHT + 0.01,
    tube(STEEL, [[0, 0.012, -0.24], ...half], 0.012, { bend: 0.06 }).bothSides(),
    pad(cloth, 0.48, 0.055, 0.46, 0.15).at(0, 0.415, 0.01),
    group(frame(OAK, 0.48, 0.24, 0.032, 0.022), box(CANE, 0.44, 0.2, 0.006).at(0, 0.02, -0.011))
      .pitch(-6)
      .at(0, 0.6, -0.21),
  );
}

export const CHAIR: Kind = {
  category: 'seating',
  subcategory: 'chair',
  entityType: 'seat',
  rooms: ['meeting', 'training', 'social'],
};

export const CHAIRS = [
  ...family(CHAIR, [
    [
      'SE-004',
      'Shell chair on oak legs',
      'كرسي مقوّس بأرجل بلوط',
      shellChair(shell(upholstery('#bd8068'), 0.39, 0.034), dowelBase(OAK)),
    ],
    [
      'SE-005',
      'Swivel meeting chair',
      'كرسي اجتماعات دوّار',
      shellChair(shell(upholstery(HUE.boucle), 0.42, 0.04, 0.14), starBase(INK, 0.43, 'glides')),
    ],
    [
      'SE-008',
      'Stacking sled chair',
      'كرسي قابل للتكديس',
      shellChair(shell(SAGE, 0.36, 0.012, 0.05), sledLegs(INK, 0.23, 0.22, 0.45, 0.009, 0.07)),
    ],
    [
      'SE-009',
      'Training chair with tablet',
      'كرسي تدريب بلوح كتابة',
      shellChair(
        shell(upholstery(HUE.denim), 0.38, 0.026, 0.06),
        starBase(INK, 0.44, 'castors'),
        writingTablet,
      ),
    ],
    [
      'SE-012',
      'Cantilever cane chair',
      'كرسي معدني بظهر من الخيزران',
      cantileverChair(upholstery(HUE.moss)),
    ],
    ['SE-017', 'Folding chair', 'كرسي قابل للطي', foldingChair()],
  ]),
  ...family({ ...CHAIR, rooms: ['social'], styles: ['cafe'] }, [
    ['SE-010', 'Spindle-back oak chair', 'كرسي بلوط بظهر من القضبان', spindleChair(OAK)],
    ['SE-011', 'Bentwood bistro chair', 'كرسي مقهى من الخشب المثني', bistroChair()],
  ]),
];
