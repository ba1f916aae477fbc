import type { Figure } from '#content/avatars/body/figures.ts';
import { leftArmWeights, trunkWeights } from '#content/avatars/body/weights.ts';
import { arch, bump, steps, stretches, TURN } from '#content/avatars/kit/curves.ts';
import { FORWARD, panel, stud } from '#content/avatars/kit/forms.ts';
import type { Loft } from '#content/avatars/kit/loft.ts';
import { grid, join, pair, type Shape, skinned } from '#content/avatars/kit/shape.ts';
import type { Material, Part, Region } from '#content/avatars/part.ts';
import { ELBOW } from '#content/avatars/rig.ts';
import { clamp, lerp, smoothstep, type Vec2, type Vec3 } from '#content/shared/vector.ts';

export const cloth = (name: string, colour: string, roughness = 0.88): Material => ({
  name: `VLK_MAT_${name}`,
  colour,
  roughness,
});

/** From 0 in front to half a turn at the back, on either side. */
export const fromFront = (angle: number) => Math.abs(Math.atan2(Math.sin(angle), Math.cos(angle)));

/** The body of a garment. */
export interface Cut {
  body: Loft;
  /** The room between skin and cloth. */
  ease(y: number): number;
  hem(angle: number): number;
  neckline(angle: number): number;
  /** Half the width of an open front. */
  opening?(y: number): number;
  /** Ridges and valleys, in metres. */
  folds?(angle: number, y: number): number;
  shade?(angle: number, y: number): number;
  columns?: number;
  /** Further rows for a long garment. */
  skirtRows?: number[];
  /** As few triangles as will do. */
  isPlain?: boolean;
}

const TRUNK_ROWS = stretches(0.66, [1.02, 15], [1.052, 2], [1.102, 6], [1.118, 1]);
const NECKLINE_FROM_Y = 0.96;
const FOLD_CONTRAST = 45;
const HEM_DEPTH = 0.004;

/** Valleys are darker, as if light reached them less. */
export const foldShade = (fold: number) => clamp(0.94 + fold * FOLD_CONTRAST, 0.6, 1);

/** Soft diagonal folds from under the arms to the waist. */
export function waistFolds(depth: number) {
  return (angle: number, y: number) => {
    const side = fromFront(angle);
    const wave = Math.sin(y * 75 + 4.5 * Math.abs(side - Math.PI / 2) + Math.sin(angle) * 0.9);
    return depth * wave * bump(y, 0.82, 0.085) * bump(side, Math.PI / 2, 0.9);
  };
}

export function onCloth(cut: Cut, angle: number, y: number, lift = 0): Vec3 {
  return cut.body.at(angle, y, cut.ease(y) + (cut.folds?.(angle, y) ?? 0) + lift);
}

export function onFront(cut: Cut, x: number, y: number, lift = 0): Vec3 {
  return onCloth(cut, cut.body.angleAt(x, y), y, lift);
}

export function shell(cut: Cut): Shape {
  const heights = [...(cut.skirtRows ?? []), ...TRUNK_ROWS].filter(
    (_, row) => !cut.isPlain || row % 2 === 0,
  );
  const [lowest = 0, highest = 0] = [heights[0], heights.at(-1)];
  // Rows keep their heights over the chest and are squeezed towards hem and neckline.
  const heightOf = (row: number, angle: number) =>
    row > NECKLINE_FROM_Y
      ? lerp(
          NECKLINE_FROM_Y,
          cut.neckline(angle),
          (row - NECKLINE_FROM_Y) / (highest - NECKLINE_FROM_Y),
        )
      : lerp(NECKLINE_FROM_Y, cut.hem(angle), (NECKLINE_FROM_Y - row) / (NECKLINE_FROM_Y - lowest));
  const shape = grid({
    columns: steps(cut.columns ?? 32),
    rows: [0, ...heights],
    isClosed: !cut.opening,
    at(round, row) {
      const y = heightOf(Math.max(row, lowest), round * TURN);
      const edge = cut.opening ? cut.body.angleAt(cut.opening(y), y) : 0;
      const angle = lerp(edge, TURN - edge, round);
      if (row === 0) return { position: onCloth(cut, angle, y, -HEM_DEPTH), colour: 0.45 };
      const underArm = 0.34 * bump(fromFront(angle), Math.PI / 2, 0.5) * bump(y, 0.93, 0.11);
      const colour =
        foldShade(cut.folds?.(angle, y) ?? 0) * (1 - underArm) * (cut.shade?.(angle, y) ?? 1);
      return { position: onCloth(cut, angle, y), colour };
    },
  });
  return skinned(shape, trunkWeights);
}

export interface Sleeve {
  ease(y: number): number;
  /** The height at which it ends. */
  end: number;
  isPlain?: boolean;
}

const SLEEVE_ROWS = [
  ...stretches(0.68, [0.78, 3], [0.89, 8], [1.04, 5]),
  1.054,
  1.064,
  1.072,
  1.077,
];

