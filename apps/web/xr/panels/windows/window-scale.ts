import { clamp } from '#rules/office/geometry/plane.ts';

const USUAL_STEPS = [0.8, 0.9, 1];
const LARGEST = { scale: 1.2, widthM: 1.2, heightM: 0.85 };
const SAME_WITHIN = 0.001;

/** The sizes that the wearer can choose from, up to the largest that still fits the view. */
export function windowScaleSteps(widthM: number, heightM: number): number[] {
  const largest = Math.min(LARGEST.scale, LARGEST.widthM / widthM, LARGEST.heightM / heightM);
  return [...USUAL_STEPS.filter((step) => step < largest), largest];
}

export function stepWindowScale(current: number, steps: readonly number[], step: 1 | -1): number {
  const position = steps.findIndex((scale) => Math.abs(scale - current) <= SAME_WITHIN);
  const from = position < 0 ? steps.indexOf(1) : position;
  return steps[clamp(from + step, 0, steps.length - 1)] ?? current;
}
