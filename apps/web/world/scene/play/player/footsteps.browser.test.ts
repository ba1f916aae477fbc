/*
 * Checks when `WorldTones` makes a sound by counting oscillator starts on a real `AudioContext`,
 * with `performance.now` replaced by a clock that the test moves on itself.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { WorldTones } from './footsteps.ts';

test('steps are silent until there is volume and a press, then keep their rhythm', async () => {
  const resumed = vi.spyOn(AudioContext.prototype, 'resume');
  const started = vi.spyOn(OscillatorNode.prototype, 'start');
  const tones = new WorldTones();
  onTestFinished(() => {
    tones.dispose();
    vi.restoreAllMocks();
  });
  tones.unlock();
  tones.setVolume(0.5);
  tones.step(false);
  expect(resumed).not.toHaveBeenCalled();

  tones.unlock();
  // `step` stays silent until the context's state is `running`, so the resume must settle first.
  await resumed.mock.results[0]?.value;
  const clock = vi.spyOn(performance, 'now');
  const stepsIn = (fromMs: number, running: boolean) => {
    started.mockClear();
    for (let now = fromMs; now < fromMs + 2000; now += 10) {
      clock.mockReturnValue(now);
      tones.step(running);
    }
    return started.mock.calls.length;
  };
  // Walking sounds at 0, 430, 860, 1290 and 1720 ms; running at 0, 280 and so on up to 1960 ms
  // after 5000.
  expect([stepsIn(0, false), stepsIn(5000, true)]).toEqual([5, 8]);
});
