/*
 * Checks the automatic quality without a browser: the tier guessed from graphics text, cores and
 * memory, and then how a governor moves tier and scale as frames go by. `machine` pairs one
 * governor with a simulated clock that every `run` carries forward, so the runs within a test
 * continue each other and their order matters.
 */
import { expect, test } from 'vitest';
import type { QualityTier } from '#world/state/quality-tiers.ts';
import { AdaptiveQuality } from './adaptive-quality.ts';
import { guessQualityTier } from './quality-guess.ts';

const SLOW_MS = 50;
const FAST_MS = 10;

test.each([
  ['Google ANGLE (SwiftShader Device)', 32, 64, 'low'],
  ['NVIDIA GeForce RTX 4090', 16, 2, 'low'],
  ['NVIDIA GeForce RTX 3060', 4, null, 'medium'],
  ['NVIDIA GeForce RTX 3060', 6, null, 'high'],
  ['Intel Arc A770', 6, 8, 'high'],
  ['AMD Radeon(TM) RX 6600', 6, 8, 'high'],
  ['Apple M2', 8, null, 'high'],
  ['AMD Radeon(TM) Graphics', 16, 8, 'medium'],
  ['Intel Iris Xe', 4, 8, 'low'],
  ['Intel Iris Xe', 8, 8, 'medium'],
  [' ', 4, null, 'low'],
  [' ', 8, null, 'medium'],
  [' ', 12, null, 'high'],
])('"%s" with %i cores and %s GB may use %s', (gpu, cores, memoryGB, tier) => {
  expect(guessQualityTier(gpu, cores, memoryGB)).toBe(tier);
});

function machine(ceiling: QualityTier) {
  const governor = new AdaptiveQuality(ceiling);
  let now = 0;
  /** Answers with the changes that these seconds brought. */
  function run(seconds: number, frameMs: number, visible = true): string[] {
    const changes = [];
    // The clock moves on before the frame is handed over. At 50 ms a frame the first window
    // therefore opens at 50 and closes at 4050.
    for (const end = now + seconds * 1000; now < end; ) {
      now += frameMs;
      if (!governor.frame(frameMs, now, visible)) continue;
      changes.push(`${governor.state.tier} ${governor.state.scale}`);
    }
    return changes;
  }
  return { governor, run };
}

test('resolution gives way before the tier, and comes back first, never above the ceiling', () => {
  const { run } = machine('medium');
  // The last step at each tier is cut short: 1.45 + 0.15 would be 1.6, but the scale stops at 1.5.
  // A lower tier starts at 1.15, not at 1.
  expect(run(600, SLOW_MS).join(', ')).toBe(
    'medium 1.15, medium 1.3, medium 1.45, medium 1.5, low 1.15, low 1.3, low 1.45, low 1.5',
  );
  expect(run(600, FAST_MS).join(', ')).toBe('low 1.35, low 1.2, low 1.05, low 1, medium 1');
});

test('it takes three slow windows in a row, and after a change the cool-down besides', () => {
  const { run } = machine('high');
  // Slow windows close at 4050 and 8050, then one of 20 ms frames, neither slow nor fast, sets the
  // count back to 0. The next three close at 16050, 20050 and 24050, just after this run.
  expect([...run(8.05, SLOW_MS), ...run(4, 20), ...run(11.9, SLOW_MS)]).toEqual([]);
  expect(run(0.1, SLOW_MS)).toEqual(['high 1.15']);
  // The window closing at 28050 falls into the cool-down, which lasts until 32050. Those closing
  // at 32050, 36050 and 40050 count.
  expect(run(15.9, SLOW_MS)).toEqual([]);
  expect(run(0.1, SLOW_MS)).toEqual(['high 1.3']);
});

test('hitches, stalls and a hidden page change nothing', () => {
  const { run } = machine('high');
  const changes = [...run(60, 1200), ...run(60, SLOW_MS, false)];
  // One frame of 200 ms among 50 of 16 ms is about 2 %, too few to move the 95th percentile.
  for (let second = 0; second < 60; second++) changes.push(...run(0.8, 16), ...run(0.2, 200));
  expect(changes).toEqual([]);
});

test('the battery caps the tier and keeps the scale; the charger raises nothing', () => {
  const { governor, run } = machine('high');
  run(13, SLOW_MS);
  expect([true, true, false].map((on) => governor.setOnBattery(on))).toEqual([true, false, false]);
  expect(governor.state).toEqual({ tier: 'medium', scale: 1.15 });
});
