import { remembered, times } from '#content/furniture/kit/lists.ts';
import { MATERIALS } from '#content/furniture/kit/materials.ts';
import {
  type Mesh,
  mapVertices,
  placeKey,
  type Triangle,
  type Vertex,
  vertex,
} from '#content/furniture/kit/mesh.ts';
import { polar } from '#content/furniture/kit/outlines.ts';
import type { Detail, Surface } from '#content/furniture/kit/solid.ts';
import {
  add,
  cross,
  distance,
  lerp,
  mix,
  normalize,
  scale,
  type Vec2,
  type Vec3,
} from '#content/shared/vector.ts';
import { RayTree } from './ray-tree.ts';

export interface BakedVertex extends Vertex {
  /** The share of the surroundings that it sees, from 0 to 1. */
  openness: number;
}

export type BakedSurface = Surface<BakedVertex>;

/** Nothing for a point that lies inside another part. */
type Probe = (position: Vec3, normal: Vec3) => number | undefined;

interface ProbedVertex extends Vertex {
  openness: number | undefined;
  place: string;
}

const REACH_M = 0.5;
const GOLDEN_ANGLE = 137.508;
const RAYS = { full: 28, light: 12 };
/** An edge longer than this is halved where its middle differs from its ends; one entry a pass. */
const SPLIT_LENGTHS_M = { full: [0.3, 0.16, 0.12], light: [0.6] };
const SPLIT_DIFFERENCE = 0.11;

/** Darkens what lies in corners and under things, adding vertices where the shade needs them. */
export function bakeOcclusion(
  surfaces: readonly Surface[],
  detail: Detail,
  standsOnGround: boolean,
): BakedSurface[] {
  const probe = opennessProbe(new RayTree(surfaces), RAYS[detail], standsOnGround);
  return surfaces.map(({ finish, mesh }) => {
    const { colour, glow, isTwoSided } = MATERIALS[finish.material];
    if (colour || glow || finish.isUnshaded)
      return { finish, mesh: mapVertices(mesh, (corner) => ({ ...corner, openness: 1 })) };
    const probed = (corner: Vertex): ProbedVertex => ({
      ...corner,
      place: placeKey(corner.position),
      openness: probe(corner.position, corner.normal),
    });
    const passes = isTwoSided ? [] : SPLIT_LENGTHS_M[detail];
    const refined = passes.reduce(
      (coarse, longest) => split(coarse, longest, probed),
      mapVertices(mesh, probed),
    );
    return { finish, mesh: withHiddenFilled(refined) };
  });
}

/** Directions round +z, as many near each as light from there counts for. */
export const hemisphere = (rays: number): Vec3[] =>
  times(rays, (index) => {
    const share = (index + 0.5) / rays;
    return [...polar(Math.sqrt(share), index * GOLDEN_ANGLE), Math.sqrt(1 - share)];
  });

function opennessProbe(tree: RayTree, rays: number, standsOnGround: boolean): Probe {
  const fan = hemisphere(rays);
  return (position, normal) => {
    const right = normalize(cross(Math.abs(normal[1]) < 0.9 ? [0, 1, 0] : [1, 0, 0], normal));
    const above = cross(normal, right);
    const origin = add(position, scale(normal, 0.004));
    let [seen, fromInside] = [0, 0];
    for (const ray of fan) {
      const direction: Vec3 = [
        right[0] * ray[0] + above[0] * ray[1] + normal[0] * ray[2],
        right[1] * ray[0] + above[1] * ray[1] + normal[1] * ray[2],
        right[2] * ray[0] + above[2] * ray[1] + normal[2] * ray[2],
      ];
      const met = tree.cast(origin, direction, REACH_M);
      const ground =
        standsOnGround && direction[1] < 0 ? Math.max(0, origin[1]) / -direction[1] + 0.1 : REACH_M;
      if (met < 0) fromInside++;
      else seen += (Math.min(met, ground) / REACH_M) ** 0.8;
    }
    return fromInside > rays * 0.4 ? undefined : seen / (rays - fromInside);
  };
}

