import { mirrorPoint, oppositeJoint } from '#content/avatars/rig.ts';
import {
  add,
  cross,
  dot,
  multiply,
  normalize,
  scale,
  subtract,
  type Vec3,
} from '#content/shared/vector.ts';

/** Shares by joint name. */
export type Weights = Readonly<Record<string, number>>;

export interface Point {
  position: Vec3;
  /** Linear, and multiplied with the material's colour. A number is a grey: mere shading. */
  colour?: Vec3 | number;
  opacity?: number;
  weights?: Weights;
}

export interface Vertex extends Point {
  normal: Vec3;
  colour: Vec3;
}

export interface Shape {
  vertices: Vertex[];
  indices: number[];
}

export interface Grid {
  columns: readonly number[];
  rows: readonly number[];
  /** The last column is the first again. */
  isClosed?: boolean;
  /** Roughly where a flat shape faces. Others face away from their own middle. */
  facing?: Vec3;
  at(column: number, row: number): Point;
}

const NOTHING: Vec3 = [0, 0, 0];

const asColour = (colour: Vec3 | number): Vec3 =>
  typeof colour === 'number' ? [colour, colour, colour] : colour;

/** A smooth sheet of quads. Everything on a person is made of these. */
export function grid({ columns, rows, isClosed = false, facing, at }: Grid): Shape {
  const distinct = isClosed ? columns.slice(0, -1) : columns;
  const width = distinct.length;
  const points = rows.flatMap((row) => distinct.map((column) => at(column, row)));
  const indices: number[] = [];
  for (let row = 0; row < rows.length - 1; row++) {
    for (let column = 0; column < columns.length - 1; column++) {
      const a = row * width + column;
      const b = row * width + ((column + 1) % width);
      // The diagonals mirror at the middle column, so both halves of a face are shaded alike.
      if (column < (columns.length - 1) / 2) indices.push(a, b, b + width, a, b + width, a + width);
      else indices.push(a, b, a + width, b, b + width, a + width);
    }
  }
  const shape = withNormals(points, indices);
  return facesOutwards(shape, facing) ? shape : withNormals(points, indices.toReversed());
}

function withNormals(points: readonly Point[], indices: number[]): Shape {
  const sums = points.map(() => NOTHING);
  for (let start = 0; start < indices.length; start += 3) {
    const corners = indices.slice(start, start + 3);
    const [a = NOTHING, b = NOTHING, c = NOTHING] = corners.map((index) => points[index]?.position);
    const area = cross(subtract(b, a), subtract(c, a));
    for (const index of corners) sums[index] = add(sums[index] ?? NOTHING, area);
  }
  const vertices = points.map((point, index): Vertex => {
    const sum = sums[index] ?? NOTHING;
    const normal: Vec3 = dot(sum, sum) > 0 ? normalize(sum) : [0, 1, 0];
    return { ...point, normal, colour: asColour(point.colour ?? 1) };
  });
  return { vertices, indices };
}

function facesOutwards({ vertices }: Shape, facing?: Vec3): boolean {
  const total = vertices.reduce((sum, { position }) => add(sum, position), NOTHING);
  const middle = scale(total, 1 / vertices.length);
  const outwards = ({ normal, position }: Vertex) =>
    dot(normal, facing ?? subtract(position, middle));
  return vertices.reduce((sum, vertex) => sum + outwards(vertex), 0) >= 0;
}

export function join(...shapes: readonly Shape[]): Shape {
  const joined: Shape = { vertices: [], indices: [] };
  for (const { vertices, indices } of shapes) {
    joined.indices.push(...indices.map((index) => index + joined.vertices.length));
    joined.vertices.push(...vertices);
  }
  return joined;
}

export function mapVertices(shape: Shape, change: (vertex: Vertex) => Partial<Vertex>): Shape {
  return { ...shape, vertices: shape.vertices.map((vertex) => ({ ...vertex, ...change(vertex) })) };
}

/** The left one as modelled, and its mirror image on the joints of the right. */
export function pair(left: Shape): Shape {
  const right = mapVertices(left, ({ position, normal, weights }) => ({
    position: mirrorPoint(position),
    normal: mirrorPoint(normal),
    weights:
      weights &&
      Object.fromEntries(
        Object.entries(weights).map(([joint, share]) => [oppositeJoint(joint), share]),
      ),
  }));
  return join(left, { ...right, indices: right.indices.toReversed() });
}

export function painted(shape: Shape, colour: Vec3 | number): Shape {
  return mapVertices(shape, (vertex) => ({ colour: multiply(vertex.colour, asColour(colour)) }));
}

/** Vertices that already have weights keep them. */
export function skinned(shape: Shape, weigh: (position: Vec3) => Weights): Shape {
  return mapVertices(shape, ({ position, weights }) => ({ weights: weights ?? weigh(position) }));
}
