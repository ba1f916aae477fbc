/*
 * Checks that dusk depends on the sun's height alone, whatever the vector's length, and stays
 * within 0 and 1.
 */
import { expect, test } from 'vitest';
import { duskOf } from './dusk.ts';
import { DEFAULT_SUN_DIRECTION } from './studio-lighting.ts';

// At 30° the share is (35 - 30) / 10 = 0.5; the long vector stands at about 18.5°, past full dusk.
test.each([
  ['the sun that nobody chose', DEFAULT_SUN_DIRECTION, 0],
  ['a sun straight above', { x: 0, y: -1, z: 0 }, 0],
  ['no direction at all', { x: 0, y: 0, z: 0 }, 0],
  ['a high sun given as a short vector', { x: 0.1, y: -0.1, z: 0 }, 0],
  ['a sun at 30°', { x: 0, y: -1, z: -Math.sqrt(3) }, 0.5],
  ['a low sun given as a long vector', { x: 8, y: -3, z: 4 }, 1],
  ['a sun below the horizon', { x: 1, y: 0.2, z: 0 }, 1],
])('the dusk of %s', (_, direction, dusk) => {
  expect(duskOf(direction)).toBeCloseTo(dusk);
});
