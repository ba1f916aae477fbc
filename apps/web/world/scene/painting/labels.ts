/*
 * Paints the writing of an office onto a canvas: a title with a subtitle, a framed sign, and a
 * mock dashboard. Labels and signs take their sizes as shares of the canvas, so they look alike at
 * any resolution, whereas the dashboard is laid out in fixed pixels. Each painter covers the whole
 * canvas first, so it can be run again over an older picture.
 */
import type { Pen } from './canvas-texture.ts';
import { fillAll, fillArea, strokeArea, write } from './strokes.ts';

export type WritingDirection = 'ltr' | 'rtl';

export const LABEL_FACES = 'Segoe UI, Tahoma, sans-serif';
export const LABEL_BACKGROUND = '#163b3c';
const SMALLEST_SIGN_FONT_PX = 12;

export interface TextLabel {
  title: string;
  subtitle: string;
  background: string;
  foreground: string;
  direction: WritingDirection;
}

export function paintText(pen: Pen, label: TextLabel): void {
  const { width, height } = pen.canvas;
  fillAll(pen, label.background);
  pen.textAlign = 'center';
  pen.direction = label.direction;
  // Without a subtitle the title grows and moves to fill the gap. On a canvas 200 px high it is 72
  // px at y 124, and with a subtitle 58 px at y 94.
  write(pen, label.title, {
    colour: label.foreground,
    font: `600 ${(label.subtitle ? 0.29 : 0.36) * height}px ${LABEL_FACES}`,
    at: [width / 2, (label.subtitle ? 0.47 : 0.62) * height],
    maxWidth: 0.92 * width,
  });
  write(pen, label.subtitle, {
    colour: '#c5d4c7',
    font: `400 ${0.115 * height}px ${LABEL_FACES}`,
    at: [width / 2, 0.76 * height],
    maxWidth: 0.9 * width,
  });
}

export function paintSign(pen: Pen, text: string, direction: WritingDirection): void {
  const { width, height } = pen.canvas;
  // A stroke lies half on each side of its line. At a height of 100 the frame is 5 px wide and
  // covers 2.5 to 7.5 px from the edge.
  const frame = Math.max(3, 0.05 * height);
  fillAll(pen, LABEL_BACKGROUND);
  strokeArea(pen, '#bd9044', frame, [frame, frame, width - 2 * frame, height - 2 * frame]);
  pen.textAlign = 'center';
  pen.textBaseline = 'middle';
  pen.direction = direction;
  // This changes the pen's font as it measures. The text is then written without a `maxWidth`,
  // because its size has been chosen to fit.
  const font = fittingFont(pen, text, 0.58 * height, 0.88 * width);
  write(pen, text, { colour: '#f3eedc', font, at: [width / 2, 0.54 * height] });
}

function fittingFont(pen: Pen, text: string, largestPx: number, maxWidth: number): string {
  for (let size = largestPx; ; size *= 0.92) {
    pen.font = `700 ${size}px ${LABEL_FACES}`;
    // Measuring uses the pen's current font, hence the assignment before it. The smallest size
    // ends the loop whatever the width, so very long text cannot shrink it forever.
    if (size <= SMALLEST_SIGN_FONT_PX || pen.measureText(text).width <= maxWidth) return pen.font;
  }
}

/**
 * The drawing reaches to x 474 and y 262, so the canvas must be at least that large to show it
 * whole.
 */
export function paintDashboard(pen: Pen): void {
  fillAll(pen, '#edf3f2');
  fillArea(pen, '#215851', [0, 0, 82, pen.canvas.height]);
  for (let y = 35; y < 250; y += 28) fillArea(pen, '#a4c9bc', [16, y, 45, 5]);
  const font = `700 22px ${LABEL_FACES}`;
  write(pen, 'Your week, in focus.', { colour: '#234b46', font, at: [104, 42] });
  for (const [card, colour] of ['#a8cbaa', '#edce80', '#9dc5da'].entries()) {
    fillArea(pen, colour, [106 + 126 * card, 67, 112, 56]);
  }
  fillArea(pen, '#ffffff', [104, 143, 370, 119]);
  for (let column = 0; column < 9; column++) {
    // Heights run 30, 48, 66, 84 and start over. Bars stand on y 244, so the tallest begins at y
    // 160, inside the white card.
    const height = 30 + 18 * (column % 4);
    const colour = column % 2 === 0 ? '#c5ddce' : '#76a49a';
    fillArea(pen, colour, [122 + 37 * column, 244 - height, 22, height]);
  }
}
