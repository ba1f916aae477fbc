/*
 * Paints a square surface picture chosen by name: planks, a rug with diamonds, or specks for any
 * other name. The given colour goes down first and the pattern on top of it. Planks and specks
 * take their irregularities from one seeded series of draws, so a repeated painting gives the same
 * picture.
 */
import type { Pen } from './canvas-texture.ts';
import { type Draw, seededDraws } from './random.ts';
import { fillAll, fillArea, strokeArea, strokeLine } from './strokes.ts';

export const PATTERN_PX = 256;
const PATTERN_SEED = 75;
const PLANK_PX = 32;
const GRAIN_LINES = 16;
const SPECKS = 7000;
const MAJLIS_THREAD = '#e8c392';

export function paintPattern(pen: Pen, name: string, colour: string): void {
  const draw = seededDraws(PATTERN_SEED);
  fillAll(pen, colour);
  if (name === 'oakFloor') paintPlanks(pen, draw);
  else if (name === 'rugMajlis') paintDiamonds(pen);
  else paintSpecks(pen, draw);
  // Half of this stroke falls outside the canvas. Where two such pictures meet, their halves of
  // 0.75 px add up to one joint line.
  if (name === 'floor') strokeArea(pen, '#b9b9b1', 1.5, [0, 0, PATTERN_PX, PATTERN_PX]);
}

function paintPlanks(pen: Pen, draw: Draw): void {
  for (let y = 0; y < PATTERN_PX; y += PLANK_PX) {
    // Eight planks fit into 256 px. As that number is even, a dark one ends the picture and a
    // light one follows when it repeats.
    const isLight = y % (2 * PLANK_PX) === 0;
    fillArea(pen, isLight ? '#dfbd86' : '#d3ad70', [0, y, PATTERN_PX, PLANK_PX - 1]);
    strokeLine(pen, '#ad894f', 0.7, [
      [0, y],
      [PATTERN_PX, y],
    ]);
    for (let line = 0; line < GRAIN_LINES; line++) {
      // The order of these draws decides the grain: one more or one fewer shifts all that come
      // after it.
      const height = y + 30 * draw();
      strokeLine(pen, 'rgba(116,77,35,.1)', 0.7, [
        [70 * draw(), height],
        [100 + 156 * draw(), height + 3 * draw()],
      ]);
    }
    fillArea(pen, '#bc995f', [isLight ? 190 : 64, y, 1, PLANK_PX]);
  }
}

function paintDiamonds(pen: Pen): void {
  const reach = 14;
  // The border is 7 px wide and reaches inwards to 18.5, clear of the outermost diamonds, which
  // begin at 40 - 14 = 26.
  strokeArea(pen, MAJLIS_THREAD, 7, [15, 15, 226, 226]);
  for (let x = 40; x <= 216; x += 44) {
    for (let y = 40; y <= 216; y += 44) {
      strokeLine(pen, MAJLIS_THREAD, 2, [
        [x, y - reach],
        [x + reach, y],
        [x, y + reach],
        [x - reach, y],
        [x, y - reach],
      ]);
    }
  }
}

function paintSpecks(pen: Pen, draw: Draw): void {
  for (let speck = 0; speck < SPECKS; speck++) {
    const colour = draw() > 0.5 ? 'rgba(255,255,255,.1)' : 'rgba(30,40,30,.07)';
    fillArea(pen, colour, [draw() * PATTERN_PX, draw() * PATTERN_PX, 1.6, 1.6]);
  }
}
