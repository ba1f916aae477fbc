/*
 * Pictures three screens of the work area on one page: the reports, the task rows and the form for
 * a new task. `drawScreens` gets the starting address and the walk.
 */
import type { Page } from 'playwright';
import { drawScreens, type Shoot } from '#tests/support/screens.ts';

export const draw = (folder: string) =>
  drawScreens(folder, '/app/sample/work/reports', walkThrough);

async function walkThrough(page: Page, shoot: Shoot): Promise<void> {
  const work = page.url().replace('/reports', '');
  await page.locator('.wk-report-row').first().waitFor();
  await shoot('reports');

  await page.goto(`${work}/tasks?scope=all`);
  await page.locator('.wk-row').first().waitFor();
  await page.locator('.wk-quick-add input').fill('Send the plans tomorrow @omar #saffron !high');
  // The quick-add text is filled in but not sent, so it shows in the same picture as the toast
  // from this click.
  await page.locator('.wk-complete:enabled').first().click();
  await page.locator('.wk-toast').waitFor();
  await shoot('rows');

  await page.goto(`${work}?new=task`);
  await page.locator('.wk-more-options').click();
  await shoot('new-task');
}
