/**
 * Small vector and number helpers for geometry and colour. The tuples are readonly and each
 * function returns a new value, so a result can be shared freely. The longer operations build on
 * the shorter ones, as distance does on subtract, length and dot.
 */
export type Vec2 = readonly [number, number];
export type Vec3 = readonly [number, number, number];

export const add = (a: Vec3, b: Vec3): Vec3 => [a[0] + b[0], a[1] + b[1], a[2] + b[2]];
export const subtract = (a: Vec3, b: Vec3): Vec3 => [a[0] - b[0], a[1] - b[1], a[2] - b[2]];
export const scale = (a: Vec3, by: number): Vec3 => [a[0] * by, a[1] * by, a[2] * by];
export const multiply = (a: Vec3, b: Vec3): Vec3 => [a[0] * b[0], a[1] * b[1], a[2] * b[2]];
export const dot = (a: Vec3, b: Vec3): number => a[0] * b[0] + a[1] * b[1] + a[2] * b[2];
export const length = (a: Vec3): number => Math.sqrt(dot(a, a));
export const distance = (a: Vec3, b: Vec3): number => length(subtract(a, b));

export const cross = (a: Vec3, b: Vec3): Vec3 => [
  a[1] * b[2] - a[2] * b[1],
  a[2] * b[0] - a[0] * b[2],
  a[0] * b[1] - a[1] * b[0],
];

/** A vector without length stays as it is. */
export const normalize = (a: Vec3): Vec3 => scale(a, 1 / (length(a) || 1));

/**
 * A share outside 0 to 1 is not held back and goes past the ends.
 */
export const lerp = (from: number, to: number, share: number): number => from + (to - from) * share;

export const mix = (from: Vec3, to: Vec3, share: number): Vec3 => [
  lerp(from[0], to[0], share),
  lerp(from[1], to[1], share),
  lerp(from[2], to[2], share),
];

/**
 * Should least exceed most, least wins.
 */
export const clamp = (value: number, least: number, most: number): number =>
  Math.max(least, Math.min(most, value));

/** Rises smoothly from 0 at `from` to 1 at `to`. */
export function smoothstep(from: number, to: number, value: number): number {
  // From 0 to 10, the value 2.5 gives the share 0.25 and the result 0.0625 * 2.5 = 0.15625.
  const share = clamp((value - from) / (to - from), 0, 1);
  return share * share * (3 - 2 * share);
}

export const radians = (degrees: number): number => (degrees * Math.PI) / 180;
