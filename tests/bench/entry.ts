import { startApp } from '#tests/support/app.ts';
import { launchBrowser, openPage } from '#tests/support/browser.ts';
import type { Figure } from '#tests/support/figures/figure.ts';
import { watchScripts } from '#tests/support/figures/loaded-scripts.ts';

export async function measure(): Promise<Figure[]> {
  const [app, browser] = await Promise.all([startApp(), launchBrowser()]);
  try {
    const page = await openPage(browser);
    const loaded = watchScripts(page);
    await page.goto(`${app.origin}/sign-in`, { waitUntil: 'networkidle' });
    return [{ name: 'entry.script', value: (await loaded()).compressedKB, unit: 'KB' }];
  } finally {
    await Promise.all([browser.close(), app.close()]);
  }
}
