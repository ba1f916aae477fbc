/*
 * Photographs the kit's gallery in five combinations of language, theme and width. Each has a
 * fresh page, on which the steps build on one another: the dialog is opened from the menu seen in
 * the first picture, and the glass picture shows the sheet that the step before it opened.
 */
import { join } from 'node:path';
import { startApp } from '#tests/support/app.ts';
import { launchBrowser, openPage } from '#tests/support/browser.ts';

const LOOKS = [
  { language: 'en', theme: 'light', width: 1440 },
  { language: 'en', theme: 'dark', width: 1440 },
  { language: 'ar', theme: 'light', width: 1440 },
  { language: 'ar', theme: 'dark', width: 1440 },
  { language: 'en', theme: 'light', width: 390 },
] as const;

export async function draw(folder: string): Promise<void> {
  await using app = await startApp();
  await using browser = await launchBrowser();
  for (const { language, theme, width } of LOOKS) {
    const page = await openPage(browser, { language, theme, viewport: { width, height: 1300 } });
    // Made anew for each look, so it holds that look's page and name, as in
    // gallery-en-light-1440.png.
    const shoot = (name: string) =>
      page.screenshot({
        path: join(folder, `${name}-${language}-${theme}-${width}.png`),
        fullPage: true,
        animations: 'disabled',
      });
    // Waits until the network has gone quiet, so late requests don't change the page between
    // pictures.
    await page.goto(`${app.origin}/preview/kit`, { waitUntil: 'networkidle' });
    await page.locator('.kit-gallery-save').click();
    // The first is a choice in the card of fields.
    await page.locator('[aria-haspopup="menu"]').nth(1).click();
    await shoot('gallery');
    await page.locator('.app-menu [data-tone="danger"]').click();
    await shoot('dialog');
    await page.keyboard.press('Escape');
    await page.locator('.kit-gallery-reason').click();
    await shoot('reason');
    await page.keyboard.press('Escape');
    await page.locator('.vk-prompt-main').click();
    await shoot('sheet');
    // The office's switch: the same sheet in glass.
    await page.evaluate(() => document.documentElement.toggleAttribute('data-world-ui'));
    await shoot('glass');
    await page.context().close();
  }
}
