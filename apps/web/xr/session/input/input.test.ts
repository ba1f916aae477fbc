/*
 * Checks the pure parts of the input with plain values, without a headset or a scene: bindings,
 * long presses, pinches, palms and smoothing.
 */
import { expect, test } from 'vitest';
import { HoldTimer, pressCommands, resolveBindings } from './bindings.ts';
import { palmFacing, pinchState, smoothingFactor } from './gestures.ts';
import { noActions } from './hand-state.ts';

test('a controller serves the actions for which it has parts', () => {
  // Offers both a thumbstick and a touchpad to show that only the preferred one is bound. There is
  // no squeeze and no A button, so those actions are absent.
  const touch = [
    'xr-standard-trigger',
    'xr-standard-thumbstick',
    'xr-standard-touchpad',
    'b-button',
  ];
  expect(resolveBindings('right', touch).map(({ componentId }) => componentId)).toEqual([
    'xr-standard-trigger',
    'xr-standard-thumbstick',
    'b-button',
  ]);
  // Without a known side, the A button serves nothing.
  expect(resolveBindings('none', ['a-button', 'xr-standard-touchpad'])).toEqual([
    { action: 'stick', componentId: 'xr-standard-touchpad' },
  ]);
  const both = { ...noActions(), primary: true, secondary: true };
  expect(pressCommands('right', both)).toEqual(['interact', 'back']);
  expect(pressCommands('left', both)).toEqual(['microphone', 'dock']);
});

test('a long press counts once, and again only after it was let go', () => {
  const timer = new HoldTimer();
  const hold = (frames: number) =>
    Array.from({ length: frames }, () => timer.update(true, 0.1)).filter(Boolean).length;
  // Five frames make 0.5 s, the sixth reaches 0.6 s and fires, and twenty more stay silent.
  expect([hold(5), hold(1), hold(20)]).toEqual([0, 1, 0]);
  timer.update(false, 0.1);
  expect([hold(5), hold(1)]).toEqual([0, 1]);
});

test('a pinch starts closer than it ends, and a palm faces whoever looks into it', () => {
  // 2.5 cm lies between the two limits, so the answer depends on the state before. Exactly 3.5 cm
  // already ends a pinch.
  expect([pinchState(false, 0.025), pinchState(true, 0.025), pinchState(true, 0.035)]).toEqual([
    false,
    true,
    false,
  ]);
  const at = (x: number, y: number, z: number) => ({ x, y, z });
  // Fingers ahead, palm up: the left thumb and index finger are on the left.
  const left = { wrist: at(0, 1, 0), index: at(-0.03, 1, -0.1), pinky: at(0.03, 1, -0.1) };
  expect(palmFacing('left', left, at(0, 1.6, 0))).toBe(true);
  // The same joints read as a right hand turn the palm's normal downwards.
  expect(palmFacing('right', left, at(0, 1.6, 0))).toBe(false);
  // Two joints in one place span no surface. The normal has no length, and the answer is false
  // instead of a division by zero.
  expect(palmFacing('left', { ...left, pinky: left.index }, at(0, 1.6, 0))).toBe(false);
  // At rest the share is about 0.095, and at 20 radians per second about 0.91.
  expect(smoothingFactor(0, 1 / 72)).toBeLessThan(0.1);
  expect(smoothingFactor(20, 1 / 72)).toBeGreaterThan(0.9);
});
