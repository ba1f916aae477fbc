import type { BodyType, CharacterRecipe } from '#rules/avatar/recipe.ts';

export type Triple = readonly [x: number, y: number, z: number];

/** Left first. `sign` is the side's direction along x. */
export const SIDES = [
  { letter: 'L', sign: -1 },
  { letter: 'R', sign: 1 },
] as const;

export type Side = (typeof SIDES)[number];
export type Measures = ReturnType<typeof measuresOf>;

const SHOULDER_HALF_WIDTHS: Record<BodyType, number> = {
  slim: 0.205,
  standard: 0.235,
  broad: 0.27,
};

/** In metres before `scale`, which brings the whole figure to the recipe's height. */
export function measuresOf({ body, face, bodyType }: CharacterRecipe) {
  const leg = 0.68 + 0.15 * body.legs;
  const torso = 0.43 + 0.1 * body.torso;
  const hipHeight = leg + 0.06;
  const shoulderHeight = hipHeight + torso;
  const headHeight = shoulderHeight + 0.23;
  return {
    leg,
    torso,
    hipHeight,
    shoulderHeight,
    headHeight,
    armFactor: 0.9 + 0.2 * body.arms,
    buildFactor: 0.85 + 0.3 * body.build,
    shoulder: SHOULDER_HALF_WIDTHS[bodyType] + 0.06 * (body.shoulders - 0.5),
    headWidth: 0.35 + 0.1 * (face.headWidth - 0.5),
    scale: (1.58 + 0.3 * body.height) / (headHeight + 0.22),
  };
}
