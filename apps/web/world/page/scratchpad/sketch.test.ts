/*
 * Checks the pure functions behind the sketch board: scaling a pointer to canvas units, and the
 * limits on strokes and points.
 */
import { expect, test } from 'vitest';
import { type Stroke, toCanvasPoint, withPoint, withStroke } from './sketch.ts';

const strokeOf = (id: number, points: number): Stroke => ({
  id: String(id),
  color: '#176a5a',
  points: Array.from({ length: points }, () => [0, 0]),
});

test('the pointer is scaled to the canvas and kept on its edge', () => {
  // The canvas is 900 by 460, so x doubles and y grows fourfold: 0.25 becomes 0.5 and 10 becomes
  // 40.
  const drawn = { left: 100, top: 50, width: 450, height: 115 };
  expect(toCanvasPoint({ clientX: 100.25, clientY: 60 }, drawn)).toEqual([0.5, 40]);
  expect(toCanvasPoint({ clientX: 2000, clientY: -5 }, drawn)).toEqual([900, 0]);
});

test('a sketch keeps its newest 200 strokes of at most 2500 points, and no mere click', () => {
  const full = Array.from({ length: 200 }, (_, id) => strokeOf(id, 2));
  const ids = withStroke(full, strokeOf(200, 2)).map(({ id }) => id);
  expect([ids.length, ids[0], ids.at(-1)]).toEqual([200, '1', '200']);
  expect(withStroke([], strokeOf(0, 1))).toEqual([]);
  // The first point is number 2500 and fits; the second is refused.
  expect(withPoint(withPoint(strokeOf(0, 2499), [1, 1]), [2, 2]).points.at(-1)).toEqual([1, 1]);
});
