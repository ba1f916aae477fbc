/*
 * Paints the moving contents of office screens. A painter depends on its pen and on the time `t`
 * alone and keeps nothing between calls, so the same `t` gives the same picture. It starts with
 * `paintAppFrame`, since what is painted later lies on top. Sizes that should look irregular come
 * from remainders of the index, because random ones would flicker from frame to frame.
 */
import { times } from '#world/scene/office/parts.ts';
import { fillRoundRect, type Point, strokeLine } from '#world/scene/painting/strokes.ts';
import { DEEP_GREEN, INK, PALE_GREEN, SAGE, SAND } from './decor-colours.ts';
import {
  caption,
  cycled,
  paintAppFrame,
  phase,
  type ScreenPainter,
  STONE,
  WHITE,
} from './screen-painting.ts';

const FIGURES = [
  { label: 'Open tasks', value: '24', colour: PALE_GREEN },
  { label: 'Meetings', value: '3', colour: '#f3e7d4' },
  { label: 'Customers', value: '128', colour: '#e6eee9' },
];
const CHART_BARS = 12;

export const dashboard: ScreenPainter = (pen, t) => {
  paintAppFrame(pen, 'Team pulse');
  // The cards start at 82, 222 and 362; the last ends at 490, flush with the chart panel below.
  for (const [k, { label, value, colour }] of FIGURES.entries()) {
    fillRoundRect(pen, colour, [82 + 140 * k, 58, 128, 64], 10);
    caption(pen, label, '#5d665f', '500 12px', [94 + 140 * k, 80]);
    caption(pen, value, DEEP_GREEN, '700 24px', [94 + 140 * k, 110]);
  }
  fillRoundRect(pen, WHITE, [82, 136, 408, 136], 12);
  for (let k = 0; k < CHART_BARS; k++) {
    // Only the last bar moves, by 0 to 20. At its highest it is 22 + 57 + 20 = 99, which puts its
    // top at 159, still inside the panel that begins at 136.
    const growth = k === CHART_BARS - 1 ? (0.5 * Math.sin(t) + 0.5) * 20 : 0;
    const height = 22 + ((37 * k) % 70) + growth;
    const colour = k % 3 === 2 ? SAND : cycled([DEEP_GREEN, SAGE], k);
    fillRoundRect(pen, colour, [100 + 32 * k, 258 - height, 18, height], 5);
  }
};

export const mail: ScreenPainter = (pen, t) => {
  paintAppFrame(pen, 'Vel Mail');
  const arrived = phase(t, 6, 2);
  // One new mail makes six rows with the first one tinted; the last row then ends at 246 + 32 =
  // 278.
  for (let k = 0; k < 5 + arrived; k++) {
    const y = 56 + 38 * k;
    fillRoundRect(pen, k < arrived ? '#e6efe8' : WHITE, [80, y, 416, 32], 8);
    fillRoundRect(pen, cycled([SAGE, SAND, DEEP_GREEN, STONE], k), [90, y + 7, 18, 18], 9);
    fillRoundRect(pen, INK, [118, y + 9, 90 + ((31 * k) % 50), 7], 3);
    fillRoundRect(pen, '#b9b4aa', [118, y + 20, 200 + ((17 * k) % 90), 5], 3);
  }
};

export const chat: ScreenPainter = (pen, t) => {
  paintAppFrame(pen, 'Team chat');
  const messages = 3 + phase(t, 3, 3);
  for (let k = 0; k < messages; k++) {
    const isOwn = k % 2 === 1;
    const width = 140 + ((47 * k) % 120);
    // Own messages keep their right edge at 488 whatever their width: the second is 187 wide and
    // starts at 301.
    const x = isOwn ? 488 - width : 84;
    const y = 60 + 42 * k;
    fillRoundRect(pen, isOwn ? DEEP_GREEN : WHITE, [x, y, width, 30], 12);
    fillRoundRect(pen, isOwn ? PALE_GREEN : STONE, [x + 12, y + 12, width - 40, 6], 3);
  }
  for (let dot = 0; dot < 3; dot++) {
    const colour = dot === phase(3 * t, 1, 3) ? DEEP_GREEN : SAGE;
    // 12 below the place of the next bubble, level with the line of text it would have.
    fillRoundRect(pen, colour, [92 + 12 * dot, 72 + 42 * messages, 7, 7], 4);
  }
};

export const kanban: ScreenPainter = (pen, t) => {
  paintAppFrame(pen, 'Launch board');
  const columns = [
    { title: 'To do', cards: 3, card: WHITE, tag: SAGE },
    { title: 'Doing', cards: 2, card: WHITE, tag: SAND },
    { title: 'Review', cards: 2, card: WHITE, tag: SAGE },
    { title: 'Done', cards: 3 + phase(t, 5, 2), card: PALE_GREEN, tag: SAGE },
  ];
  for (const [k, { title, cards, card, tag }] of columns.entries()) {
    // Cards are 96 wide in columns 106 apart, which leaves a gap of 10.
    const x = 80 + 106 * k;
    caption(pen, title, '#6a726c', '600 11px', [x, 64]);
    for (let j = 0; j < cards; j++) {
      fillRoundRect(pen, card, [x, 72 + 48 * j, 96, 40], 8);
      fillRoundRect(pen, INK, [x + 8, 82 + 48 * j, 60, 6], 3);
      fillRoundRect(pen, tag, [x + 8, 94 + 48 * j, 40, 5], 3);
    }
  }
};

const SIGNING_S = 6;

export const sign: ScreenPainter = (pen, t) => {
  paintAppFrame(pen, 'Velkari Sign');
  fillRoundRect(pen, WHITE, [150, 54, 240, 222], 6);
  for (let k = 0; k < 8; k++) {
    fillRoundRect(pen, STONE, [170, 74 + 16 * k, 160 + ((23 * k) % 40), 5], 3);
  }
  // Runs from 1 to 40 points and then starts over: for `t` = 3 it is 20 + 1 = 21. The added 1
  // keeps the line from being empty.
  const written = Math.floor((40 * (t % SIGNING_S)) / SIGNING_S) + 1;
  const signature = times(
    written,
    (k): Point => [180 + 3 * k, 232 + 8 * Math.sin(0.55 * k) - 0.2 * k],
  );
  strokeLine(pen, DEEP_GREEN, 2.5, signature);
  fillRoundRect(pen, DEEP_GREEN, [400, 230, 90, 30], 10);
  caption(pen, 'Sign', WHITE, '600 13px', [430, 250]);
};
