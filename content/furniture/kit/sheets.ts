import {
  add,
  clamp,
  cross,
  dot,
  normalize,
  scale,
  subtract,
  type Vec2,
  type Vec3,
} from '#content/shared/vector.ts';
import { cyclic, stepwise } from './lists.ts';
import type { Finish } from './materials.ts';
import { skin, type Vertex, vertex } from './mesh.ts';
import { polar } from './outlines.ts';
import { body, type Solid, stepsFor } from './solid.ts';

/** Gives the point at two shares from 0 to 1. */
export type SheetForm = (across: number, along: number) => Vec3;

/** A bent sheet with a face on either side: shells, curtains, canvas. */
export function sheet(
  finish: Finish,
  form: SheetForm,
  [columns, rows]: Vec2,
  thickness: number,
): Solid {
  return body(finish, (detail) => {
    const middle = stepwise(stepsFor(detail, rows, 2), (along) =>
      stepwise(stepsFor(detail, columns, 2), (across) => sheetVertex(form, across, along)),
    );
    const side = (sign: number) =>
      middle.map((line) =>
        line.map(({ position, normal, uv }) =>
          vertex(add(position, scale(normal, (sign * thickness) / 2)), scale(normal, sign), uv),
        ),
      );
    const [upper, lower] = [side(1), side(-1)];
    const rim = rimOf(middle);
    const centre = form(0.5, 0.5);
    const edge = rim.map(({ position, normal, uv }, index) => {
      const ahead = subtract(cyclic(rim, index + 1).position, cyclic(rim, index - 1).position);
      const sideways = normalize(cross(ahead, normal));
      const outwards = scale(sideways, dot(sideways, subtract(position, centre)) < 0 ? -1 : 1);
      return vertex(add(position, scale(outwards, thickness * 0.3)), outwards, uv);
    });
    const seam = [rimOf(upper), edge, rimOf(lower)].map((line) => [...line, cyclic(line, 0)]);
    return [...skin(upper), ...skin(lower), ...(thickness > 0.005 ? skin(seam) : [])];
  });
}

function sheetVertex(form: SheetForm, across: number, along: number): Vertex {
  const near = (share: number, step: number) => clamp(share + step * 0.004, 0, 1);
  const sideways = subtract(form(near(across, 1), along), form(near(across, -1), along));
  const ahead = subtract(form(across, near(along, 1)), form(across, near(along, -1)));
  return vertex(form(across, along), normalize(cross(sideways, ahead)), [along, across * 0.6]);
}

const rimOf = (rows: readonly (readonly Vertex[])[]): Vertex[] => [
  ...cyclic(rows, 0),
  ...rows.slice(1, -1).map((line) => cyclic(line, -1)),
  ...cyclic(rows, -1).toReversed(),
  ...rows
    .slice(1, -1)
    .map((line) => cyclic(line, 0))
    .reverse(),
];

export interface LeafForm {
  /** Degrees by which it droops from root to tip. */
  droop?: number;
  /** How high the edges stand above the midrib, as a share of half the width. */
  fold?: number;
  steps?: number;
  /** Below 1 the leaf is widest near its root, above 1 near its tip. */
  belly?: number;
}

/** Grows from the origin to the back; it has one face, which leaf materials show from both sides. */
export function leaf(finish: Finish, reach: number, width: number, form: LeafForm = {}): Solid {
  const { droop = 40, fold = 0.18, steps = 4, belly = 0.8 } = form;
  return body(finish, (detail) => {
    const count = stepsFor(detail, steps, 2);
    let rib: Vec3 = [0, 0, 0];
    const rows = stepwise(count, (share, index) => {
      const [ahead, down] = polar(1, droop * share);
      if (index > 0) rib = add(rib, scale([0, -down, ahead], reach / count));
      const half = (width / 2) * Math.max(0, Math.sin(Math.PI * share ** belly)) ** 0.7;
      const normal: Vec3 = [0, ahead, down];
      const middle = vertex(rib, normal);
      if (half < 1e-5) return [middle, middle, middle];
      const edge = (side: number) =>
        vertex(
          add(add(rib, [side * half, 0, 0]), scale(normal, fold * half)),
          normalize([-0.35 * side, ahead, down]),
        );
      return [edge(-1), middle, edge(1)];
    });
    return skin(rows);
  });
}
