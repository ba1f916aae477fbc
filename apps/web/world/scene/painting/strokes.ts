/*
 * Wraps the canvas calls that the painters share, with colour, width and font passed in each time.
 * The settings stay on the pen afterwards, so a painter should not count on earlier ones.
 */
import type { Pen } from './canvas-texture.ts';

export type Point = readonly [x: number, y: number];
export type Area = readonly [x: number, y: number, width: number, height: number];

export function fillAll(pen: Pen, colour: string | CanvasGradient): void {
  fillArea(pen, colour, [0, 0, pen.canvas.width, pen.canvas.height]);
}

export function fillArea(pen: Pen, colour: string | CanvasGradient, area: Area): void {
  pen.fillStyle = colour;
  pen.fillRect(...area);
}

export function fillRoundRect(pen: Pen, colour: string, area: Area, radius: number): void {
  pen.fillStyle = colour;
  pen.beginPath();
  pen.roundRect(...area, radius);
  pen.fill();
}

/**
 * The line is centred on the area's edge, so half of its width falls outside.
 */
export function strokeArea(pen: Pen, colour: string, width: number, area: Area): void {
  pen.strokeStyle = colour;
  pen.lineWidth = width;
  pen.strokeRect(...area);
}

export function strokeLine(
  pen: Pen,
  colour: string,
  width: number,
  points: readonly Point[],
): void {
  pen.strokeStyle = colour;
  pen.lineWidth = width;
  pen.beginPath();
  // After `beginPath` the first `lineTo` only sets the starting point. The path is not closed: an
  // outline must repeat its first point at the end.
  for (const point of points) pen.lineTo(...point);
  pen.stroke();
}

/** Text wider than `maxWidth` is squeezed, not cut. */
export function write(
  pen: Pen,
  text: string,
  style: { colour: string; font: string; at: Point; maxWidth?: number },
): void {
  pen.fillStyle = style.colour;
  pen.font = style.font;
  // An undefined `maxWidth` counts as left out, and the text keeps its natural width.
  pen.fillText(text, ...style.at, style.maxWidth);
}
