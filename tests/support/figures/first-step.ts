/*
 * Marks the click and the first movement on the page's own timeline, then reads all marks at once
 * and turns them into durations. The document must stay the same throughout, since its marks go
 * with it.
 */
import type { Page } from 'playwright';

/** Each step ends at a mark on the page's timeline. */
const STEPS = {
  'code-and-data': 'velkari:world-load-start',
  furniture: 'velkari:world-placed',
  joining: 'velkari:world-warm-start',
  shaders: 'velkari:world-ready',
  reveal: 'velkari:world-revealed',
  'first-step': 'walking',
};

export interface EntryTimes {
  totalMs: number;
  steps: { step: string; ms: number }[];
}

/** From the click on the dashboard's `opener` until the own mark on the map has moved. */
export async function timeFirstStep(page: Page, opener: string): Promise<EntryTimes> {
  // Capturing on the window sets the mark before handlers on the clicked element run.
  await page.evaluate(() => addEventListener('click', () => performance.mark('clicked'), true));
  await page.locator(opener).click();
  await page.evaluate(async () => {
    const place = () => document.querySelector('.velkari-map .self')?.getAttribute('transform');
    while (!place()) await new Promise(requestAnimationFrame);
    const standing = place();
    // Pressed again in each frame, as a key sent before the page listens is lost.
    while (place() === standing) {
      dispatchEvent(new KeyboardEvent('keydown', { key: 's' }));
      await new Promise(requestAnimationFrame);
    }
    performance.mark('walking');
  });

  const [clicked = 0, ...ends] = await page.evaluate(
    (marks) => marks.map((mark) => performance.getEntriesByName(mark)[0]?.startTime ?? Number.NaN),
    ['clicked', ...Object.values(STEPS)],
  );
  // Each step runs from the previous mark: with a click at 100 and marks at 400 and 900, the first
  // two take 300 and 500. A missing mark makes its own step and the next NaN.
  const steps = Object.keys(STEPS).map((step, index) => ({
    step,
    ms: (ends[index] ?? Number.NaN) - (ends[index - 1] ?? clicked),
  }));
  return { totalMs: (ends.at(-1) ?? Number.NaN) - clicked, steps };
}
