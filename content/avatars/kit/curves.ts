import { clamp, lerp, type Vec2, type Vec3 } from '#content/shared/vector.ts';

export const TURN = 2 * Math.PI;

/** `count` equal steps from `from` to `to`, both ends included. */
export function steps(count: number, from = 0, to = 1): number[] {
  return Array.from({ length: count + 1 }, (_, step) => lerp(from, to, step / count));
}

/** From `start`, each stretch in its own number of steps: detail only where it is needed. */
export function stretches(start: number, ...parts: Array<[to: number, count: number]>): number[] {
  const values = [start];
  for (const [to, count] of parts) values.push(...steps(count, values.at(-1), to).slice(1));
  return values;
}

/** Values from 0 upwards, with their negatives before them. */
export function bothSides(half: readonly number[]): number[] {
  return [
    ...half
      .slice(1)
      .map((value) => -value)
      .reverse(),
    ...half,
  ];
}

/** 1 at `centre`, about a third at `width` from it, fading smoothly. */
export function bump(value: number, centre: number, width: number): number {
  return Math.exp(-(((value - centre) / width) ** 2));
}

/** 0 at both ends of 0…1 and 1 in the middle. A `fullness` above 1 rises more steeply. */
export function arch(share: number, fullness = 1): number {
  return Math.max(0, Math.sin(Math.PI * clamp(share, 0, 1))) ** (1 / fullness);
}

export function smoothMax(a: number, b: number, blend: number): number {
  const overlap = Math.max(0, blend - Math.abs(a - b));
  return Math.max(a, b) + overlap ** 2 / (4 * blend);
}

/** A smooth function through points in rising order of x; level beyond its ends. */
export function curve(...points: readonly Vec2[]): (x: number) => number {
  const last = points.length - 1;
  const at = (index: number): Vec2 => points[clamp(index, 0, last)] ?? [0, 0];
  const chord = (a: Vec2, b: Vec2) => (b[1] - a[1]) / (b[0] - a[0]);
  const slopes = points.map((point, index) => {
    if (index === 0 || index === last) return chord(at(index - 1), at(index + 1));
    const before = chord(at(index - 1), point);
    const after = chord(point, at(index + 1));
    // The harmonic mean never overshoots a point.
    return before * after > 0 ? (2 * before * after) / (before + after) : 0;
  });
  return (x) => {
    const index = clamp(
      points.findLastIndex(([start]) => start <= x),
      0,
      last - 1,
    );
    const [[x0, y0], [x1, y1]] = [at(index), at(index + 1)];
    const span = x1 - x0;
    const share = clamp((x - x0) / span, 0, 1);
    return hermite(y0, y1, (slopes[index] ?? 0) * span, (slopes[index + 1] ?? 0) * span, share);
  };
}

/** A smooth line through points in space, from 0 at the first to 1 at the last. */
export function path(points: readonly Vec3[]): (share: number) => Vec3 {
  const last = points.length - 1;
  const at = (index: number): Vec3 => points[clamp(index, 0, last)] ?? [0, 0, 0];
  return (share) => {
    const index = clamp(Math.floor(share * last), 0, last - 1);
    const along = (axis: 0 | 1 | 2) => {
      const slope = (i: number) => (at(i + 1)[axis] - at(i - 1)[axis]) / (i % last === 0 ? 1 : 2);
      const [from, to] = [at(index)[axis], at(index + 1)[axis]];
      return hermite(from, to, slope(index), slope(index + 1), share * last - index);
    };
    return [along(0), along(1), along(2)];
  };
}

/** A surface through guide lines: `across` runs from the first to the last, `along` down each. */
export function flow(
  guides: ReadonlyArray<readonly Vec3[]>,
): (across: number, along: number) => Vec3 {
  const lines = guides.map(path);
  return (across, along) => path(lines.map((line) => line(along)))(across);
}

function hermite(from: number, to: number, slopeFrom: number, slopeTo: number, t: number): number {
  const eased = t * t * (3 - 2 * t);
  return lerp(from, to, eased) + t * (1 - t) * (slopeFrom * (1 - t) - slopeTo * t);
}
