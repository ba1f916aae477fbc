import {
  add,
  cross,
  dot,
  length,
  mix,
  normalize,
  subtract,
  type Vec2,
  type Vec3,
} from '#content/shared/vector.ts';
import { cyclic, neighbours, remembered } from './lists.ts';

export interface Vertex {
  position: Vec3;
  normal: Vec3;
  /** In metres, the first along the grain; on a display, shares of the picture. */
  uv: Vec2;
}

/** Its corners run so that the cross product of the first two edges points outwards. */
export type Triangle<V = Vertex> = readonly [V, V, V];

/** Triangles that meet smoothly share their vertex objects. */
export type Mesh<V = Vertex> = readonly Triangle<V>[];

export interface Bounds {
  min: Vec3;
  max: Vec3;
  size: Vec3;
  centre: Vec3;
}

export const vertex = (position: Vec3, normal: Vec3, uv: Vec2 = [0, 0]): Vertex => ({
  position,
  normal,
  uv,
});

/** As long as twice the triangle's area. */
export const faceNormal = ([a, b, c]: Triangle): Vec3 =>
  cross(subtract(b.position, a.position), subtract(c.position, a.position));

/** Faces the way its vertex normals point; nothing when it has no area. */
export function triangle(a: Vertex, b: Vertex, c: Vertex): Triangle[] {
  const face = faceNormal([a, b, c]);
  if (length(face) < 1e-11) return [];
  return [dot(face, add(add(a.normal, b.normal), c.normal)) >= 0 ? [a, b, c] : [a, c, b]];
}

export const quad = (a: Vertex, b: Vertex, c: Vertex, d: Vertex): Triangle[] => [
  ...triangle(a, b, c),
  ...triangle(a, c, d),
];

/** Stretches a skin over rows of equal length. */
export const skin = (rows: readonly (readonly Vertex[])[]): Triangle[] =>
  neighbours(rows).flatMap(([row, next]) =>
    neighbours(row).flatMap(([a, b], index) =>
      quad(a, b, cyclic(next, index + 1), cyclic(next, index)),
    ),
  );

export function mapVertices<From, To>(mesh: Mesh<From>, change: (vertex: From) => To): Mesh<To> {
  const changed = remembered(change);
  return mesh.map(([a, b, c]) => [changed(a), changed(b), changed(c)]);
}

export const reversed = <V>(mesh: Mesh<V>): Mesh<V> => mesh.map(([a, b, c]) => [a, c, b]);

/** Equal for points less than about a tenth of a millimetre apart. */
export const placeKey = ([x, y, z]: Vec3): string =>
  `${Math.round(x * 1e4)},${Math.round(y * 1e4)},${Math.round(z * 1e4)}`;

/** Joins the vertices of each place and gives them the mean normal of their triangles. */
export function smoothed(mesh: Mesh): Mesh {
  const places = new Map<string, Vertex>();
  const joined = mapVertices(mesh, ({ position, uv }) => {
    const key = placeKey(position);
    const shared = places.get(key) ?? vertex(position, [0, 0, 0], uv);
    places.set(key, shared);
    return shared;
  });
  for (const face of joined) {
    const normal = faceNormal(face);
    for (const corner of face) corner.normal = add(corner.normal, normal);
  }
  for (const shared of places.values()) shared.normal = normalize(shared.normal);
  return joined.filter(([a, b, c]) => a !== b && b !== c && a !== c);
}

/** A warp that mirrors leaves a closed body inside out, which shows in a negative volume. */
export function rightSideOut(mesh: Mesh): Mesh {
  const volume = mesh.reduce(
    (sum, [a, b, c]) => sum + dot(a.position, cross(b.position, c.position)),
    0,
  );
  return volume < 0 ? reversed(mesh) : mesh;
}

export function boundsOf(points: readonly Vec3[]): Bounds {
  const [min, max] = [points.reduce(lowest), points.reduce(highest)];
  return { min, max, size: subtract(max, min), centre: mix(min, max, 0.5) };
}

const lowest = (a: Vec3, b: Vec3): Vec3 => [
  Math.min(a[0], b[0]),
  Math.min(a[1], b[1]),
  Math.min(a[2], b[2]),
];

const highest = (a: Vec3, b: Vec3): Vec3 => [
  Math.max(a[0], b[0]),
  Math.max(a[1], b[1]),
  Math.max(a[2], b[2]),
];

export const pointsOf = (mesh: Mesh): Vec3[] => mesh.flat().map(({ position }) => position);

/** Projects texture coordinates from the three axes, the grain along the longest side. */
export function withGrain(mesh: Mesh): Mesh {
  const longestAxis = (sizes: readonly number[]) => sizes.indexOf(Math.max(...sizes));
  const grain = longestAxis(boundsOf(pointsOf(mesh)).size);
  return mapVertices(mesh, ({ position, normal }) => {
    const facing = longestAxis(normal.map(Math.abs));
    const along = facing === grain ? (grain + 1) % 3 : grain;
    return vertex(position, normal, [
      cyclic(position, along),
      cyclic(position, 3 - facing - along),
    ]);
  });
}
