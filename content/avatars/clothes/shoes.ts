/*
 * Builds formal shoes, sneakers and sandals by laying shapes over the left foot and pairing them.
 * Places come from `onFoot`, which takes an angle (0 on top), a share of the way from heel to toe
 * and a lift off the skin. The lifts decide which layer shows, so uppers, laces and soles must be
 * tuned together. `onBothFeet` comes last: it joins the shapes, binds them to the left foot's
 * weights and then makes the pair.
 */
import type { Figure } from '#content/avatars/body/figures.ts';
import { ankles, FOOT_COLUMNS, FOOT_ROWS, onFoot } from '#content/avatars/body/limbs.ts';
import { leftFootWeights } from '#content/avatars/body/weights.ts';
import { bump, steps } from '#content/avatars/kit/curves.ts';
import { panel, UP } from '#content/avatars/kit/forms.ts';
import { grid, join, painted, pair, type Shape, skinned } from '#content/avatars/kit/shape.ts';
import { type Part, trim } from '#content/avatars/part.ts';
import { linearColour } from '#content/shared/colour.ts';
import { lerp, smoothstep } from '#content/shared/vector.ts';
import { cloth } from './tailoring.ts';

/**
 * A quarter turn from the top of the foot, so plus and minus `EDGE` are its two sides.
 */
const EDGE = Math.PI / 2;
const WHITE = linearColour('#f7f5f0');

const onBothFeet = (...shapes: Shape[]) => pair(skinned(join(...shapes), leftFootWeights));

function upper(
  figure: Figure,
  lift: number,
  shade: (angle: number, along: number) => number,
): Shape {
  return grid({
    columns: FOOT_COLUMNS,
    rows: FOOT_ROWS,
    at: (angle, along) => ({
      position: onFoot(figure, angle, along, lift),
      colour: shade(angle, along),
    }),
  });
}

/** `width` is measured from the foot; `arch` lifts the sole in front of the heel. */
function sole(figure: Figure, width: number, height: number, arch = 0): Shape {
  // The outline runs from heel to toe along one side and back along the other, so each place along
  // the foot occurs twice.
  const outline = [...FOOT_ROWS, ...FOOT_ROWS.toReversed()];
  // `y` is a share of the sole's height and `out` a share of the way from the midline to the rim.
  // The first and last rings have `out` 0 and fall together on the midline, which closes the sole
  // below and above.
  const rings = [
    { y: 0, out: 0, colour: 0.5 },
    { y: 0, out: 0.97, colour: 0.6 },
    { y: 0.2, out: 1, colour: 0.9 },
    { y: 1, out: 1, colour: 1 },
    { y: 1, out: 0, colour: 0.8 },
  ];
  // The first column is repeated at the end to close the loop round the outline.
  return grid({
    columns: [...outline.keys(), 0],
    rows: [...rings.keys()],
    isClosed: true,
    at(column, ring) {
      const { y = 0, out = 0, colour } = rings[ring] ?? {};
      const along = outline[column] ?? 0;
      const [x, , z] = onFoot(figure, column < FOOT_ROWS.length ? EDGE : -EDGE, along, width);
      const [middle] = onFoot(figure, 0, along);
      // Only the lower rings follow this lift; the top stays at `height`, so the sole gets thinner
      // rather than bending. With `arch` 0.007 and `height` 0.012, 5 mm are left at 0.42. The last
      // 15 % rises by up to 4 mm at the toe.
      const underside = arch * bump(along, 0.42, 0.11) + 0.004 * smoothstep(0.85, 1, along);
      return { position: [lerp(middle, x, out), lerp(underside, height, y), z], colour };
    },
  });
}

/** A strip across the foot, between two places along it and `reach` down each side. */
function strap(figure: Figure, from: number, to: number, lift: number, reach = EDGE): Shape {
  // A strap from side to side bends round the foot and needs ten columns; a short lace makes do
  // with two.
  return panel({
    columns: reach === EDGE ? 10 : 2,
    rows: 1,
    height: 0.002,
    facing: UP,
    at: (u, v, height) => onFoot(figure, lerp(-reach, reach, u), lerp(from, to, v), lift + height),
  });
}

/**
 * Laces start 0.055 apart and are 0.018 wide: three of them start at 0.46, 0.515 and 0.57.
 */
function laces(figure: Figure, count: number, lift: number, reach: number): Shape {
  return join(
    ...steps(count - 1, 0.46, 0.46 + 0.055 * (count - 1)).map((along) =>
      strap(figure, along, along + 0.018, lift, reach),
    ),
  );
}

/**
 * Darkens a narrow seam at 0.8 by 35 % and the heel by up to 25 %, the same all round the foot.
 */
const toeCap = (_: number, along: number) =>
  1 - 0.35 * bump(along, 0.8, 0.03) - 0.25 * smoothstep(0.4, 0.1, along);

export const FORMAL_SHOES: Part[] = [
  {
    name: 'VLK_FormalShoes',
    material: cloth('Leather', '#5a3622', 0.4),
    covers: ['feet'],
    // The sole stands 2 mm out beyond the upper (0.0055 against 0.0035). The laces start half a
    // millimetre inside the leather, but their own 2 mm bring them out 1.5 mm above it.
    shape: (figure) =>
      onBothFeet(
        upper(figure, 0.0035, toeCap),
        painted(sole(figure, 0.0055, 0.012, 0.007), 0.22),
        painted(laces(figure, 3, 0.003, 0.25), 0.3),
      ),
  },
  trim('VLK_Socks', (figure) => ankles(figure, linearColour('#2a2a30'))),
];

/**
 * Half as bright at the back of the heel, with a fainter patch on both sides: at angle 1 and 0.45
 * along, 1 - 0.22 = 0.78.
 */
const heelAndSide = (angle: number, along: number) =>
  1 -
  0.5 * smoothstep(0.16, 0.06, along) -
  0.22 * bump(Math.abs(angle), 1, 0.3) * bump(along, 0.45, 0.15);

/**
 * Two parts, since the canvas takes its colour from the material while soles, laces and ankles are
 * painted white.
 */
export const SNEAKERS: Part[] = [
  {
    name: 'VLK_Sneakers',
    material: cloth('Canvas', '#dfe1e4', 0.8),
    covers: ['feet'],
    shape: (figure) => onBothFeet(upper(figure, 0.0055, heelAndSide)),
  },
  trim('VLK_SneakerSoles', (figure) =>
    join(
      painted(onBothFeet(sole(figure, 0.008, 0.02), laces(figure, 4, 0.0055, 0.36)), WHITE),
      ankles(figure, WHITE),
    ),
  ),
];

/**
 * Nothing is listed as covered, so the bare foot stays and shows between the straps.
 */
export const SANDALS: Part[] = [
  {
    name: 'VLK_Sandals',
    material: cloth('Sandals', '#6b452c', 0.6),
    shape: (figure) =>
      onBothFeet(
        painted(sole(figure, 0.005, 0.011), 0.55),
        strap(figure, 0.48, 0.62, 0.0015),
        strap(figure, 0.67, 0.78, 0.0015),
      ),
  },
];
