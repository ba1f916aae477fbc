import type { Page } from 'playwright';

const FRAMES = { warmUp: 600, perRun: 120, runs: 5 };

/** On the office's bench page. By the thread's own clock, which stands still while the machine does something else. */
export async function scriptPerFrameMs(page: Page): Promise<number> {
  const devtools = await page.context().newCDPSession(page);
  await devtools.send('Performance.enable', { timeDomain: 'threadTicks' });
  async function scriptMsAfter(frames: number): Promise<number> {
    await page.evaluate((count) => window.bench.frames(count), frames);
    const { metrics } = await devtools.send('Performance.getMetrics');
    return (metrics.find(({ name }) => name === 'ScriptDuration')?.value ?? Number.NaN) * 1000;
  }

  let before = await scriptMsAfter(FRAMES.warmUp);
  const runs: number[] = [];
  for (let run = 0; run < FRAMES.runs; run++) {
    const after = await scriptMsAfter(FRAMES.perRun);
    runs.push((after - before) / FRAMES.perRun);
    before = after;
  }
  return Math.min(...runs);
}
