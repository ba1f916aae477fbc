/*
 * Shoots the remaining support settings with their edit forms, and then the widget designer.
 * Sections are reached through their links, and each is waited for inside its own labelled region
 * before the shot.
 */
import type { Page } from 'playwright';
import { drawScreens, type Shoot } from '#tests/support/screens.ts';

export const draw = (folder: string) =>
  drawScreens(folder, '/app/sample/support/settings/overview', walkThrough);

async function walkThrough(page: Page, shoot: Shoot): Promise<void> {
  async function open(key: string, ready: string) {
    await page.locator(`a[href$="/support/settings/${key}"]:visible`).first().click();
    await page.locator(`[aria-labelledby=admin-support-${key}] ${ready}`).first().waitFor();
    await shoot(key);
  }

  await open('overview', 'li[data-level]');
  for (const key of ['routing', 'canned', 'help']) {
    await open(key, '.app-row-actions');
    // Takes the second button from the end in the last row: of three buttons, the middle one.
    await page.locator('.app-row-actions button:nth-last-child(2)').last().click();
    await page.getByRole('dialog').locator('form').waitFor();
    await shoot(`${key}-form`);
    await page.keyboard.press('Escape');
  }
  await open('widgets', '.supw-swatch');
  await page.locator('.sups-buttons button').first().click();
  // The designer shows the widget in an iframe, so the shot waits for content within that frame.
  await page.frameLocator('.supw-stage iframe').locator('main').waitFor();
  await shoot('designer');
  await page.locator('.supw-steps nav button').nth(2).click();
  await shoot('designer-experience');
}
