/*
 * Paints three pictures that fill a whole display of 512 by 288 pixels: an editor with growing
 * code, a call with three people, and a welcome with the company's name. Each painter starts by
 * filling the whole area and derives all movement from `t`, so it keeps no state and a frame may
 * be skipped or repeated without harm.
 */
import type { Pen } from '#world/scene/painting/canvas-texture.ts';
import { LABEL_FACES } from '#world/scene/painting/labels.ts';
import { fillAll, fillArea, fillRoundRect, write } from '#world/scene/painting/strokes.ts';
import { CREAM, DEEP_GREEN, PALE_GREEN, PAPER, SAGE, SAND } from './decor-colours.ts';
import { cycled, phase, SCREEN_PX, type ScreenPainter, WHITE } from './screen-painting.ts';

const INDENTS = [0, 1, 2, 2, 1, 2, 3, 1, 0, 1, 2, 2, 1, 0];
const TOKEN_COLOURS = [SAGE, SAND, '#e8e4da', '#7fb7a0', '#c9a0dc'] as const;
const CALL_TILES = ['#9fbcaa', '#b9c2bd', '#8fb19e'];
const ARABIC_LETTER = /[\u0600-\u06ff]/;

export const code: ScreenPainter = (pen, t) => {
  fillAll(pen, '#1f2523');
  fillArea(pen, '#2b3330', [0, 0, 120, SCREEN_PX.height]);
  for (let k = 0; k < 9; k++) {
    fillRoundRect(pen, k === 2 ? SAGE : '#4a5652', [14, 18 + 26 * k, 70 + 12 * (k % 3), 8], 3);
  }
  // Between 6 and 13 lines show, one more every two thirds of a second, and then it starts over.
  // At t = 2 the phase is 3, so there are 9.
  const lines = 6 + phase(1.5 * t, 1, 8);
  for (const [k, indent] of INDENTS.slice(0, lines).entries()) {
    let x = 140 + 18 * indent;
    for (let j = 0; j < 2 + ((7 * k) % 4); j++) {
      const width = 18 + ((13 * k + 29 * j) % 60);
      fillRoundRect(pen, cycled(TOKEN_COLOURS, k + j), [x, 20 + 18 * k, width, 8], 3);
      x += width + 8;
    }
  }
  // The cursor blinks, half a second on and half a second off, on the row below the last line.
  if (phase(t, 0.5, 2) === 0) fillArea(pen, CREAM, [180, 18 + 18 * lines, 2, 13]);
};

export const call: ScreenPainter = (pen, t) => {
  fillAll(pen, '#eef0ec');
  for (const [k, colour] of CALL_TILES.entries()) paintCaller(pen, 24 + 160 * k, colour);
  // The frame around the speaker moves to the next tile every 4 seconds.
  const speaking = phase(t, 4, CALL_TILES.length);
  pen.strokeStyle = WHITE;
  pen.lineWidth = 4 + 1.5 * Math.sin(8 * t);
  pen.beginPath();
  // Inset by 2 pixels from the tile, which starts at 24 + 160 × k and 54, so the stroke runs along
  // its edge.
  pen.roundRect(26 + 160 * speaking, 56, 140, 164, 13);
  pen.stroke();
  fillRoundRect(pen, DEEP_GREEN, [196, 238, 120, 34], 17);
  for (const [j, colour] of [PALE_GREEN, PALE_GREEN, '#d86b5c'].entries()) {
    fillRoundRect(pen, colour, [214 + 30 * j, 247, 18, 16], 8);
  }
};

function paintCaller(pen: Pen, x: number, tileColour: string): void {
  fillRoundRect(pen, tileColour, [x, 54, 144, 168], 14);
  pen.fillStyle = '#2f5d4e';
  pen.beginPath();
  pen.arc(x + 72, 118, 26, 0, 2 * Math.PI);
  pen.fill();
  pen.beginPath();
  // Canvas y points down, so the arc from π to 2π is the upper half: shoulders with a flat lower
  // edge at 200.
  pen.ellipse(x + 72, 200, 46, 34, 0, Math.PI, 2 * Math.PI);
  pen.fill();
}

export const welcome: ScreenPainter = (pen, t, company) => {
  fillAll(pen, DEEP_GREEN);
  // Alignment and direction would otherwise stay on the pen and shift the text of the next
  // repaint.
  pen.save();
  pen.textAlign = 'center';
  pen.direction = ARABIC_LETTER.test(company) ? 'rtl' : 'ltr';
  write(pen, company, {
    colour: PAPER,
    font: `600 34px ${LABEL_FACES}`,
    at: [256, 150],
    maxWidth: 452,
  });
  pen.restore();
  const half = 70 + 3 * Math.sin(t);
  fillRoundRect(pen, SAND, [256 - half, 182, 2 * half, 6], 3);
};
