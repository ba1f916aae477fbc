/*
 * Shoots the visitor administration, from its chart and four lists to its settings, then moves to
 * the personal settings to show a guest's details and the step that promotes the guest. List names
 * double as address and picture name.
 */
import type { Page } from 'playwright';
import { drawScreens, type Shoot } from '#tests/support/screens.ts';

const VISITORS = '/app/sample/admin/visitors';

export const draw = (folder: string) => drawScreens(folder, VISITORS, walkThrough);

async function walkThrough(page: Page, shoot: Shoot): Promise<void> {
  const open = (path: string) => page.goto(new URL(path, page.url()).href);
  await page.locator('.app-chart').waitFor();
  await shoot('overview');

  for (const list of ['active', 'waiting', 'links', 'history']) {
    await open(`${VISITORS}/${list}`);
    await page.locator('.app-table').waitFor();
    await shoot(list);
  }

  await open(`${VISITORS}/settings`);
  await page.locator('.vs-alert').waitFor();
  await shoot('settings');

  await open('/app/sample/settings?section=workspace');
  // Centring the row keeps it clear of the edges of the screen, where only part of it might show.
  await page
    .locator('.ga-open')
    .first()
    .evaluate((row) => row.scrollIntoView({ block: 'center' }));
  await shoot('guests');
  // Opens the second guest, so two must be listed.
  await page.locator('.ga-open').nth(1).click();
  await page.locator('.ga-details').scrollIntoViewIfNeeded();
  await shoot('guest');
  await page.locator('.ga-details > .vk-btn-primary').click();
  await shoot('promotion');
}
