/*
 * Checks the bar heights for short, empty and uneven input.
 */
import { expect, test } from 'vitest';
import { barsOfLevels, barsOfSound, flatBars } from './waveform.ts';

test('a clip shorter than its bars ends flat, and channels are averaged', () => {
  // The frame means are 1, 0.5 and 0, giving 100, 50 and the lowest bar; the other 45 bars have no
  // frames.
  const channels = [Float32Array.of(1, 1, -1), Float32Array.of(1, 0, 1)];
  expect(barsOfSound(channels)).toEqual([100, 50, ...flatBars(46)]);
});

test.each([
  [[], [4, 4]],
  [[0.2], [100, 100]],
  [
    [0.1, 0.4, 0.2, 0],
    [100, 50],
  ],
])('the levels %j give the bars %j', (levels, bars) => {
  expect(barsOfLevels(levels, 2)).toEqual(bars);
});