export function sleeves({ arm }: Figure, { ease, end, isPlain }: Sleeve): Shape {
  const above = SLEEVE_ROWS.filter((y, row) => y > end + 0.008 && (!isPlain || row % 2 === 0));
  const left = grid({
    columns: steps(isPlain ? 8 : 14, 0, TURN),
    rows: [0, end, ...above],
    isClosed: true,
    at(angle, y) {
      if (y === 0) return { position: arm.at(angle, end + 0.004, -0.001), colour: 0.3 };
      const inCrook = lerp(0.35, 1, bump(fromFront(angle), 0, 1.4));
      const fold =
        0.0017 * inCrook * bump(y, ELBOW[1], 0.05) * Math.sin(y * 150 + 2 * Math.sin(angle));
      const besideTrunk = 0.3 * bump(angle, 0.75 * TURN, 0.8) * smoothstep(1.05, 0.98, y);
      return {
        position: arm.at(angle, y, ease(y) + fold),
        colour: foldShade(fold) * (1 - besideTrunk),
      };
    },
  });
  return pair(skinned(left, leftArmWeights));
}

interface Band {
  from: number;
  to: number;
  shade?: number;
  columns?: number;
}

/** A raised ring: cuff, waistband, ribbed hem. `at` lifts a place off what lies below. */
export function band(
  at: (angle: number, y: number, lift: number) => Vec3,
  { from, to, shade = 0.92, columns = 14 }: Band,
): Shape {
  const rings: Array<[y: number, lift: number, colour: number]> = [
    [from, -0.003, 0.4],
    [from, 0.0014, shade],
    [to, 0.0014, shade],
    [to + 0.0015, 0, 0.55 * shade],
  ];
  return grid({
    columns: steps(columns, 0, TURN),
    rows: [0, 1, 2, 3],
    isClosed: true,
    at(angle, ring) {
      const [y = from, lift = 0, colour] = rings[ring] ?? [];
      return { position: at(angle, y, lift), colour };
    },
  });
}

export function cuffs({ arm }: Figure, ease: number, ring: Band): Shape {
  return pair(
    skinned(
      band((angle, y, lift) => arm.at(angle, y, ease + lift), ring),
      leftArmWeights,
    ),
  );
}

/** Corners as seen from the front: lower inner, lower outer, upper outer, upper inner. */
export function patch(
  cut: Cut,
  corners: readonly [Vec2, Vec2, Vec2, Vec2],
  height = 0.0016,
  rows = 2,
): Shape {
  const [a, b, c, d] = corners;
  const place = (axis: 0 | 1, u: number, v: number) =>
    lerp(lerp(a[axis], b[axis], u), lerp(d[axis], c[axis], u), v);
  return panel({
    columns: Math.ceil(Math.abs(b[0] - a[0]) / 0.02),
    rows,
    height,
    facing: FORWARD,
    edgeShade: 0.5,
    shade: () => 0.95,
    at: (u, v, lift) => onFront(cut, place(0, u, v), place(1, u, v), lift),
  });
}

export function placket(cut: Cut, from: number, to: number, halfWidth = 0.008): Shape {
  const rows = Math.ceil((to - from) / 0.025);
  return patch(
    cut,
    [
      [-halfWidth, from],
      [halfWidth, from],
      [halfWidth, to],
      [-halfWidth, to],
    ],
    0.0013,
    rows,
  );
}

export function buttons(cut: Cut, heights: number[], radius: number, x = 0): Shape {
  return join(...heights.map((y) => stud(onFront(cut, x, y, 0.0018), radius)));
}

interface Collar {
  /** Angle and height of the edge at the neck and of the outer edge, from the front (0) back. */
  inner(along: number): Vec2;
  outer(along: number): Vec2;
  height: number;
  /** How much it bridges the hollow between neck and shoulder. */
  roll?: number;
  shade?: number;
}

export function collar(cut: Cut, { inner, outer, height, roll = 0, shade = 1 }: Collar): Shape {
  const whole = panel({
    columns: 32,
    rows: roll > 0 ? 3 : 1,
    height: (_, out) => height + roll * arch(lerp(0.15, 0.95, out)),
    shade: () => shade,
    edgeShade: 0.42,
    at(round, out, lift) {
      const along = 1 - Math.abs(1 - 2 * round);
      const [from, to] = [inner(along), outer(along)];
      const angle = lerp(from[0], to[0], out);
      return onCloth(cut, round > 0.5 ? -angle : angle, lerp(from[1], to[1], out), lift);
    },
  });
  return skinned(whole, trunkWeights);
}

/** What shows of a top in the open front of any jacket, or below its hem. */
export const showsUnderJacket = ([x, y, z]: Vec3) =>
  isBeyondJacket([x, y, z]) || (z > 0 && Math.abs(x) < 0.068);

export const isBeyondJacket = ([, y]: Vec3) => y < 0.69 || y > 1.098;

/** A top's body as two meshes, so that a jacket can take away all that it covers. */
export function topBody(
  name: string,
  material: Material,
  shape: Part['shape'],
  covers: Region[],
  figure?: Part['figure'],
): Part[] {
  const dressed: Part['shape'] = (own) => skinned(shape(own), trunkWeights);
  return [
    { name: `${name}Front`, material, figure, covers, shape: dressed, where: showsUnderJacket },
    {
      name: `${name}Sides`,
      material,
      figure,
      region: 'top-sides',
      shape: dressed,
      where: (middle) => !showsUnderJacket(middle),
    },
  ];
}
