/** Each call gives the next number from 0 up to 1. */
export type Draw = () => number;

const STATES = 2 ** 32;

/** The same seed always paints the same picture, so the order of the draws is part of it. */
export function seededDraws(seed: number): Draw {
  let state = seed;
  return () => {
    state = (Math.imul(state, 1664525) + 1013904223) >>> 0;
    return state / STATES;
  };
}
