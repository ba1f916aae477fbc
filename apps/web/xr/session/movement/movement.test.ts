/*
 * Checks the movement rules with plain numbers and no headset: turning, walking, vignette and eye
 * height. The turners and the walking velocity keep state from call to call, so those tests feed a
 * series of frames in order, and a frame's expected value depends on the ones before it. The
 * remaining rules are pure and checked as tables of input and result.
 */
import { expect, test } from 'vitest';
import { near } from '#rules/office/testing/near.ts';
import { eyeHeightOffset, thirdPersonEye } from './eye-height-rules.ts';
import { SmoothTurner, SnapTurner } from './turning-rules.ts';
import { vignetteStrength } from './vignette-strength.ts';
import { accelerateToward, stickMoveVelocity } from './walking-rules.ts';

test('a snap turn fires once until the stick has come back', () => {
  const turner = new SnapTurner();
  // 0.7 is just short of firing, and 0.5 is not far enough back to rearm, so the third 0.9 gives
  // nothing. 0.3 rearms without turning, and -0.72 fires exactly on the threshold.
  const turns = [0.7, 0.9, 0.9, 0.5, 0.9, 0.3, -0.72].map((stick) => turner.update(stick, 45));
  expect(turns).toEqual([0, Math.PI / 4, 0, 0, 0, 0, -Math.PI / 4]);
});

test('a smooth turn eases in, ignores a stalled frame and comes to rest', () => {
  const turner = new SmoothTurner();
  const hold = (stick: number) =>
    Array.from({ length: 200 }, () => turner.update(stick, 60, 1 / 72));
  // The 3 s frame counts as 0.05 s. Half a push squared gives a quarter of 60 degrees, 0.2618
  // rad/s, of which 1 - exp(-0.05 / 0.12) = 0.3408 is reached.
  expect(turner.update(-0.5, 60, 3)).toBeCloseTo(-0.2618 * 0.3408 * 0.05, 5);
  hold(-0.5);
  expect(turner.rate).toBeCloseTo(-0.2618, 4);
  expect(hold(0.17).at(-1)).toBe(0);
});

test.each([
  { stick: [0, -1], yaw: 0, speed: 1.8, x: 0, z: 1.8 },
  { stick: [0, -1], yaw: Math.PI / 2, speed: 1.8, x: 1.8, z: 0 },
  { stick: [0.59, 0], yaw: Math.PI / 2, speed: 9, x: 0, z: -1.5 },
  { stick: [0.1, 0.1], yaw: 0, speed: 1.8, x: 0, z: 0 },
] as const)('the stick at $stick walks to $x, $z', ({ stick, yaw, speed, x, z }) => {
  expect(stickMoveVelocity(stick[0], stick[1], yaw, speed, 1)).toEqual(near({ x, y: 0, z }));
});

test('walking starts gently and stops twice as fast', () => {
  const velocity = { x: 0, z: 0 };
  const speeds = [1.8, 1.8, 1.8, 1.8, 1.8, 0, 0, 0, 0].map(
    (z) => accelerateToward(velocity, { x: 0, z }, 0.1).z,
  );
  // At 0.1 s a frame, speeding up adds at most 0.4 and braking takes off 0.8. The last step of
  // each lands on the target instead of overshooting.
  expect(speeds).toEqual(
    [0.4, 0.8, 1.2, 1.6, 1.8, 1, 0.2, 0, 0].map((speed) => expect.closeTo(speed)),
  );
});

test('the vignette follows the stronger motion, and the outside eye stays behind', () => {
  expect([vignetteStrength(0.9, 0), vignetteStrength(5, 0), vignetteStrength(0.1, 0.8)]).toEqual([
    0.375, 0.75, 0.375,
  ]);
  expect(thirdPersonEye({ x: 0, y: 3, z: 0 }, Math.PI / 2, 1.6)).toEqual(
    near({ x: -2.4, y: 5.35, z: 0 }),
  );
});

test.each([
  ['standing', true, null, 0],
  ['seated', true, null, -0.1],
  ['standing', false, null, 1.6],
  ['standing', true, 0.46, -0.46],
  ['seated', false, 0.46, 1.24],
] as const)(
  '%s, floor level %s, on a seat of %s: eyes move by %s',
  (stance, hasFloor, seat, offset) => {
    expect(eyeHeightOffset(stance, hasFloor, 1.7, seat)).toBeCloseTo(offset);
  },
);
