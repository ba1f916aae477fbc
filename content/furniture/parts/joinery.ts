import { box } from '#content/furniture/kit/boxes.ts';
import { cyclic, neighbours, times } from '#content/furniture/kit/lists.ts';
import { type Finish, shaded } from '#content/furniture/kit/materials.ts';
import { skin, triangle, vertex } from '#content/furniture/kit/mesh.ts';
import {
  arc,
  band,
  type Outline,
  roundedRectangle,
  shifted,
  sideNormal,
} from '#content/furniture/kit/outlines.ts';
import { INK } from '#content/furniture/kit/palette.ts';
import { panel, plate } from '#content/furniture/kit/plates.ts';
import {
  body,
  group,
  type Parts,
  row,
  type Solid,
  stepsFor,
} from '#content/furniture/kit/solid.ts';
import { cylinder } from '#content/furniture/kit/turned.ts';
import { lerp, type Vec2 } from '#content/shared/vector.ts';

export const TOP_THICKNESS = 0.03;
export const TABLE_HEIGHT = 0.75;

/** A top with an undercut edge whose face lies at `height`. */
export const tableTop = (finish: Finish, outline: Outline, height: number): Solid =>
  plate(finish, outline, TOP_THICKNESS, { undercut: 0.018 }).up(height - TOP_THICKNESS);

/** An upright board standing on the origin, as thick to the front as to the back. */
export const board = (
  finish: Finish,
  width: number,
  height: number,
  thickness: number,
  radius = 0.05,
): Solid =>
  panel(finish, roundedRectangle(width, height, radius), thickness, {
    bevel: Math.min(0.012, thickness / 3),
  }).at(0, height / 2, thickness / 2);

/** Four bars round an opening, standing on the origin with their back at z 0. */
export const frame = (
  finish: Finish,
  width: number,
  height: number,
  bar: number,
  depth: number,
): Solid =>
  group(
    box(finish, bar, height, depth, 0.004)
      .at((width - bar) / 2, 0)
      .bothSides(),
    [0, height - bar].map((y) =>
      box(finish, width - 2 * bar + 0.006, bar, depth - 0.001, 0.004).up(y),
    ),
  ).at(0, 0, -depth / 2);

/** Cells in columns and rows, centred in x and standing on y 0; each is built standing on its origin. */
export const grid = (
  [columns, rows]: Vec2,
  [width, height]: Vec2,
  make: (column: number, level: number) => Parts,
): Solid =>
  group(
    times(rows, (level) => row(columns, width, (column) => make(column, level)).up(level * height)),
  );

/** Boards of one tree differ a little. */
export const natural = (finish: Finish, index: number): Finish =>
  shaded(finish, 0.93 + 0.12 * ((index * 0.618) % 1));

/** Upright battens spread over a width. */
export function slats(
  finish: Finish,
  width: number,
  height: number,
  depth = 0.03,
  spacing = 0.08,
): Solid {
  const count = Math.round(width / spacing);
  return row(count, width / count, (index) =>
    box(natural(finish, index), spacing * 0.55, height, depth, 0),
  );
}

/** Half-round mouldings side by side along a line on the floor, swelling to its right. */
export function reeding(finish: Finish, line: Outline, height: number, spacing = 0.05): Solid {
  const spans = neighbours(line).map(([from, to]) => ({
    from,
    to,
    span: Math.hypot(to[0] - from[0], to[1] - from[1]),
  }));
  const total = spans.reduce((sum, { span }) => sum + span, 0);
  const count = Math.round(total / spacing);
  const reeds: Solid[] = [];
  let passed = 0;
  for (const { from, to, span } of spans) {
    const [outX, outZ] = sideNormal(from, to);
    while (((reeds.length + 0.5) * total) / count < passed + span) {
      const share = (((reeds.length + 0.5) * total) / count - passed) / span;
      const turnedOut = reed(natural(finish, reeds.length), total / count, height).yaw(
        (Math.atan2(outX, outZ) * 180) / Math.PI,
      );
      reeds.push(turnedOut.at(lerp(from[0], to[0], share), 0, lerp(from[1], to[1], share)));
    }
    passed += span;
  }
  return group(reeds);
}

function reed(finish: Finish, width: number, height: number): Solid {
  return body(finish, (detail) => {
    const columns = arc(1, 0, 180, stepsFor(detail, 3, 2)).map(([x, z]) =>
      [0, height].map((y) =>
        vertex([x * width * 0.46, y, z * width * 0.36], [x, 0, z], [y, x * width]),
      ),
    );
    const head = columns.map((column) => ({ ...cyclic(column, 1), normal: [0, 1, 0] as const }));
    return [
      ...skin(columns),
      ...neighbours(head.slice(1)).flatMap(([a, b]) => triangle(cyclic(head, 0), a, b)),
    ];
  });
}

/** Straight reeding that faces the front. */
export const reededFace = (finish: Finish, width: number, height: number, spacing = 0.045): Solid =>
  reeding(
    finish,
    [
      [-width / 2, 0],
      [width / 2, 0],
    ],
    height,
    spacing,
  );

/** An open line with two rounded corners at the front, from the left back to the right back. */
export function horseshoeLine(width: number, depth: number, radius: number): Outline {
  const [x, z] = [width / 2 - radius, radius - depth / 2];
  return [
    [-width / 2, depth / 2],
    ...shifted(arc(radius, 180, 270, 6), -x, z),
    ...shifted(arc(radius, 270, 360, 6), x, z),
    [width / 2, depth / 2],
  ];
}

/** A wall round three sides, open to the front. */
export const surround = (
  finish: Finish,
  width: number,
  depth: number,
  height: number,
  thickness: number,
  radius = 0.16,
): Solid =>
  plate(finish, band(horseshoeLine(width, depth, radius), 0, -thickness), height, {
    bevel: Math.min(0.02, thickness / 3),
  }).yaw(180);

export const knob = (finish: Finish): Solid => cylinder(finish, 0.015, 0.022, 8).pitch(-90).fine();

const pull = (finish: Finish, width = 0.14): Solid =>
  box(finish, width, 0.012, 0.022, 0).at(0, 0, -0.011).fine();

/** A door or drawer front that fills its cell but for a joint; its back lies at z 0. */
export const front = (finish: Finish, width: number, height: number): Solid =>
  box(finish, width - 0.008, height - 0.008, 0.018, 0.004).at(0, 0.004, -0.009);

export const drawerFronts = (
  finish: Finish,
  handle: Finish,
  width: number,
  height: number,
  count: number,
): Solid =>
  grid([1, count], [width, height / count], () => [
    front(finish, width, height / count),
    pull(handle).at(0, height / count - 0.05, -0.018),
  ]);

/** A chest of drawers on a recessed plinth. */
export const drawerUnit = (
  finish: Finish,
  width: number,
  height: number,
  depth: number,
  count = 3,
): Solid =>
  group(
    box(INK, width - 0.04, 0.05, depth - 0.06, 0),
    box(finish, width, height - 0.05, depth).up(0.05),
    drawerFronts(finish, INK, width - 0.016, height - 0.066, count).at(0, 0.058, -depth / 2),
  );