function split(
  mesh: Mesh<ProbedVertex>,
  longest: number,
  probed: (corner: Vertex) => ProbedVertex,
): Mesh<ProbedVertex> {
  const middles = remembered((a: ProbedVertex) =>
    remembered((b: ProbedVertex) => probed(halfway(a, b))),
  );
  const middleOf = (a: ProbedVertex, b: ProbedVertex) =>
    a.place < b.place ? middles(a)(b) : middles(b)(a);
  const isLong = (a: Vertex, b: Vertex) => distance(a.position, b.position) > longest;
  // Decided by place, not by vertex: both faces of a crease must split, or a crack opens.
  const wanted = new Set<string>();
  for (const [a, b] of mesh.flatMap(edgesOf)) {
    if (isLong(a, b) && differsFromEnds(middleOf(a, b), a, b)) wanted.add(middleOf(a, b).place);
  }
  const middleIfWanted = (a: ProbedVertex, b: ProbedVertex) =>
    isLong(a, b) && wanted.has(middleOf(a, b).place)
      ? [{ ends: [a, b], middle: middleOf(a, b), span: distance(a.position, b.position) }]
      : [];
  return mesh.flatMap((face) => {
    const cuts = edgesOf(face).flatMap(([a, b]) => middleIfWanted(a, b));
    const longestFirst = cuts.sort((a, b) => b.span - a.span);
    return longestFirst.reduce<Triangle<ProbedVertex>[]>(
      (faces, cut) => faces.flatMap((part) => halved(part, cut.ends, cut.middle)),
      [face],
    );
  });
}

const edgesOf = <V>([a, b, c]: Triangle<V>): [V, V][] => [
  [a, b],
  [b, c],
  [c, a],
];

/** The two halves of a triangle that has this edge; any other triangle as it is. */
function halved<V>(face: Triangle<V>, ends: readonly V[], middle: V): Triangle<V>[] {
  if (!ends.every((end) => face.includes(end))) return [face];
  const [a, b, c] = face;
  return ends.map((end) => [
    a === end ? middle : a,
    b === end ? middle : b,
    c === end ? middle : c,
  ]);
}

function halfway(a: Vertex, b: Vertex): Vertex {
  const uv: Vec2 = [(a.uv[0] + b.uv[0]) / 2, (a.uv[1] + b.uv[1]) / 2];
  return vertex(mix(a.position, b.position, 0.5), normalize(add(a.normal, b.normal)), uv);
}

function differsFromEnds(middle: ProbedVertex, a: ProbedVertex, b: ProbedVertex): boolean {
  if (middle.openness === undefined) return false;
  const ends = [a.openness, b.openness].filter((openness) => openness !== undefined);
  return ends.length === 0 || Math.abs(middle.openness - mean(ends)) > SPLIT_DIFFERENCE;
}

/** Hidden vertices take after their neighbours; left black, they would stain every leg's top. */
function withHiddenFilled(mesh: Mesh<ProbedVertex>): Mesh<BakedVertex> {
  const seenNearby = remembered((_: ProbedVertex): number[] => []);
  for (const face of mesh) {
    const seen = face.flatMap(({ openness }) => openness ?? []);
    for (const corner of face) if (corner.openness === undefined) seenNearby(corner).push(...seen);
  }
  return mapVertices(mesh, (corner) => {
    const { position, normal, uv, openness } = corner;
    return { position, normal, uv, openness: openness ?? mean([0.6, ...seenNearby(corner)]) };
  });
}

const mean = (values: readonly number[]): number =>
  values.reduce((sum, value) => sum + value) / values.length;

/** How much of its colour a vertex keeps. Light things bounce light into their own shade. */
export function shadeOf({ openness }: BakedVertex, colour: Vec3): Vec3 {
  const direct = lerp(0.14, 1, openness);
  return [
    withBounce(direct, colour[0]),
    withBounce(direct, colour[1]),
    withBounce(direct, colour[2]),
  ];
}

const withBounce = (direct: number, albedo: number): number =>
  direct / (1 - (1 - direct) * Math.min(albedo, 0.75) * 0.9);
