/*
 * Checks the life of an early answer on fake timers: one request for repeated asks, one taking,
 * and removal after ten seconds.
 */
import { expect, test, vi } from 'vitest';
import { askEarly, takeEarly } from './early-answers.ts';

test('an early answer is asked for once and serves once, good or bad, unless it grew old', async () => {
  vi.useFakeTimers();
  const ask = vi.fn(async (path: string) => new Response(path));
  for (const path of ['office', 'office', 'old']) askEarly(path, ask);
  askEarly('failed', () => Promise.reject(new Error('No network')));
  expect(await (await takeEarly('office'))?.text()).toBe('office');
  await expect(takeEarly('failed')).rejects.toThrow('No network');
  expect([takeEarly('office'), takeEarly('failed')]).toEqual([undefined, undefined]);
  vi.advanceTimersByTime(10_000);
  // The second "office" found the first still waiting, so `ask` ran for "office" and "old" only.
  expect([takeEarly('old'), ask.mock.calls.length]).toEqual([undefined, 2]);
});
