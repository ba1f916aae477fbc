/*
 * Makes the two box shapes of the kit: a hard one with flat bevels and a soft one with rounded
 * edges that can swell and bend. Both build their mesh round the middle of the box, from half
 * sizes and signs, and lift it by half its height at the end. Both hand body a function of the
 * level of detail, so the simpler versions come from the same measures. The soft box divides six
 * flat faces, pulls their points onto the rounded shape and only then deforms them.
 */
import {
  add,
  clamp,
  lerp,
  multiply,
  normalize,
  scale,
  subtract,
  type Vec3,
} from '#content/shared/vector.ts';
import { cyclic, stepwise, times } from './lists.ts';
import type { Finish } from './materials.ts';
import {
  type Mesh,
  mapVertices,
  quad,
  rightSideOut,
  skin,
  smoothed,
  triangle,
  type Vertex,
  vertex,
  withGrain,
} from './mesh.ts';
import { body, type Solid, stepsFor } from './solid.ts';

const SIGNS = [-1, 1];
const AXES = [0, 1, 2];

/** A point given along one axis and the two that follow it. */
const byAxis = (axis: number, ...values: Vec3): Vec3 => [
  cyclic(values, -axis),
  cyclic(values, 1 - axis),
  cyclic(values, 2 - axis),
];

/** Stands on the origin. Each corner keeps its three face normals, so one bevel reads as round. */
export function box(
  finish: Finish,
  width: number,
  height: number,
  depth: number,
  bevel = 0.005,
): Solid {
  const half: Vec3 = [width / 2, height / 2, depth / 2];
  // Keeps opposite bevels from meeting: a pane 0.006 thick has a half size of 0.003, so the
  // default bevel shrinks to 0.0027.
  const fitting = Math.min(bevel, Math.min(...half) * 0.9);
  return body(finish, (detail) =>
    withGrain(bevelled(half, detail === 'full' || fitting > 0.012 ? fitting : 0)),
  ).up(height / 2);
}

/**
 * Each corner has three vertices, one for each face that meets there. The map hands the same
 * vertex to the face, edge strips and corner triangle that touch it, so they join without a seam.
 */
function bevelled(half: Vec3, bevel: number): Mesh {
  const known = new Map<string, Vertex>();
  const corner = (face: number, signs: Vec3): Vertex => {
    const key = `${face % 3}:${signs}`;
    // The point stays fully out along its own axis and moves in along the other two. Half sizes
    // 0.3, 0.9, 0.37 with a bevel of 0.012 give 0.3, 0.888, 0.358 on the x face.
    const inset = subtract(half, byAxis(face, 0, bevel, bevel));
    const made =
      known.get(key) ?? vertex(multiply(signs, inset), multiply(signs, byAxis(face, 1, 0, 0)));
    known.set(key, made);
    return made;
  };
  const facesAndEdges = AXES.flatMap((axis) => {
    const on = (face: number, ...signs: Vec3) => corner(axis + face, byAxis(axis, ...signs));
    // For each axis, two faces across it and four edge strips along it. An edge strip joins
    // vertices of the two neighbouring faces, so its shading blends from one normal to the other.
    return SIGNS.flatMap((a) => [
      ...quad(on(0, a, -1, -1), on(0, a, 1, -1), on(0, a, 1, 1), on(0, a, -1, 1)),
      ...SIGNS.flatMap((b) =>
        quad(on(1, -1, a, b), on(1, 1, a, b), on(2, 1, a, b), on(2, -1, a, b)),
      ),
    ]);
  });
  const corners = SIGNS.flatMap((x) => SIGNS.flatMap((y) => SIGNS.map((z): Vec3 => [x, y, z])));
  return [
    ...facesAndEdges,
    ...corners.flatMap((signs) => triangle(corner(0, signs), corner(1, signs), corner(2, signs))),
  ];
}

