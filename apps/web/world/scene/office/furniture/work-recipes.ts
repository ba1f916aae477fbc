/*
 * Turns an office entity into the simple pieces its furniture is built from: a footprint, a list
 * of parts and, where something is to be shown, a display. The recipes share no state and change
 * nothing they are given. Table, reception, screen and cabinet look at the entity; the others
 * return fixed values. A part's position is its middle, so a leg 0.72 high stands on the floor at
 * y 0.36.
 */
import { numberOr } from '#rules/office/plain-data.ts';
import { textProperty } from '#world/scene/office/entity-instance.ts';
import { box, cylinder, part, SIDES, times } from '#world/scene/office/parts.ts';
import { type Recipe, softBox } from './recipe.ts';

/**
 * The top's surface is at 0.76 + 0.03 = 0.79, and what lies on it has its height written out to
 * match: the keyboard, 0.025 high at y 0.812, starts at 0.7995. Raise the top and these must be
 * raised too.
 */
export const desk: Recipe = () => ({
  footprint: { width: 1.43, depth: 0.73 },
  display: { width: 0.74, height: 0.43, y: 1.2, z: 0.2 },
  parts: [
    part('oak-top', softBox(1.4, 0.06, 0.7), [0, 0.76, 0], 'woodOak'),
    ...SIDES.map((side) =>
      part('leg', box(0.045, 0.72, 0.59), [side * 0.59, 0.36, 0], 'metalBlack'),
    ),
    part('monitor-base', box(0.32, 0.035, 0.23), [0, 0.82, 0.18], 'metalSilver'),
    part('monitor-neck', box(0.06, 0.29, 0.05), [0, 0.96, 0.23], 'metalSilver'),
    part('keyboard', box(0.5, 0.025, 0.16), [0, 0.812, -0.19], 'metalSilver'),
    part('cup', cylinder(0.1, 0.17), [0.55, 0.87, -0.15], 'whiteWall'),
    part('notebook', box(0.19, 0.025, 0.27), [-0.53, 0.804, -0.05], 'brand'),
    part('drawer', box(0.35, 0.38, 0.5), [-0.44, 0.53, 0.04], 'whiteWall'),
  ],
});

/**
 * The supports follow the size: at the default 4 by 1.6 they stand 0.32 * 4 = 1.28 from the middle
 * and are 0.6 * 1.6 = 0.96 deep.
 */
export const table: Recipe = ({ properties }) => {
  const width = numberOr(properties.width, 4);
  const depth = numberOr(properties.depth, 1.6);
  const parts = [
    part('top', softBox(width, 0.1, depth), [0, 0.76, 0], 'woodOak'),
    ...SIDES.map((side) =>
      part('support', box(0.17, 0.7, 0.6 * depth), [side * 0.32 * width, 0.35, 0], 'metalBlack'),
    ),
  ];
  // A width of exactly 2 stays bare. The inlay's underside, 0.816 - 0.006, meets the top's surface
  // at 0.81.
  if (width > 2) {
    parts.push(
      part('inlay', box(0.55 * width, 0.012, 0.15), [0, 0.816, 0], 'metalBlack'),
      part('vase', cylinder(0.17, 0.26), [0, 0.95, 0], 'fabricCream'),
    );
  }
  return { footprint: { width, depth }, parts };
};

export const reception: Recipe = ({ properties }) => {
  const footprint = { width: 5, depth: 1.3 };
  const parts = [
    part('desk', box(4.8, 1.06, 1.15), [0, 0.53, 0], 'woodOak'),
    part('counter', softBox(5, 0.12, 1.3), [0, 1.1, 0], 'whiteWall'),
    ...times(32, (k) =>
      part('fluting', box(0.035, 0.98, 0.035), [-2.34 + 0.15 * k, 0.53, -0.59], 'woodDark'),
    ),
  ];
  // Either a display or the coffee things stand on the counter, whose surface is at 1.16. The
  // machine starts at 1.36 - 0.24 = 1.12, sunk in slightly so that no gap shows.
  if (!properties.coffee) {
    return { footprint, parts, display: { width: 0.65, height: 0.36, y: 1.38, z: 0.1 } };
  }
  parts.push(
    part('espresso', box(0.7, 0.48, 0.5), [-1.2, 1.36, 0], 'metalBlack'),
    ...[0.9, 1.2].map((x) => part('cup', cylinder(0.13, 0.15), [x, 1.22, 0], 'whiteWall')),
  );
  return { footprint, parts };
};

