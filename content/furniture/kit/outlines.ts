import { clamp, lerp, normalize, radians, type Vec2 } from '#content/shared/vector.ts';
import { nearest, neighbours, stepwise, times } from './lists.ts';

/** A closed line: (x, z) for what lies, (x, y) for what stands. */
export type Outline = readonly Vec2[];

export const polar = (radius: number, degrees: number): Vec2 => [
  radius * Math.cos(radians(degrees)),
  radius * Math.sin(radians(degrees)),
];

export const shifted = (line: Outline, x: number, y: number): Outline =>
  line.map(([u, v]) => [u + x, v + y]);

export const arc = (radius: number, from: number, to: number, steps: number): Outline =>
  stepwise(steps, (share) => polar(radius, lerp(from, to, share)));

export const rectangle = (width: number, height: number): Outline => [
  [width / 2, height / 2],
  [-width / 2, height / 2],
  [-width / 2, -height / 2],
  [width / 2, -height / 2],
];

export function roundedRectangle(
  width: number,
  height: number,
  radius: number,
  steps = 4,
): Outline {
  const corner = Math.min(radius, width / 2 - 0.001, height / 2 - 0.001);
  return rectangle(width - 2 * corner, height - 2 * corner).flatMap(([x, y], quarter) =>
    shifted(arc(corner, 90 * quarter, 90 * (quarter + 1), steps), x, y),
  );
}

/** An ellipse at squareness 2, ever more a rectangle above it. */
export function oval(width: number, height: number, squareness = 2, sides = 36): Outline {
  const swell = (value: number) => Math.sign(value) * Math.abs(value) ** (2 / squareness);
  return polygon(1, sides).map(([x, y]) => [(swell(x) * width) / 2, (swell(y) * height) / 2]);
}

export const polygon = (radius: number, sides: number): Outline =>
  times(sides, (side) => polar(radius, (360 * side) / sides));

export const circle = (diameter: number, sides = 24): Outline => polygon(diameter / 2, sides);

/** Two squares across each other. */
export const eightPointedStar = (diameter: number): Outline =>
  times(16, (index) => polar((diameter / 2) * (index % 2 ? 0.765 : 1), index * 22.5));

/** Round-headed, standing on the origin; it runs from the right foot to the left. */
export const arch = (width: number, height: number, steps = 12): Outline => [
  [width / 2, 0],
  ...shifted(arc(width / 2, 0, 180, steps), 0, height - width / 2),
  [-width / 2, 0],
];

export function pointedArch(width: number, height: number): Outline {
  const radius = width * 0.7;
  const apex = Math.acos(1 - width / 2 / radius);
  const right = shifted(
    arc(radius, 0, (apex * 180) / Math.PI, 7),
    width / 2 - radius,
    height - radius * Math.sin(apex),
  );
  const left = right.slice(0, -1).map(([x, y]): Vec2 => [-x, y]);
  return [[width / 2, 0], ...right, ...left.reverse(), [-width / 2, 0]];
}

/** An oval that water has worn; each seed gives another. */
export function pebble(width: number, height: number, seed: number): Outline {
  return oval(width, height, 2.2, 32).map(([x, y], index) => {
    const angle = (index / 32) * 2 * Math.PI;
    const swell = 0.95 + 0.06 * Math.sin(3 * angle + seed) + 0.04 * Math.sin(2 * angle + 2 * seed);
    return [x * swell, y * swell];
  });
}

/** Square to the way from one point to the next, to its right. */
export function sideNormal(from: Vec2, to: Vec2): Vec2 {
  const span = Math.hypot(to[0] - from[0], to[1] - from[1]) || 1;
  return [(to[1] - from[1]) / span, (from[0] - to[0]) / span];
}

/** The point that keeps the distance `by` from both lines that meet at `corner`. */
export function mitre(corner: Vec2, before: Vec2, after: Vec2, by: number): Vec2 {
  const reach = by / Math.max(0.4, 1 + before[0] * after[0] + before[1] * after[1]);
  return [corner[0] + (before[0] + after[0]) * reach, corner[1] + (before[1] + after[1]) * reach];
}

/** An open line moved to its right. */
export function offset(line: Outline, by: number): Outline {
  const normals = neighbours(line).map(([from, to]) => sideNormal(from, to));
  return line.map((point, index) =>
    mitre(point, nearest(normals, index - 1), nearest(normals, index), by),
  );
}

/** The strip between two distances to the right of an open line. */
export const band = (line: Outline, from: number, to: number): Outline => [
  ...offset(line, from),
  ...offset(line, to).toReversed(),
];

/** The normals of two edges at their corner: one for both unless the corner is sharper than 35°. */
export function cornerNormals(before: Vec2, after: Vec2): Vec2[] {
  if (before[0] * after[0] + before[1] * after[1] < 0.81) return [before, after];
  const [x, y] = normalize([before[0] + after[0], before[1] + after[1], 0]);
  return [[x, y]];
}

/** Draws the corners of a rectangle in towards the ellipse inside it, by a share from 0 to 1. */
export function squircle([x, y]: Vec2, [halfWidth, halfHeight]: Vec2, share: number): Vec2 {
  const pull = (other: number) => lerp(1, Math.sqrt(1 - clamp(other, -1, 1) ** 2 / 2), share);
  return [x * pull(y / halfHeight), y * pull(x / halfWidth)];
}