export interface Softness {
  radius?: number;
  /** Steps in half of each rounded edge. */
  steps?: number;
  /** Along width, height and depth. */
  divisions?: Vec3;
  /** How far top and bottom swell. */
  crown?: number;
  /** How far the four sides swell. */
  bulge?: number;
  /** Gets points measured from the middle of the box. */
  warp?: (point: Vec3) => Vec3;
}

/** An upholstered box, standing on the origin. */
export function softBox(
  finish: Finish,
  width: number,
  height: number,
  depth: number,
  softness: Softness = {},
): Solid {
  const half: Vec3 = [width / 2, height / 2, depth / 2];
  const { steps = 2, divisions = [2, 1, 2], warp = (point) => point } = softness;
  // No more than the smallest half size, or the flat part would become negative. At that limit the
  // thinnest direction is fully round.
  const radius = Math.min(softness.radius ?? 0.05, ...half);
  return body(finish, (detail) => {
    const stations = (axis: number) =>
      stationsAlong(
        cyclic(half, axis),
        radius,
        stepsFor(detail, steps),
        stepsFor(detail, cyclic(divisions, axis)),
      );
    const faces = AXES.flatMap((axis) =>
      SIGNS.flatMap((side) => {
        // The point starts on the sharp outer face and is then pulled onto the rounding.
        const onFace = (u: number, v: number) =>
          rounded(byAxis(axis, side * cyclic(half, axis), u, v), half, radius);
        return skin(stations(axis + 1).map((u) => stations(axis + 2).map((v) => onFace(u, v))));
      }),
    );
    // Swelling comes before the warp, so warp receives points that are already swollen.
    const shaped = mapVertices(withGrain(smoothed(faces)), (corner) => ({
      ...corner,
      position: warp(swollen(corner.position, half, softness)),
    }));
    // The points have moved since their normals were made, so smoothing runs again. Opposite faces
    // are laid out in the same direction, which winds one of them backwards until rightSideOut
    // turns it.
    return smoothed(rightSideOut(shaped));
  }).up(height / 2);
}

/** Where a face is divided: evenly in its flat part, at equal angles round its edges. */
function stationsAlong(half: number, radius: number, steps: number, divisions: number): number[] {
  // Tangents give equal angles once the points are pulled in. With half 0.1, radius 0.05 and 2
  // steps the edge stations are 0.0707 and 0.1, at 22.5 and 45 degrees; the neighbouring face
  // covers the other 45.
  const flat = half - radius;
  const edge = times(
    steps,
    (step) => flat + radius * Math.tan((((step + 1) / steps) * Math.PI) / 4),
  );
  // A flat part under 2 mm gets one station in the middle, as several would nearly coincide.
  // Divisions must be at least 1, since 0 would divide by zero.
  const middle = flat < 0.002 ? [0] : stepwise(divisions, (share) => lerp(-flat, flat, share));
  return [...edge.map((station) => -station).reverse(), ...middle, ...edge];
}

/**
 * Finds the nearest point of an inner box smaller by the radius, then goes out from it by the
 * radius. The radius must be above 0, or both points coincide and give no direction.
 */
function rounded(point: Vec3, half: Vec3, radius: number): Vertex {
  const inward = (axis: 0 | 1 | 2) => clamp(point[axis], radius - half[axis], half[axis] - radius);
  const core: Vec3 = [inward(0), inward(1), inward(2)];
  const normal = normalize(subtract(point, core));
  return vertex(add(core, scale(normal, radius)), normal);
}

/**
 * The swelling fades to nothing at the edges, so neighbouring faces stay joined. In the middle of
 * the top the full crown applies, halfway to one side 1 - 0.25 = 0.75 of it. The bottom swells
 * down by as much, below the origin.
 */
function swollen(point: Vec3, half: Vec3, { crown = 0, bulge = 0 }: Softness): Vec3 {
  const [u, v, w] = [point[0] / half[0], point[1] / half[1], point[2] / half[2]];
  const fade = (a: number, b: number) => Math.max(0, 1 - a * a) * Math.max(0, 1 - b * b);
  return add(point, [bulge * u * fade(v, w), crown * v * fade(u, w), bulge * w * fade(u, v)]);
}
