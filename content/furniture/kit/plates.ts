import { distance } from '#content/shared/vector.ts';
import { cyclic } from './lists.ts';
import type { Finish } from './materials.ts';
import {
  faceNormal,
  quad,
  skin,
  type Triangle,
  triangle,
  type Vertex,
  vertex,
  withGrain,
} from './mesh.ts';
import { cornerNormals, mitre, type Outline, sideNormal } from './outlines.ts';
import { body, type Solid } from './solid.ts';

export interface Edges {
  bevel?: number;
  /** Draws the lower rim in, so that a top looks thinner than it is. */
  undercut?: number;
}

/** A board of any outline, lying on the origin. */
export function plate(
  finish: Finish,
  outline: Outline,
  thickness: number,
  edges: Edges = {},
): Solid {
  return body(finish, (detail) => {
    const bevel = detail === 'full' ? Math.min(edges.bevel ?? 0.005, thickness * 0.4) : 0;
    const undercut = detail === 'full' ? (edges.undercut ?? bevel) : 0;
    const points = anticlockwise(outline);
    const corners = points.map((point, index) => ({
      point,
      before: sideNormal(cyclic(points, index - 1), point),
      after: sideNormal(point, cyclic(points, index + 1)),
    }));
    const face = (y: number, inset: number, upwards: number) =>
      corners.map(({ point, before, after }) => {
        const [x, z] = mitre(point, before, after, -inset);
        return vertex([x, y, z], [0, upwards, 0]);
      });
    const [bottom, top] = [face(0, undercut, -1), face(thickness, bevel, 1)];
    const columns = corners.flatMap(({ point: [x, z], before, after }, index) =>
      cornerNormals(before, after).map(([nx, nz]) => [
        cyclic(bottom, index),
        vertex([x, Math.min(undercut, thickness * 0.55), z], [nx, 0, nz]),
        vertex([x, thickness - bevel, z], [nx, 0, nz]),
        cyclic(top, index),
      ]),
    );
    return withGrain([
      ...skin([...columns, cyclic(columns, 0)]),
      ...filled(bottom),
      ...filled(top),
    ]);
  });
}

/** An upright board with its back at z 0 and its face to the front. */
export const panel = (
  finish: Finish,
  outline: Outline,
  thickness: number,
  edges: Edges = {},
): Solid => plate(finish, outline, thickness, edges).pitch(-90);

/** A patch of colour without thickness, facing up. */
export const inlay = (finish: Finish, outline: Outline): Solid =>
  body(finish, () =>
    withGrain(filled(anticlockwise(outline).map(([x, z]) => vertex([x, 0, z], [0, 1, 0])))),
  );

/** A patch of colour without thickness, facing the front. */
export const decal = (finish: Finish, outline: Outline): Solid => inlay(finish, outline).pitch(-90);

/** The picture of a screen, centred and facing the front. The office draws it with v upwards. */
export function display(finish: Finish, width: number, height: number): Solid {
  const corner = (u: number, v: number) =>
    vertex([(u - 0.5) * width, (v - 0.5) * height, 0], [0, 0, -1], [u, v]);
  return body(finish, () => quad(corner(0, 0), corner(1, 0), corner(1, 1), corner(0, 1)));
}

function anticlockwise(outline: Outline): Outline {
  const area = outline.reduce((sum, [x, y], index) => {
    const [nextX, nextY] = cyclic(outline, index + 1);
    return sum + x * nextY - nextX * y;
  }, 0);
  return area < 0 ? outline.toReversed() : outline;
}

/** Positive when the way over the three turns left, seen in (x, z). */
const turning = (a: Vertex, b: Vertex, c: Vertex): number => -faceNormal([a, b, c])[1];

/** Cuts corners off a level rim, the shortest cut first, which keeps the triangles plump. */
function filled(rim: readonly Vertex[]): Triangle[] {
  const triangles: Triangle[] = [];
  let left = rim;
  while (left.length > 2) {
    const corners = left.map(
      (tip, index): Triangle => [cyclic(left, index - 1), tip, cyclic(left, index + 1)],
    );
    const cutLength = ([a, , c]: Triangle) => distance(a.position, c.position);
    const ear = corners
      .sort((a, b) => cutLength(a) - cutLength(b))
      .find((corner) => isEar(corner, left));
    // Only points on one line remain, and they enclose nothing.
    if (!ear) break;
    triangles.push(...triangle(...ear));
    left = left.filter((point) => point !== ear[1]);
  }
  return triangles;
}

function isEar(corner: Triangle, rim: readonly Vertex[]): boolean {
  const [a, b, c] = corner;
  const isInside = (point: Vertex) =>
    Math.min(turning(a, b, point), turning(b, c, point), turning(c, a, point)) > -1e-12;
  return (
    turning(a, b, c) > 1e-12 && !rim.some((point) => !corner.includes(point) && isInside(point))
  );
}
