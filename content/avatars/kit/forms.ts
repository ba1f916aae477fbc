import {
  add,
  clamp,
  cross,
  lerp,
  normalize,
  scale,
  subtract,
  type Vec3,
} from '#content/shared/vector.ts';
import { steps, TURN } from './curves.ts';
import { grid, type Point, type Shape } from './shape.ts';

export const FORWARD: Vec3 = [0, 0, 1];
export const UP: Vec3 = [0, 1, 0];

interface Tube {
  line(along: number): Vec3;
  radius(along: number): number;
  rows: readonly number[];
  sides?: number;
  /** Never parallel to the line. */
  up?: Vec3;
  /** The radius towards `up`, as a share of the other. */
  flatness?: number;
  paint?(along: number, angle: number): Omit<Point, 'position'>;
}

export function tube({
  line,
  radius,
  rows,
  sides = 6,
  up = FORWARD,
  flatness = 1,
  paint,
}: Tube): Shape {
  return grid({
    columns: steps(sides, 0, TURN),
    rows,
    isClosed: true,
    at(angle, along) {
      const heading = normalize(subtract(line(along + 0.001), line(along - 0.001)));
      const side = normalize(cross(heading, up));
      const top = scale(cross(side, heading), flatness);
      const spoke = add(scale(side, Math.sin(angle)), scale(top, Math.cos(angle)));
      return { ...paint?.(along, angle), position: add(line(along), scale(spoke, radius(along))) };
    },
  });
}

/** A low dome facing forward: a button, a stud. */
export function stud([x, y, z]: Vec3, radius: number): Shape {
  return grid({
    columns: steps(7, 0, TURN),
    rows: [0.01, 1],
    isClosed: true,
    facing: FORWARD,
    at: (angle, out) => ({
      position: [
        x + Math.sin(angle) * radius * out,
        y + Math.cos(angle) * radius * out,
        z + radius * (out < 1 ? 0.45 : 0),
      ],
      colour: out < 1 ? 1 : 0.8,
    }),
  });
}

interface Panel {
  columns: number;
  rows: number;
  /** The point over the cloth below, for `u` and `v` from 0 to 1. */
  at(u: number, v: number, lift: number): Vec3;
  height: number | ((u: number, v: number) => number);
  shade?(u: number, v: number): number;
  /** How dark the foot of its edge is. */
  edgeShade?: number;
  facing?: Vec3;
}

const EDGE_SPREAD = 0.0014;

/** A piece of cloth sewn onto another: lapel, collar, pocket. Its dark edge draws the seam. */
export function panel({ columns, rows, at, height, shade, edgeShade = 0.4, facing }: Panel): Shape {
  const withEdge = (count: number) => [-1, ...steps(count), 2];
  return grid({
    columns: withEdge(columns),
    rows: withEdge(rows),
    facing,
    at(column, row) {
      const [u, v] = [clamp(column, 0, 1), clamp(row, 0, 1)];
      if (u === column && v === row) {
        const lift = typeof height === 'number' ? height : height(u, v);
        return { position: at(u, v, lift), colour: shade?.(u, v) };
      }
      const foot = at(u, v, 0);
      const within = at(
        lerp(u, 0.5, u === column ? 0 : 0.05),
        lerp(v, 0.5, v === row ? 0 : 0.05),
        0,
      );
      return {
        position: add(foot, scale(normalize(subtract(foot, within)), EDGE_SPREAD)),
        colour: edgeShade,
      };
    },
  });
}
