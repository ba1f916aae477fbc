/*
 * Draws one page of panels in two languages and two themes, which gives four files such as
 * `ar-night.png`. Application and browser start side by side and are closed together, also when a
 * picture fails.
 */
import { join } from 'node:path';
import { startApp } from '#tests/support/app.ts';
import { launchBrowser, openPage } from '#tests/support/browser.ts';

export async function draw(folder: string): Promise<void> {
  const [app, browser] = await Promise.all([
    startApp({ page: 'tests/pages/xr-panels.ts' }),
    launchBrowser(),
  ]);
  try {
    for (const language of ['en', 'ar'] as const) {
      // The language belongs to the browser context, so each needs its own page, while the theme
      // changes with the address.
      const page = await openPage(browser, { language, viewport: { width: 2320, height: 900 } });
      page.on('console', (message) => console.log(`${language}: ${message.text()}`));
      for (const theme of ['night', 'day']) {
        await page.goto(`${app.origin}/?theme=${theme}`);
        await page.locator('[data-drawn]').waitFor();
        await page.screenshot({ path: join(folder, `${language}-${theme}.png`), fullPage: true });
      }
      await page.context().close();
    }
  } finally {
    await Promise.all([browser.close(), app.close()]);
  }
}
