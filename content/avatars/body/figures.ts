/*
 * Turns tables of measures into the two bodies that skin and clothes are shaped around. `trunk`
 * and `limb` make a Loft from their rows, which can then be asked for a cross-section at any
 * height, and `draped` derives a second, looser trunk from the first. MASCULINE and FEMININE
 * collect the results when the module loads. `withRaisedShoulders` stands apart from them: it
 * moves the vertices of a finished shape, so the tables hold heights from before that shift.
 */
import { Loft, type SectionRow, sections } from '#content/avatars/kit/loft.ts';
import { mapVertices, type Shape } from '#content/avatars/kit/shape.ts';
import { lerp, smoothstep } from '#content/shared/vector.ts';
import type { FigureName } from '#world/avatar/figure.ts';
import { type FaceMeasures, FEMININE_FACE, headLoft, MASCULINE_FACE } from './head-form.ts';

/** The measures of one body. Both figures share the rig; limbs are those of the left side. */
export interface Figure {
  name: FigureName;
  face: FaceMeasures;
  head: Loft;
  /** From below the hips up into the neck. */
  trunk: Loft;
  /** The trunk as loose cloth sees it, falling from the chest past the waist. */
  drape: Loft;
  arm: Loft;
  leg: Loft;
  /** Thickness of hands and feet. */
  slenderness: number;
}

/**
 * Each row holds height, half-width, and the z of front and back, with the heights rising. At 0.8
 * the trunk is 0.204 wide and 0.134 deep.
 */
const MASCULINE_TRUNK: SectionRow[] = [
  [0.6, 0.121, 0.066, -0.074],
  [0.68, 0.119, 0.069, -0.083],
  [0.74, 0.111, 0.07, -0.077],
  [0.8, 0.102, 0.07, -0.064],
  [0.88, 0.107, 0.076, -0.068],
  [0.96, 0.117, 0.081, -0.077],
  [1.02, 0.123, 0.068, -0.077],
  [1.052, 0.128, 0.052, -0.07],
  [1.072, 0.115, 0.04, -0.064],
  [1.088, 0.08, 0.032, -0.059],
  [1.102, 0.054, 0.029, -0.056],
  [1.118, 0.042, 0.028, -0.053],
  [1.15, 0.04, 0.032, -0.051],
  [1.21, 0.048, 0.036, -0.064],
];

/**
 * The heights need not match the masculine ones: the waist is narrowest at 0.82 here and at 0.8
 * there.
 */
const FEMININE_TRUNK: SectionRow[] = [
  [0.6, 0.123, 0.062, -0.074],
  [0.68, 0.123, 0.063, -0.088],
  [0.74, 0.111, 0.062, -0.079],
  [0.82, 0.081, 0.054, -0.053],
  [0.885, 0.087, 0.064, -0.056],
  [0.955, 0.1, 0.091, -0.064],
  [1.02, 0.104, 0.062, -0.067],
  [1.048, 0.11, 0.043, -0.062],
  [1.066, 0.099, 0.033, -0.057],
  [1.082, 0.066, 0.025, -0.052],
  [1.098, 0.041, 0.02, -0.048],
  [1.118, 0.032, 0.02, -0.045],
  [1.15, 0.031, 0.023, -0.042],
  [1.21, 0.036, 0.028, -0.052],
];

type LimbRow = readonly [y: number, radius: number, x: number, z: number];

/**
 * From the wrist up. The last rows shrink to a radius of 0.002 and move inwards, which closes the
 * shoulder inside the trunk.
 */
const MASCULINE_ARM: LimbRow[] = [
  [0.64, 0.017, 0.196, 0.001],
  [0.665, 0.0175, 0.193, -0.001],
  [0.72, 0.0225, 0.184, -0.007],
  [0.79, 0.0285, 0.172, -0.014],
  [0.84, 0.0275, 0.163, -0.018],
  [0.92, 0.0325, 0.147, -0.015],
  [1, 0.036, 0.131, -0.012],
  [1.036, 0.036, 0.122, -0.012],
  [1.058, 0.03, 0.114, -0.012],
  [1.07, 0.018, 0.105, -0.012],
  [1.077, 0.002, 0.085, -0.012],
];

const FEMININE_ARM: LimbRow[] = [
  [0.64, 0.0145, 0.196, 0.001],
  [0.665, 0.0148, 0.192, -0.001],
  [0.72, 0.0185, 0.18, -0.007],
  [0.79, 0.0235, 0.164, -0.014],
  [0.84, 0.023, 0.152, -0.018],
  [0.92, 0.0265, 0.133, -0.015],
  [1, 0.0295, 0.116, -0.012],
  [1.036, 0.03, 0.107, -0.012],
  [1.056, 0.025, 0.099, -0.012],
  [1.066, 0.015, 0.092, -0.012],
  [1.077, 0.002, 0.06, -0.012],
];

