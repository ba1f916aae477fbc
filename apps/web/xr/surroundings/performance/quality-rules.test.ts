/*
 * Checks how quality reacts to windows of frame times, and which refresh rate is chosen. At 72 Hz
 * a frame has a budget of about 13.9 ms, and the frame times used here lie just on either side of
 * the limits. The helper feeds equal windows one after another, each starting from the state the
 * last one left.
 */
import { expect, test } from 'vitest';
import {
  adaptQuality,
  chooseRefreshRate,
  initialQualityState,
  qualityProfile,
} from './quality-rules.ts';

/** The state after so many windows of frames that all took this long, at 72 Hz. */
function after(windows: number, interval: number, state = initialQualityState(BALANCED)) {
  // 144 frames are two seconds at 72 Hz.
  const intervals = Array.from({ length: 144 }, () => interval);
  for (let at = 0; at < windows; at++)
    state = adaptQuality(state, BALANCED, { intervals, rate: 72 });
  return state;
}

const BALANCED = qualityProfile('auto');

test('slow frames cost resolution, then the edge of the view, then detail', () => {
  // 17.5 ms is 1.26 budgets, just over the limit of 1.25. Two slow windows make one step, so the
  // first alone changes nothing.
  const steps = [1, 2, 4, 6, 8, 10].map((windows) => {
    const { viewportScale, foveation, tier } = after(windows, 17.5);
    return [viewportScale, foveation, tier];
  });
  expect(steps).toEqual([
    [1, 0.5, 'medium'],
    [0.9, 0.5, 'medium'],
    [0.8, 0.5, 'medium'],
    [0.7, 0.5, 'medium'],
    [0.7, 1, 'medium'],
    [0.7, 1, 'low'],
  ]);
});

test('ten good seconds bring a little resolution back, and nothing else', () => {
  const worst = after(10, 17.5);
  // 14.9 ms is 1.07 budgets and counts as fast. Four windows are one too few; the fifth adds 0.05.
  expect(after(4, 14.9, worst).viewportScale).toBe(0.7);
  expect(after(5, 14.9, worst)).toMatchObject({ viewportScale: 0.75, foveation: 1, tier: 'low' });
  expect(after(100, 14.9, worst).viewportScale).toBe(1);
  // Neither slow nor fast: both counts begin anew.
  expect(after(1, 16, after(4, 14.9, worst))).toMatchObject({ slow: 0, fast: 0 });
});

test('a few late frames are as bad as many slow ones, and a short window says nothing', () => {
  // Six late frames in 100 are over the 5 percent allowed. Nineteen frames are too few to judge,
  // and without the first two, four late ones in 98 stay below the limit.
  const intervals = Array.from({ length: 100 }, (_, at) => (at < 6 ? 30 : 13));
  const judged = (frames: number[]) =>
    adaptQuality(initialQualityState(BALANCED), BALANCED, { intervals: frames, rate: 72 }).slow;
  expect([judged(intervals), judged(intervals.slice(0, 19)), judged(intervals.slice(2))]).toEqual([
    1, 0, 0,
  ]);
});

test.each([
  { offered: [60, 72, 90], preferred: 90, rate: 90 },
  { offered: [60, 72, 90], preferred: null, rate: 72 },
  { offered: [60, 120], preferred: 90, rate: 60 },
  { offered: [], preferred: 90, rate: undefined },
])('of $offered with the wish $preferred it asks for $rate', ({ offered, preferred, rate }) => {
  // Without a wish that is on offer, the rate nearest to 72 wins: 60 is 12 away, 120 is 48.
  expect(chooseRefreshRate(offered, preferred)).toBe(rate);
});
