/*
 * Measures reading a workbook of 50,000 rows, with the time taken from the test page's output.
 */
import { startApp } from '#tests/support/app.ts';
import { launchBrowser, openPage } from '#tests/support/browser.ts';
import type { Figure } from '#tests/support/figures/figure.ts';

const ROWS = 50_000;
const PART = 10;

/** Reading a long workbook, beside the time that so many short ones would take. */
export async function measure(): Promise<Figure[]> {
  await using app = await startApp({ page: 'tests/pages/workbook.ts' });
  await using browser = await launchBrowser();
  const page = await openPage(browser);
  const timeReading = async (rows: number) => {
    await page.goto(`${app.origin}/?rows=${rows}`);
    return Number(await page.locator('output').textContent());
  };
  // Ten times the reading of 5,000 rows: if time grows in step with the rows, the value comes out
  // near this baseline.
  const baseline = PART * (await timeReading(ROWS / PART));
  return [{ name: 'mail.workbook', value: await timeReading(ROWS), unit: 'ms', baseline }];
}
