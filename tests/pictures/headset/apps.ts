/*
 * Photographs one test page in two languages and two themes, four pictures in all. A language has
 * its own page and signs in once; the theme is part of the address, so both themes use that page.
 */
import { join } from 'node:path';
import { startApp } from '#tests/support/app.ts';
import { launchBrowser, openPage } from '#tests/support/browser.ts';
import { signInAs } from '#tests/support/sign-in.ts';

/** The headset's apps with the sample company's data. */
export async function draw(folder: string): Promise<void> {
  await using app = await startApp({ page: 'tests/pages/xr-apps.ts' });
  await using browser = await launchBrowser();
  for (const language of ['en', 'ar'] as const) {
    const page = await openPage(browser, { language, viewport: { width: 2320, height: 1100 } });
    page.on('console', (message) => console.log(`${language}: ${message.text()}`));
    await signInAs(page, app.origin, 'owner');
    for (const theme of ['night', 'day']) {
      await page.goto(`${app.origin}/?theme=${theme}`);
      // The mark tells that drawing is done; without the wait a picture could catch the page half
      // finished.
      await page.locator('[data-drawn]').waitFor();
      await page.screenshot({ path: join(folder, `${language}-${theme}.png`), fullPage: true });
    }
    await page.context().close();
  }
}
