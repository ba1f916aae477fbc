/*
 * Measures each input by the growth of `TaskDuration` across `act`, and gives the median.
 */
import type { Page } from 'playwright';

/** Scripts, layout and painting on the page's thread, without the waiting in between. */
export async function medianMs(
  page: Page,
  inputs: string[],
  act: (input: string) => Promise<void>,
) {
  const session = await page.context().newCDPSession(page);
  await session.send('Performance.enable', { timeDomain: 'threadTicks' });
  async function spentMs(): Promise<number> {
    // Lets the frame finish first, so that layout and painting owed to the input are counted.
    await page.evaluate('new Promise((done) => requestAnimationFrame(() => setTimeout(done)))');
    const { metrics } = await session.send('Performance.getMetrics');
    return 1000 * (metrics.find(({ name }) => name === 'TaskDuration')?.value ?? Number.NaN);
  }
  const times: number[] = [];
  for (const input of inputs) {
    const before = await spentMs();
    await act(input);
    times.push((await spentMs()) - before);
  }
  await session.detach();
  // Of four times it takes the third, the upper middle; without inputs the result is NaN.
  return times.sort((one, other) => one - other)[times.length >> 1] ?? Number.NaN;
}
