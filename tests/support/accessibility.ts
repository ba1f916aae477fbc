import axe from 'axe-core';
import type { Page } from 'playwright';

/**
 * Describing every element that passed would take longer than checking it. The tooltip floats
 * outside all landmarks, and shows or not by how long the pointer has rested.
 */
const RUN = `axe
  .run({ exclude: '#vk-tooltip' }, { resultTypes: ['violations'] })
  .then((results) => results.violations)`;

/** What axe-core finds on the page as it stands, one line for each fault. */
export async function accessibilityFaults(page: Page): Promise<string[]> {
  if (!(await page.evaluate(() => 'axe' in window))) await page.evaluate(axe.source);
  const violations = await page.evaluate<axe.Result[]>(RUN);
  return violations.flatMap(({ id, nodes }) => nodes.map(({ html }) => `${id}: ${html}`));
}
