import { lerp, smoothstep } from '#content/shared/vector.ts';

/** Smooth noise from -1 to 1 that repeats when `u` or `v` grows by 1. */
export type Noise = (u: number, v: number) => number;

/** A fixed number from 0 up to 1 for each point of a lattice. */
export function latticeValue(seed: number, column: number, row = 0): number {
  let mixed =
    Math.imul(column, 0x27d4eb2d) ^ Math.imul(row, 0x165667b1) ^ Math.imul(seed, 0x9e3779b1);
  mixed = Math.imul(mixed ^ (mixed >>> 15), 0x85ebca6b);
  mixed = Math.imul(mixed ^ (mixed >>> 13), 0xc2b2ae35);
  return ((mixed ^ (mixed >>> 16)) >>> 0) / 2 ** 32;
}

export function fraction(value: number): number {
  return value - Math.floor(value);
}

/** Many more `rows` than `columns` give streaks along u, as in wood. */
export function tilingNoise(seed: number, columns: number, rows = columns): Noise {
  const corner = (column: number, row: number) => latticeValue(seed, column % columns, row % rows);
  return (u, v) => {
    const x = fraction(u) * columns;
    const y = fraction(v) * rows;
    const column = Math.floor(x);
    const row = Math.floor(y);
    const across = smoothstep(0, 1, x - column);
    const upper = lerp(corner(column, row), corner(column + 1, row), across);
    const lower = lerp(corner(column, row + 1), corner(column + 1, row + 1), across);
    return 2 * lerp(upper, lower, smoothstep(0, 1, y - row)) - 1;
  };
}

/** Each further layer is twice as fine and half as strong. */
export function layeredNoise(seed: number, layers: number, columns: number, rows = columns): Noise {
  const noises = Array.from({ length: layers }, (_, layer) =>
    tilingNoise(seed + 101 * layer, columns * 2 ** layer, rows * 2 ** layer),
  );
  return (u, v) => noises.reduce((sum, noise, layer) => sum + noise(u, v) / 2 ** (layer + 1), 0);
}
