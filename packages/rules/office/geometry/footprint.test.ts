/*
 * Pins the turn direction, tolerance and tie-breaking of the plan geometry to numbers worked by
 * hand. Frames come first, then walls, which are laid out as frames, then the overlap check that
 * measures along turned axes, and last the snapping of points and angles.
 */
import { expect, test } from 'vitest';
import { at, aWall } from '#rules/office/testing/fixtures.ts';
import { near } from '#rules/office/testing/near.ts';
import {
  footprintCorners,
  footprintOverlap,
  projectOntoWall,
  toLocal,
  toWorld,
  wallFootprint,
  wallFrame,
} from './footprint.ts';
import { lockToAxis, snapRightAngle, snapToGrid } from './plane.ts';

const square = (x: number, z = 0, rotation = 0) => ({ x, z, width: 1, depth: 1, rotation });

test('a quarter turn takes the front from +z to +x, and back', () => {
  const frame = { x: 10, z: 20, rotation: 90 };
  expect(toWorld(frame, { x: 1, z: 2 })).toEqual(near({ x: 12, z: 19 }));
  expect(toLocal(frame, { x: 12, z: 19 })).toEqual(near({ x: 1, z: 2 }));
  expect(footprintCorners({ ...frame, width: 2, depth: 4 })).toEqual(
    [
      [8, 21],
      [12, 21],
      [8, 19],
      [12, 19],
    ].map(([x, z]) => near({ x, z })),
  );
});

test('a wall along z is turned so that its frame reaches its end', () => {
  const wall = aWall({ start: at(1, 1, 3), end: at(1, 5, 3) });
  // The turn is atan2(1 - 5, 0), so -90. With +90 the frame's x axis would run towards smaller z,
  // away from the wall's end.
  expect(wallFootprint(wall)).toEqual({ x: 1, z: 3, width: 4, depth: 0.14, rotation: -90 });
  expect(toWorld(wallFrame(wall), { x: 4, z: 0 })).toEqual(near({ x: 1, z: 5 }));
  // The offset is not clamped to the wall, and the height comes from the wall's start.
  expect(projectOntoWall(at(3, 0), wall)).toEqual({
    offset: -1,
    length: 4,
    position: at(1, 0, 3),
    distance: 2,
  });
});

// The tolerance is 0.015: at 0.99 the overlap is 0.01 and does not count, at 0.98 it is 0.02 and
// does. The turned square at 0.9, 0.9 is parted by one of its own axes alone, where the reaches
// 0.5 + 0.707 fall short of 1.273.
test.each([
  { other: square(0.99), overlaps: false },
  { other: square(0.98), overlaps: true },
  { other: square(1.15, 0, 45), overlaps: true },
  { other: square(0.9, 0.9, 45), overlaps: false },
  { other: { x: 1, z: 1, width: 4, depth: 0.1, rotation: -45 }, overlaps: true },
  { other: { x: 1, z: 1, width: 4, depth: 0.1, rotation: 45 }, overlaps: false },
])('a square and $other overlap: $overlaps', ({ other, overlaps }) => {
  expect([footprintOverlap(square(0), other), footprintOverlap(other, square(0))]).toEqual([
    overlaps,
    overlaps,
  ]);
});

test('snapping takes halves upward, and a tied drag runs along x', () => {
  // -135 is -1.5 quarter turns; the half goes up to -1, which wraps to 270.
  expect([-90, 44, 45, 135, -135, -1, 719].map(snapRightAngle)).toEqual([
    270, 0, 90, 180, 270, 0, 0,
  ]);
  // -0.25 / 0.5 rounds to -0, which `toEqual` would tell from 0.
  expect(snapToGrid(at(0.25, -0.25, 0.3), 0.5)).toEqual(at(0.5, 0, 0.3));
  expect(lockToAxis(at(0, 0, 1), at(2, 2))).toEqual(at(2, 0, 1));
  expect(lockToAxis(at(0, 0, 1), at(5, 2), 'z')).toEqual(at(0, 2, 1));
});