const MASCULINE_LEG: LimbRow[] = [
  [0.03, 0.025, 0.066, -0.006],
  [0.09, 0.022, 0.066, -0.004],
  [0.16, 0.027, 0.066, -0.006],
  [0.28, 0.039, 0.065, -0.011],
  [0.385, 0.039, 0.064, -0.001],
  [0.5, 0.051, 0.063, 0],
  [0.62, 0.06, 0.061, -0.003],
  [0.72, 0.06, 0.058, -0.004],
];

const FEMININE_LEG: LimbRow[] = [
  [0.03, 0.022, 0.066, -0.006],
  [0.09, 0.019, 0.066, -0.004],
  [0.16, 0.023, 0.065, -0.006],
  [0.28, 0.034, 0.062, -0.011],
  [0.385, 0.034, 0.058, -0.001],
  [0.5, 0.048, 0.06, 0],
  [0.62, 0.061, 0.062, -0.003],
  [0.72, 0.061, 0.06, -0.004],
];

/**
 * Makes a round limb slightly deeper than wide. The arm row at 0.92 has radius 0.0325 around z
 * -0.015, so its front lies at about 0.0195 and its back at -0.0495.
 */
const limb = (rows: LimbRow[]) =>
  new Loft(
    sections(rows.map(([y, radius, x, z]) => [y, radius, z + radius * 1.06, z - radius * 1.06, x])),
  );

/**
 * The torso is squarish at 2.6 up to height 1 and rounds off to 2 at 1.1, where the neck begins.
 */
const trunk = (rows: SectionRow[]) =>
  new Loft(sections(rows, (y) => lerp(2.6, 2, smoothstep(1, 1.1, y))));

const HIP_Y = 0.68;
const CHEST_Y = 0.95;

/** `fall` is 1 for cloth that hangs straight from chest to hips, 0 for cloth that clings. */
export function draped(body: Loft, fall: number): Loft {
  const [hips, chest] = [body.section(HIP_Y), body.section(CHEST_Y)];
  return new Loft((y) => {
    const own = body.section(y);
    // At both limits the hung measure equals the body's own, so returning the section unchanged
    // beyond them leaves no step.
    if (y <= HIP_Y || y >= CHEST_Y) return own;
    const share = smoothstep(HIP_Y, CHEST_Y, y);
    // Moves a measure towards the line from hips to chest. At the masculine waist that line is
    // about 0.118 wide to the side; with a fall of 0.5 the half-width of 0.102 becomes about 0.11.
    const hung = (measure: 'halfWidth' | 'front' | 'back') =>
      lerp(own[measure], lerp(hips[measure], chest[measure], share), fall);
    return { ...own, halfWidth: hung('halfWidth'), front: hung('front'), back: hung('back') };
  });
}

const SHOULDER_RISE = 0.014;

/**
 * Sets the length of the neck. The height of the eyes is fixed, so the shoulders come up to the
 * head, and skin, collars, hair and headcloths all move alike.
 */
export function withRaisedShoulders(shape: Shape): Shape {
  // The second smoothstep has its edges reversed and falls from 1 at 1.095 to 0 at 1.165. Between
  // 1.07 and 1.095 a point rises by the full 0.014, so 1.08 becomes 1.094, while 1.13 rises by
  // half of that. The fall is gentle enough that points keep their order in height; a much larger
  // rise would fold the neck over itself.
  return mapVertices(shape, ({ position: [x, y, z] }) => ({
    position: [x, y + SHOULDER_RISE * smoothstep(0.88, 1.07, y) * smoothstep(1.165, 1.095, y), z],
  }));
}

export const MASCULINE: Figure = {
  name: 'masculine',
  face: MASCULINE_FACE,
  head: headLoft(MASCULINE_FACE),
  trunk: trunk(MASCULINE_TRUNK),
  drape: draped(trunk(MASCULINE_TRUNK), 0.5),
  arm: limb(MASCULINE_ARM),
  leg: limb(MASCULINE_LEG),
  slenderness: 1,
};

/**
 * The smaller fall keeps loose cloth nearer to the waist than on the masculine figure.
 */
export const FEMININE: Figure = {
  name: 'feminine',
  face: FEMININE_FACE,
  head: headLoft(FEMININE_FACE),
  trunk: trunk(FEMININE_TRUNK),
  drape: draped(trunk(FEMININE_TRUNK), 0.15),
  arm: limb(FEMININE_ARM),
  leg: limb(FEMININE_LEG),
  slenderness: 0.87,
};
