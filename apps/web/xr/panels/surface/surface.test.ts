/*
 * Checks the geometry under the panels without a scene: where canvas points land on a flat or bent
 * surface, and how far the vertices of light and ring reach. Lengths come out in metres, with y
 * pointing up from the panel's middle.
 */
import { expect, test } from 'vitest';
import { FILL_VERTICES, grown, RING_VERTICES, writeFill, writeRing } from './hover-outline.ts';
import { surfacePoint } from './panel-curve.ts';

const flat = { width: 1000, height: 800, curveRadius: 0 };
const curved = { ...flat, curveRadius: 1.45 };

test('every column of a curved panel is equally far from the viewer', () => {
  for (const px of [0, 300, 500, 1000]) {
    const { x, z } = surfacePoint(curved, px, 0);
    // The viewer stands at z = -1.45, and height is left out, as the surface bends sideways only.
    expect(Math.hypot(x, z + 1.45)).toBeCloseTo(1.45);
  }
  expect(surfacePoint(curved, 500, 0)).toEqual({ x: 0, y: 0.4, z: 0 });
  expect(surfacePoint(flat, 1000, 800)).toEqual({ x: 0.5, y: -0.4, z: 0 });
});

test('the light covers its region to the pixel, and its ring runs around it', () => {
  const region = { x: 100, y: 200, w: 60, h: 100, radius: 50 };
  const capsule = grown(region, 0);
  // The radius of 50 is held to half the width, 60 / 2.
  expect(capsule.radius).toBe(30);
  const fill = new Float32Array(3 * FILL_VERTICES);
  const ring = new Float32Array(3 * RING_VERTICES);
  writeFill(fill, flat, capsule);
  writeRing(ring, flat, capsule, 3);
  const extent = (positions: Float32Array, axis: number) => {
    const values = [...positions].filter((_, at) => at % 3 === axis);
    // Back to whole pixels: x 100 lies 400 left of the middle at 500.
    return [Math.min(...values), Math.max(...values)].map((metres) => Math.round(metres * 1000));
  };
  expect([extent(fill, 0), extent(fill, 1)]).toEqual([
    [-400, -340],
    [100, 200],
  ]);
  // Three pixels further out on each side than the fill.
  expect([extent(ring, 0), extent(ring, 1)]).toEqual([
    [-403, -337],
    [97, 203],
  ]);
});
