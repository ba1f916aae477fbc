/*
 * Photographs two test pages in two languages and two themes, eight pictures in all. The browser
 * is shared, while drawPage starts an app for its page and stops it on returning, so one app runs
 * at a time.
 */
import { join } from 'node:path';
import type { Browser } from 'playwright';
import { startApp } from '#tests/support/app.ts';
import { launchBrowser, openPage } from '#tests/support/browser.ts';

/** All widgets flat, and windows with their bars as they stand in the room. */
const PAGES = { panels: 'tests/pages/xr-panels.ts', windows: 'tests/pages/xr-windows.ts' };

export async function draw(folder: string): Promise<void> {
  await using browser = await launchBrowser();
  for (const [name, page] of Object.entries(PAGES)) {
    await drawPage(browser, page, (look) => join(folder, `${name}-${look}.png`));
  }
}

async function drawPage(browser: Browser, script: string, pathOf: (look: string) => string) {
  await using app = await startApp({ page: script });
  for (const language of ['en', 'ar'] as const) {
    const page = await openPage(browser, { language, viewport: { width: 2320, height: 1100 } });
    // Attached before the first load, so early messages are printed too.
    page.on('console', (message) => console.log(`${language}: ${message.text()}`));
    for (const theme of ['night', 'day']) {
      // Each theme is a full load, so the mark awaited below can't be one left from the theme
      // before.
      await page.goto(`${app.origin}/?theme=${theme}`);
      await page.locator('[data-drawn]').waitFor();
      await page.screenshot({ path: pathOf(`${language}-${theme}`), fullPage: true });
    }
    await page.context().close();
  }
}
