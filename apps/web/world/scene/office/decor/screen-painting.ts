import type { Pen } from '#world/scene/painting/canvas-texture.ts';
import {
  type Area,
  fillAll,
  fillArea,
  fillRoundRect,
  type Point,
  write,
} from '#world/scene/painting/strokes.ts';
import { DEEP_GREEN, INK, PAPER, SAGE } from './decor-colours.ts';

export const SCREEN_PX = { width: 512, height: 288 };
export const WHITE = '#ffffff';
export const STONE = '#c8c0b4';

/** Paints the whole picture as it looks after `t` seconds. */
export type ScreenPainter = (pen: Pen, t: number, company: string) => void;

/** Counts 0, 1, … `states` - 1 and starts again, moving on every `seconds`. */
export function phase(t: number, seconds: number, states: number): number {
  return Math.floor(t / seconds) % states;
}

export function cycled(colours: readonly [string, ...string[]], index: number): string {
  return colours[index % colours.length] ?? colours[0];
}

export function caption(
  pen: Pen,
  text: string,
  colour: string,
  weightAndSize: string,
  at: Point,
): void {
  write(pen, text, { colour, font: `${weightAndSize} Segoe UI, sans-serif`, at });
}

/** The rail, badge and title that all of the product's own applications share. */
export function paintAppFrame(pen: Pen, title: string): void {
  fillAll(pen, PAPER);
  fillArea(pen, DEEP_GREEN, [0, 0, 64, SCREEN_PX.height]);
  for (let k = 0; k < 6; k++) {
    const icon: Area = [18, 54 + 34 * k, 28, 22];
    fillRoundRect(pen, k === 1 ? SAGE : '#2c5a4b', icon, 6);
  }
  fillRoundRect(pen, '#e9efe9', [16, 12, 32, 26], 8);
  caption(pen, 'v', DEEP_GREEN, '700 15px', [27, 31]);
  caption(pen, title, INK, '600 17px', [82, 30]);
  fillArea(pen, '#e4e0d8', [64, 44, 448, 1]);
}
