import {
  add,
  cross,
  distance,
  dot,
  lerp,
  mix,
  normalize,
  scale,
  subtract,
  type Vec3,
} from '#content/shared/vector.ts';
import { cyclic, nearest, neighbours, stepwise } from './lists.ts';
import type { Finish } from './materials.ts';
import { skin, type Triangle, triangle, type Vertex, vertex } from './mesh.ts';
import { type Outline, polygon } from './outlines.ts';
import { body, type Solid, stepsFor } from './solid.ts';

export type Path = readonly Vec3[];

export interface TubeForm {
  sides?: number;
  /** The radius at the far end, for a tube that tapers. */
  endRadius?: number;
  /** Rounds the corners of the path within this distance. */
  bend?: number;
  isClosed?: boolean;
}

export function tube(finish: Finish, path: Path, radius: number, form: TubeForm = {}): Solid {
  const { sides = 8, endRadius = radius, bend = 0, isClosed = false } = form;
  return body(finish, (detail) => {
    const points = bend ? filleted(path, bend, stepsFor(detail, 4)) : path;
    const pointAt = (index: number) => (isClosed ? cyclic : nearest)(points, index);
    const heading = (index: number) => normalize(subtract(pointAt(index + 1), pointAt(index - 1)));
    let upwards: Vec3 = Math.abs(heading(0)[1]) > 0.9 ? [0, 0, 1] : [0, 1, 0];
    let travelled = 0;
    const rings = points.map((point, index) => {
      const ahead = heading(index);
      // Carried along from ring to ring, so that the tube never twists.
      upwards = normalize(subtract(upwards, scale(ahead, dot(upwards, ahead))));
      travelled += distance(point, pointAt(index - 1));
      const size = lerp(radius, endRadius, index / (points.length - 1));
      return polygon(1, stepsFor(detail, sides, 4)).map(([across, over]) => {
        const normal = add(scale(cross(ahead, upwards), across), scale(upwards, over));
        return vertex(add(point, scale(normal, size)), normal, [travelled, (across + over) * size]);
      });
    });
    const closed = <T>(items: readonly T[]) => [...items, cyclic(items, 0)];
    if (isClosed) return skin(closed(rings.map(closed)));
    return [
      ...skin(rings.map(closed)),
      ...cap(cyclic(rings, 0), scale(heading(0), -1)),
      ...cap(cyclic(rings, -1), heading(points.length - 1)),
    ];
  });
}

/** A straight tube. */
export const rod = (
  finish: Finish,
  from: Vec3,
  to: Vec3,
  radius: number,
  endRadius = radius,
): Solid => tube(finish, [from, to], radius, { endRadius, sides: radius < 0.006 ? 4 : 8 });

/** A closed tube along a lying outline. */
export const hoop = (
  finish: Finish,
  outline: Outline,
  radius: number,
  sides = radius < 0.008 ? 4 : 6,
): Solid =>
  tube(
    finish,
    outline.map(([x, z]) => [x, 0, z]),
    radius,
    { sides, isClosed: true },
  );

/** A path drawn from the side, as depths and heights, at one distance from the middle. */
export const sidePath = (x: number, depths: readonly number[], heights: readonly number[]): Path =>
  depths.map((z, index) => [x, nearest(heights, index), z]);

/** A path drawn from the front, as widths and heights, at one depth. */
export const frontPath = (z: number, widths: readonly number[], heights: readonly number[]): Path =>
  widths.map((x, index) => [x, nearest(heights, index), z]);

/** A point on the smooth curve through all points of the path. */
export function alongCurve(path: Path, share: number): Vec3 {
  const place = share * (path.length - 1);
  const index = Math.floor(place);
  const t = place - index;
  const weights = [
    t * (t * (2 - t) - 1),
    t * t * (3 * t - 5) + 2,
    t * (t * (4 - 3 * t) + 1),
    t * t * (t - 1),
  ];
  return weights
    .map((weight, step) => scale(nearest(path, index + step - 1), weight / 2))
    .reduce(add);
}

function cap(ring: readonly Vertex[], normal: Vec3): Triangle[] {
  const rim = ring.map((corner) => ({ ...corner, normal }));
  return neighbours(rim.slice(1)).flatMap(([a, b]) => triangle(cyclic(rim, 0), a, b));
}

function filleted(path: Path, bend: number, steps: number): Path {
  return path.flatMap((corner, index) => {
    if (index === 0 || index === path.length - 1) return [corner];
    const towards = (other: Vec3) =>
      mix(corner, other, Math.min(0.48, bend / distance(corner, other)));
    const [from, to] = [towards(cyclic(path, index - 1)), towards(cyclic(path, index + 1))];
    return stepwise(steps, (share) => mix(mix(from, corner, share), mix(corner, to, share), share));
  });
}
