/*
 * Measures a change of clothes in the character creator by calling the page's own `timeChange`. It
 * alternates between two tops, so that each call really changes something, and reports the median
 * and the fastest.
 */
import { startApp } from '#tests/support/app.ts';
import { launchBrowser, openPage } from '#tests/support/browser.ts';
import type { Figure } from '#tests/support/figures/figure.ts';

const CHANGES = 20;

/** From a press on a piece that is loaded to the frame that draws it. */
export async function measure(): Promise<Figure[]> {
  await using app = await startApp({ page: 'tests/pages/character-creator.tsx' });
  await using browser = await launchBrowser();
  const page = await openPage(browser);
  await page.goto(`${app.origin}/?blind`);
  await page.getByRole('button', { name: 'Clothes' }).click();
  await page.getByRole('tab', { name: 'Tops' }).click();
  // These two results are dropped: the first wearing of each top may include its loading.
  await page.evaluate(() => timeChange('Hoodie', 'top-hoodie'));
  await page.evaluate(() => timeChange('T-shirt', 'top-tee'));
  const times: number[] = [];
  while (times.length < CHANGES) {
    times.push(await page.evaluate(() => timeChange('Hoodie', 'top-hoodie')));
    times.push(await page.evaluate(() => timeChange('T-shirt', 'top-tee')));
  }
  // Twenty sorted times are read at index 10. `CHANGES` must be even, since each round adds two.
  const median = times.sort((a, b) => a - b)[CHANGES / 2] ?? Number.NaN;
  return [
    { name: 'creator.change', value: median, unit: 'ms' },
    { name: 'creator.change.fastest', value: Math.min(...times), unit: 'ms' },
  ];
}
