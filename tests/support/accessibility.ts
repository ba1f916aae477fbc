import axe from 'axe-core';
import type { Page } from 'playwright';

/**
 * Describing every element that passed would take longer than checking it. The tooltip floats
 * outside all landmarks, and shows or not by how long the pointer has rested.
 */
const RUN = `axe
  .run({ exclude: '#vk-tooltip' }, { resultTypes: ['violations'] })
  .then((results) => results.violations)`;

/** Half-faded text would count as too pale. What turns for ever or counts down is not waited for. */
const FADED_IN = `Promise.race([
  Promise.allSettled(
    document
      .getAnimations()
      .filter((animation) => animation.effect?.getComputedTiming().endTime <= 1000)
      .map((animation) => animation.finished),
  ).then(() => undefined),
  new Promise((resolve) => setTimeout(resolve, 2000)),
])`;

/** What axe-core finds on the page as it stands, one line for each fault. */
export async function accessibilityFaults(page: Page): Promise<string[]> {
  if (!(await page.evaluate(() => 'axe' in window))) await page.evaluate(axe.source);
  await page.evaluate(FADED_IN);
  const violations = await page.evaluate<axe.Result[]>(RUN);
  return violations.flatMap(({ id, nodes }) => nodes.map(({ html }) => `${id}: ${html}`));
}
