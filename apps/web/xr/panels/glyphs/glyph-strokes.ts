/** On a grid of 24 units. */
export type GlyphStroke =
  | { kind: 'line'; points: readonly number[] }
  | { kind: 'frame'; x: number; y: number; w: number; h: number }
  | RoundStroke;

/**
 * Arcs and discs share one shape, so the default case of drawStroke can trace both and leave the
 * kind to decide between outline and filling.
 */
interface RoundStroke {
  /** A disc is filled. */
  kind: 'arc' | 'disc';
  x: number;
  y: number;
  r: number;
  /** Angles run from the right towards the bottom, clockwise. */
  from: number;
  to: number;
}

/**
 * Taken from the keys of the table, so a glyph added there is a valid name at once, and a misspelt
 * name elsewhere fails to compile.
 */
export type GlyphName = keyof typeof GLYPHS;

/** Glyphs that point along the line of reading, so that Arabic has them the other way round. */
export const MIRRORED_GLYPHS: ReadonlySet<GlyphName> = new Set([
  'back',
  'forward',
  'exit',
  'send',
  'backspace',
]);

/**
 * This and the helpers below must stand above GLYPHS: the table calls them while the module loads,
 * and a const cannot be used before its line has run.
 */
const { PI } = Math;

/** Coordinates in turn: x, y, x, y… */
const line = (...points: number[]): GlyphStroke => ({ kind: 'line', points });
/** The angles are given in half turns. */
const arc = (x: number, y: number, r: number, from: number, to: number): RoundStroke => ({
  kind: 'arc',
  x,
  y,
  r,
  from: from * PI,
  to: to * PI,
});
/**
 * From 0 to 2 half turns is the whole way round.
 */
const circle = (x: number, y: number, r: number) => arc(x, y, r, 0, 2);
/**
 * The kind comes after the spread, or the 'arc' from circle would win and the dot would be drawn
 * as an outline.
 */
const disc = (x: number, y: number, r: number): RoundStroke => ({
  ...circle(x, y, r),
  kind: 'disc',
});
/**
 * The x and y are the upper left corner, not the centre as with the round strokes.
 */
const frame = (x: number, y: number, w: number, h: number): GlyphStroke => ({
  kind: 'frame',
  x,
  y,
  w,
  h,
});

/**
 * Eight spokes around the centre of the grid, 45 degrees apart, each running from one radius to
 * the other. With 6 and 8.5 the first goes from (18, 12) to (20.5, 12) and the third, pointing
 * down, from (12, 18) to (12, 20.5).
 */
function rays(from: number, to: number): GlyphStroke[] {
  return Array.from({ length: 8 }, (_, index) => {
    const [x, y] = [Math.cos((index * PI) / 4), Math.sin((index * PI) / 4)];
    return line(12 + from * x, 12 + from * y, 12 + to * x, 12 + to * y);
  });
}

/**
 * Kept as bare numbers and not as strokes, because redo is computed from them: values at even
 * places are x and become 24 minus x, so 5, 9, 9, 5 turns into 19, 9, 15, 5. Neither of the two is
 * in MIRRORED_GLYPHS, so they look the same in Arabic.
 */
const UNDO = [
  [5, 9, 9, 5],
  [5, 9, 9, 13],
  [5, 9, 15, 9, 19, 13, 19, 15, 15, 19, 8, 19],
];
/**
 * Shared with micOff, which adds a slash on top. The arc from 0 to 1 is the lower half of the
 * circle; its lowest point is (12, 17), where the stem begins.
 */
const MIC = [frame(9, 3, 6, 11), arc(12, 11, 6, 0, 1), line(12, 17, 12, 21)];

/**
 * Strokes are painted in the order given. Parts are meant to meet at exact coordinates, so moving
 * one means moving its neighbour: the arc of the bell runs from (6, 11) over the top to (18, 11),
 * just where its side line starts and ends. Using satisfies checks each entry but keeps the exact
 * keys, on which GlyphName depends.
 */
