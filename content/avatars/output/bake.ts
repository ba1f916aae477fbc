import { MeshoptSimplifier } from 'meshoptimizer';
import {
  FEMININE,
  type Figure,
  MASCULINE,
  withRaisedShoulders,
} from '#content/avatars/body/figures.ts';
import type { Shape, Vertex } from '#content/avatars/kit/shape.ts';
import { type Material, type Part, uncovered } from '#content/avatars/part.ts';
import { add, distance, scale, type Vec3 } from '#content/shared/vector.ts';
import { packIndices } from '#world/avatar/rig/packed-indices.ts';
import type { SurfaceNotes } from '#world/avatar/rig/surface-notes.ts';

await MeshoptSimplifier.ready;

/** A part as it is written into a file. */
export interface BakedMesh {
  name: string;
  material: Material;
  shape: Shape;
  /** The same vertices on the feminine figure, where they differ. */
  feminine?: Vertex[];
  notes: SurfaceNotes;
}

/** How far the coarse surface may stray; less than the gap between any two layers of cloth. */
const COARSE_ERROR_M = 0.0028;
const DELICATE_ERROR_M = 0.0011;
const SAME_PLACE_M = 0.0002;

/** For both figures, unless the part or the caller names one. */
export function bake(part: Part, only?: Figure): BakedMesh {
  const { name, material, figure, region, covers, keepsColour } = part;
  const whole = part.shape(only ?? (figure === 'feminine' ? FEMININE : MASCULINE));
  const indices = part.where ? trianglesWhere(whole, part.where) : whole.indices;
  const finished = ({ vertices }: Shape) => withRaisedShoulders(compact({ vertices, indices }));
  const fine = finished(whole);
  const errorM = material.isDelicate ? DELICATE_ERROR_M : COARSE_ERROR_M;
  const coarse = part.isCloseDetail ? [] : simplified(fine, 0, errorM).indices;
  // A person far away takes the first vertices of each part, and need not pick out the right ones.
  const order = [...new Set([...coarse, ...fine.indices])];
  const places = new Map(order.map((index, place) => [index, place]));
  const sorted = (vertices: Vertex[]) => order.flatMap((index) => vertices[index] ?? []);
  const renumbered = (indices: number[]) => indices.map((index) => places.get(index) ?? 0);
  const shape = { vertices: sorted(fine.vertices), indices: renumbered(fine.indices) };
  const feminine = only || figure ? [] : sorted(finished(part.shape(FEMININE)).vertices);
  const differs = feminine.some(
    ({ position }, index) =>
      distance(position, shape.vertices[index]?.position ?? position) > SAME_PLACE_M,
  );
  const coarseIndices = packIndices(renumbered(coarse));
  return {
    name,
    material,
    shape,
    feminine: differs ? feminine : undefined,
    notes: { figure: only ? undefined : figure, region, covers, keepsColour, coarseIndices },
  };
}

/** The parts as one figure wears them together, without what is covered. */
export function bakeDressed(parts: readonly Part[], figure: Figure): BakedMesh[] {
  return uncovered(parts, figure.name).map((part) => bake(part, figure));
}

function trianglesWhere({ vertices, indices }: Shape, passes: (middle: Vec3) => boolean): number[] {
  return indices.filter((_, at) => {
    const corners = indices.slice(at - (at % 3), at - (at % 3) + 3);
    const sum = corners.reduce<Vec3>(
      (total, index) => add(total, vertices[index]?.position ?? total),
      [0, 0, 0],
    );
    return passes(scale(sum, 1 / 3));
  });
}

/** Without the vertices that no triangle uses. */
export function compact({ vertices, indices }: Shape): Shape {
  const used = [...new Set(indices)];
  const places = new Map(used.map((index, place) => [index, place]));
  return {
    vertices: used.flatMap((index) => vertices[index] ?? []),
    indices: indices.map((index) => places.get(index) ?? 0),
  };
}

/** Down to `triangles`, as far as the error allows. Joints keep rows, so that they still bend. */
export function simplified(shape: Shape, triangles: number, errorM: number): Shape {
  const bending = ({ weights = {} }: Vertex) =>
    Object.entries(weights).reduce(
      (sum, [joint, share]) => sum + (/^(lowerLeg|lowerRobe|forearm|hips)/.test(joint) ? share : 0),
      0,
    );
  const [indices] = MeshoptSimplifier.simplifyWithAttributes(
    Uint32Array.from(shape.indices),
    Float32Array.from(shape.vertices.flatMap(({ position }) => position)),
    3,
    Float32Array.from(shape.vertices.flatMap((vertex) => [vertex.colour[1], bending(vertex)])),
    2,
    [0.01, 0.05],
    null,
    Math.min(shape.indices.length, triangles * 3),
    errorM,
    ['ErrorAbsolute'],
  );
  return { ...shape, indices: [...indices] };
}