/**
 * Only the display depends on the room; in reception it is 5 wide, more than the footprint's 3.9.
 */
export const screen: Recipe = (entity) => ({
  footprint: { width: 3.9, depth: 0.4 },
  display: {
    ...(entity.roomId === 'reception' ? { width: 5, height: 1.8 } : { width: 3.8, height: 1.9 }),
    y: 2,
    z: 0,
    title: textProperty(entity, 'title') ?? entity.name,
    subtitle: textProperty(entity, 'subtitle') ?? 'KARI Technologies',
  },
  parts: [
    part('stand', box(0.12, 1.3, 0.12), [0, 0.66, 0.05], 'metalBlack'),
    part('base', box(1.8, 0.1, 0.5), [0, 0.055, 0], 'metalBlack'),
  ],
});

/**
 * The display hangs at z -0.05, just before the frame's face at -0.035; further back the frame
 * would cover it.
 */
export const whiteboard: Recipe = () => ({
  footprint: { width: 2.2, depth: 0.35 },
  display: {
    width: 2.1,
    height: 1.05,
    y: 1.5,
    z: -0.05,
    title: 'Ideas. People. Progress.',
    subtitle: 'KARI / A space to think',
  },
  parts: [
    part('frame', box(2.2, 1.15, 0.07), [0, 1.5, 0], 'metalBlack'),
    ...SIDES.map((side) =>
      part('leg', box(0.045, 1.2, 0.045), [side * 0.85, 0.6, 0], 'metalSilver'),
    ),
  ],
});

export const booth: Recipe = () => ({
  footprint: { width: 1.7, depth: 1.6 },
  parts: [
    part('floor', box(1.65, 0.1, 1.55), [0, 0.05, 0], 'woodOak'),
    part('back', softBox(1.65, 2.4, 0.1), [0, 1.2, 0.74], 'brand'),
    ...SIDES.map((side) => part('side', box(0.1, 2.4, 1.5), [side * 0.78, 1.2, 0], 'glassTinted')),
    part('roof', box(1.65, 0.12, 1.55), [0, 2.45, 0], 'whiteWall'),
    part('shelf', box(1.3, 0.08, 0.5), [0, 1, 0.3], 'woodOak'),
  ],
});

/**
 * Faces step forwards so that none hides the next: frame at z -0.25, door at -0.325, seam at
 * -0.345.
 */
export const portal: Recipe = () => ({
  footprint: { width: 2.8, depth: 0.7 },
  display: { width: 1.9, height: 0.3, y: 2.95, z: -0.27, title: 'LOBBY' },
  parts: [
    part('frame', box(2.8, 3, 0.5), [0, 1.5, 0], 'metalSilver'),
    part('door', box(2.4, 2.8, 0.09), [0, 1.4, -0.28], 'metalBlack'),
    part('seam', box(0.025, 2.8, 0.01), [0, 1.4, -0.34], 'metalSilver'),
  ],
});

/**
 * One row of books, left to right; the number of entries is the number of books in a row.
 */
const BOOK_COLOURS = ['brand', 'fabricYellow', 'fabricBlue', 'woodDark', 'brand', 'fabricYellow'];

export const cabinet: Recipe = ({ properties }) => {
  const width = numberOr(properties.width, 1.4);
  const bookRow = (row: number) =>
    BOOK_COLOURS.map((colour, k) => {
      // The row runs from x -0.5 to 0.4 whatever the cabinet's width. `as const` keeps this a
      // tuple of three instead of a `number[]`.
      const at = [-0.5 + 0.18 * k, 0.24 + 0.39 * row, -0.12] as const;
      return part('book', box(0.09, 0.27, 0.2), at, colour, [0, 0, ((k % 3) - 1) * 0.09]);
    });
  // The case is a solid box with its face at z -0.21. Books reach -0.22 and shelves -0.265, which
  // is why they can be seen.
  return {
    footprint: { width, depth: 0.48 },
    parts: [
      part('case', box(width, 1.3, 0.42), [0, 0.65, 0], 'woodOak'),
      ...[0.09, 0.46, 0.86, 1.24].map((y) =>
        part('shelf', box(width + 0.05, 0.055, 0.48), [0, y, -0.025], 'woodDark'),
      ),
      ...times(3, bookRow).flat(),
    ],
  };
};