export const GLYPHS = {
  people: [circle(9, 8, 3.5), arc(9, 20, 6.5, 1, 2), circle(17, 9, 2.6), arc(17, 19, 4.6, 1.15, 2)],
  meeting: [frame(3, 6, 13, 12), line(16, 10, 21, 7, 21, 17, 16, 14)],
  work: [frame(4, 4, 16, 16), line(8, 12, 11, 15, 16, 9)],
  calendar: [
    frame(3.5, 5, 17, 15),
    line(3.5, 9.5, 20.5, 9.5),
    line(8, 3, 8, 7),
    line(16, 3, 16, 7),
  ],
  chat: [line(4, 5, 20, 5, 20, 16, 11, 16, 6, 20, 6, 16, 4, 16, 4, 5)],
  bell: [
    arc(12, 11, 6, 1, 2),
    line(6, 11, 6, 16, 4, 18, 20, 18, 18, 16, 18, 11),
    line(10, 21, 14, 21),
  ],
  ailune: [
    line(12, 3, 13.8, 10.2, 21, 12, 13.8, 13.8, 12, 21, 10.2, 13.8, 3, 12, 10.2, 10.2, 12, 3),
    disc(19, 5, 1.2),
  ],
  mail: [frame(3, 6, 18, 13), line(3, 6, 12, 13, 21, 6)],
  sign: [line(4, 20, 8, 19, 19, 8, 16, 5, 5, 16, 4, 20), line(14, 7, 17, 10)],
  places: [arc(12, 10, 6, 0.85, 2.15), line(6.6, 12.8, 12, 21, 17.4, 12.8), circle(12, 10, 2)],
  build: [
    line(12, 3, 20, 7.5, 20, 16.5, 12, 21, 4, 16.5, 4, 7.5, 12, 3),
    line(4, 7.5, 12, 12, 20, 7.5),
    line(12, 12, 12, 21),
  ],
  undo: UNDO.map((points) => line(...points)),
  redo: UNDO.map((points) => line(...points.map((at, index) => (index % 2 ? at : 24 - at)))),
  rotate: [circle(12, 12, 7), line(21.5, 9, 19, 12, 16.5, 9)],
  copy: [line(8, 8, 19, 8, 19, 20, 8, 20, 8, 8), line(5, 16, 5, 4, 16, 4)],
  trash: [
    line(4, 6, 20, 6),
    line(9, 6, 9, 3.5, 15, 3.5, 15, 6),
    line(6, 6, 7.5, 20.5, 16.5, 20.5, 18, 6),
    line(10, 10, 10, 17),
    line(14, 10, 14, 17),
  ],
  upload: [line(12, 4, 12, 16), line(7, 9, 12, 4, 17, 9), line(4, 16, 4, 20, 20, 20, 20, 16)],
  settings: [circle(12, 12, 3.2), ...rays(6, 8.5), circle(12, 12, 6)],
  exit: [line(10, 4, 4, 4, 4, 20, 10, 20), line(9, 12, 20, 12), line(16, 8, 20, 12, 16, 16)],
  mic: MIC,
  micOff: [...MIC, line(4, 4, 20, 20)],
  recenter: [
    circle(12, 12, 7),
    disc(12, 12, 2),
    line(12, 2, 12, 5),
    line(12, 19, 12, 22),
    line(2, 12, 5, 12),
    line(19, 12, 22, 12),
  ],
  eye: [arc(12, 17, 10, 1.2, 1.8), arc(12, 7, 10, 0.2, 0.8), circle(12, 12, 3)],
  chart: [line(4, 20, 20, 20), line(7, 17, 7, 11), line(12, 17, 12, 6), line(17, 17, 17, 13)],
  screen: [frame(3, 4, 18, 12), line(9, 20, 15, 20), line(12, 16, 12, 20)],
  plus: [line(12, 5, 12, 19), line(5, 12, 19, 12)],
  check: [line(5, 12.5, 10, 17, 19, 7)],
  back: [line(15, 5, 8, 12, 15, 19)],
  forward: [line(9, 5, 16, 12, 9, 19)],
  close: [line(6, 6, 18, 18), line(18, 6, 6, 18)],
  minus: [line(5, 12, 19, 12)],
  grip: [6, 12, 18].flatMap((y) => [disc(9, y, 1.6), disc(15, y, 1.6)]),
  more: [disc(6, 12, 1.7), disc(12, 12, 1.7), disc(18, 12, 1.7)],
  record: [disc(12, 12, 5)],
  keyboard: [
    frame(2.5, 6, 19, 12),
    ...[6.5, 10, 13.5, 17].map((x) => disc(x, 9.8, 0.9)),
    line(7.5, 14.5, 16.5, 14.5),
  ],
  backspace: [
    line(8, 5, 21, 5, 21, 19, 8, 19, 2.5, 12, 8, 5),
    line(11, 9, 17, 15),
    line(17, 9, 11, 15),
  ],
  send: [line(3, 4, 21, 12, 3, 20, 6, 12, 3, 4), line(6, 12, 13, 12)],
  expand: [
    line(14, 4, 20, 4, 20, 10),
    line(20, 4, 13.5, 10.5),
    line(10, 20, 4, 20, 4, 14),
    line(4, 20, 10.5, 13.5),
  ],
  shrink: [
    line(14, 4, 14, 10, 20, 10),
    line(14, 10, 20.5, 3.5),
    line(10, 20, 10, 14, 4, 14),
    line(10, 14, 3.5, 20.5),
  ],
  minimize: [line(5, 19, 19, 19), line(12, 4, 12, 14), line(8, 10, 12, 14, 16, 10)],
  inbox: [
    line(3, 13, 3, 19, 21, 19, 21, 13),
    line(3, 13, 6, 5, 18, 5, 21, 13),
    line(3, 13, 8.5, 13, 10, 15.5, 14, 15.5, 15.5, 13, 21, 13),
  ],
  alert: [line(12, 3.5, 21.5, 20, 2.5, 20, 12, 3.5), line(12, 9.5, 12, 14), disc(12, 17, 0.9)],
  sun: [circle(12, 12, 4), ...rays(7, 9.5)],
  shift: [line(12, 3.5, 20.5, 12.5, 16, 12.5, 16, 20, 8, 20, 8, 12.5, 3.5, 12.5, 12, 3.5)],
  moon: [arc(12, 12, 8, 0.35, 1.65), arc(16, 9, 6.2, 0.62, 1.38)],
} satisfies Record<string, readonly GlyphStroke[]>;
