/*
 * Checks where pools of lamplight land, how edges, doors and wall ends cut them, and which are
 * dropped when lamps stand close together.
 */
import { expect, test } from 'vitest';
import { standardDoor } from '#rules/office/space/room-layout.ts';
import type { WorldWall } from '#rules/office/world-document.ts';
import { floorPool, thinnedOut, wallPool } from './lamp-pools.ts';

const AREA = { x: 0, z: 0, width: 10, depth: 10 };
/** Runs north along x = 5, with a door from z 3.5 to 4.5. */
const WALL: WorldWall = {
  id: 'east',
  name: 'East',
  floorId: 'ground',
  start: { x: 5, y: 0, z: 0 },
  end: { x: 5, y: 0, z: 8 },
  height: 2.8,
  thickness: 0.14,
  material: 'plaster',
  color: '#dcd5c7',
  doors: [{ ...standardDoor('door', 4), width: 1 }],
};

// The radius is 1.1 + 0.75 * 1.2 = 2, so x would run from 2.5 to 6.5 and is cut at 5. From x 9 it
// starts at 7, wholly outside.
test('a pool on the floor ends at the edge', () => {
  const pool = floorPool({ x: 4.5, y: 1.2, z: 0 }, AREA, 0);
  expect(pool).toMatchObject({ centre: { x: 3.75, z: 0 }, width: 2.5, length: 4 });
  expect(floorPool({ x: 9, y: 1.2, z: 0 }, AREA, 0)).toBeUndefined();
});

// The face is 0.07 + 0.026 = 0.096 from the wall's middle. Along it, 1.65 to 4.35 is cut at the
// door's 3.5; upwards, 0.65 to 3.35 is cut at 2.8.
test.each([
  { x: 4.6, face: 4.904 },
  { x: 5.4, face: 5.096 },
])('a lamp at x $x lights its own side of a wall, up to the door and the top', ({ x, face }) => {
  expect(wallPool({ x, y: 2, z: 3 }, WALL)).toMatchObject({
    centre: { x: expect.closeTo(face), z: expect.closeTo(2.575) },
    width: expect.closeTo(1.85),
    length: expect.closeTo(2.15),
  });
});

test.each([
  ['far from it', { x: 3, y: 2, z: 2 }],
  ['before its door', { x: 4.6, y: 2, z: 4 }],
  ['past its end', { x: 4.6, y: 2, z: 9 }],
])('a lamp %s leaves a wall unlit', (_, bulb) => {
  expect(wallPool(bulb, WALL)).toBeUndefined();
});

// The lamp at 0.5 is within 1.25 of the first; the one at 2 is not.
test('lamps that stand together share a pool', () => {
  const pools = [0, 0.5, 2].flatMap((x) => floorPool({ x, y: 1.2, z: 0 }, AREA, 0) ?? []);
  expect(thinnedOut(pools).map(({ centre }) => centre.x)).toEqual([0, 2]);
});
