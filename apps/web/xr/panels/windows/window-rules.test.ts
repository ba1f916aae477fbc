/*
 * Checks the window rules as plain functions, with no scene or headset. One group covers where
 * windows go: which of three slots an opening window takes, at what angle the slots stand, how a
 * scaled window is placed and when the anchor counts as moved. The other covers size: the list of
 * scales that fit and the stepping through it. The cases share only the map of last uses.
 */
import { expect, test } from 'vitest';
import { toDegrees, toRadians } from '#rules/office/geometry/plane.ts';
import { anchorMoved, windowSlotAngles, windowSlotPosition } from './where-windows-stand.ts';
import { stepWindowScale, windowScaleSteps } from './window-scale.ts';
import { chooseWindowSlot } from './window-slots.ts';

/**
 * Higher means used later. With all three slots taken the times read [3, 1, 2], so 'sign' replaces
 * 'work' in slot 1.
 */
const used = new Map([
  ['mail', 3],
  ['work', 1],
  ['people', 2],
]);

test.each([
  { slots: ['mail', 'work', null], opens: 'work', slot: 1 },
  { slots: ['mail', null, null], opens: 'work', slot: 1 },
  { slots: ['mail', 'work', 'people'], opens: 'sign', slot: 1 },
] as const)('beside $slots, $opens takes slot $slot', ({ slots, opens, slot }) => {
  expect(chooseWindowSlot({ slots: [...slots], used }, opens)).toBe(slot);
});

test('windows stand side by side without touching, the second where reading goes on', () => {
  const degrees = (isRtl: boolean) =>
    windowSlotAngles([1.1, 1.1, null], isRtl).map(
      (angle) => Math.round(10 * toDegrees(angle)) / 10,
    );
  // Reading direction only flips the sign: the second window stands at 44.3 degrees, or at -44.3
  // for right to left.
  expect(degrees(false)).toEqual([0, 44.3, -42.6]);
  expect(degrees(true)).toEqual([0, -44.3, 42.6]);
});

test('a larger window keeps its lower edge', () => {
  const anchor = { x: 2, y: 1.6, z: 0, yaw: Math.PI / 2 };
  const place = (scale: number) => windowSlotPosition(anchor, 0, 0.78, scale);
  expect(place(1).x).toBeCloseTo(3.45);
  // Growing 0.78 m by 1.2 adds 0.156 m. The centre has to rise by half of that, 0.078 m, for the
  // lower edge to stay.
  expect(place(1.2).y - place(1).y).toBeCloseTo(0.078);
});

test.each([
  { what: 'a step aside', x: 0.9, degrees: 0, moved: false },
  { what: 'a walk', x: 1.1, degrees: 0, moved: true },
  { what: 'a glance over the back', x: 0, degrees: -10, moved: false },
  { what: 'a turn', x: 0, degrees: 51, moved: true },
])('after $what the windows come along: $moved', ({ x, degrees, moved }) => {
  // The anchor's yaw is a full turn ahead of the head's, so a plain subtraction would be about 360
  // degrees off. The comparison has to wrap: 190 against -180 degrees is a glance of 10.
  const anchor = { x: 0, y: 0, z: 0, yaw: toRadians(-170) + 2 * Math.PI };
  // The head is 1 m above the anchor in each row, also where nothing moved, so height must not
  // count.
  const head = { x, y: 1, z: 0, yaw: toRadians(-170 + degrees) };
  expect(anchorMoved(anchor, head)).toBe(moved);
});

test('sizes go up to what the view holds', () => {
  const steps = windowScaleSteps(1.1, 0.78);
  // Height is the tighter limit here: 0.85 / 0.78 = 1.0897, below 1.2 / 1.1 = 1.0909 and the
  // general 1.2.
  expect(steps.map((step) => Math.round(step * 1e4) / 1e4)).toEqual([0.8, 0.9, 1, 1.0897]);
  // The largest is exactly 1 here. The usual steps are kept only below the largest, so 1 is not
  // listed twice.
  expect(windowScaleSteps(1.2, 0.5)).toEqual([0.8, 0.9, 1]);
  const [smallest, largest] = [0.8, steps[3] ?? 0];
  expect(stepWindowScale(1, steps, 1)).toBe(largest);
  expect(stepWindowScale(largest, steps, 1)).toBe(largest);
  expect(stepWindowScale(smallest, steps, -1)).toBe(smallest);
  // 1.05 is none of the steps, so stepping starts from 1 and one step down gives 0.9.
  expect(stepWindowScale(1.05, steps, -1)).toBe(0.9);
});
