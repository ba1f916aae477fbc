/*
 * Checks a path of 5 + 5 = 10 metres: in time, too fast, too slow and with no time.
 */
import { expect, test } from 'vitest';
import { aiWalkSpeed, pathLength } from './walking-pace.ts';

test('an agent arrives on time, unless it would have to run or creep', () => {
  const length = pathLength([
    { x: 1, z: 1 },
    { x: 4, z: 5 },
    { x: 4, z: 0 },
  ]);
  expect([10_000, 1000, 60_000, 0].map((walkMs) => aiWalkSpeed(length, walkMs))).toEqual([
    1, 1.9, 0.7, 1.9,
  ]);
});
