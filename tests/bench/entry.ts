/*
 * Measures the compressed size of the scripts that the sign-in page loads.
 */
import { startApp } from '#tests/support/app.ts';
import { launchBrowser, openPage } from '#tests/support/browser.ts';
import type { Figure } from '#tests/support/figures/figure.ts';
import { watchScripts } from '#tests/support/figures/loaded-scripts.ts';

export async function measure(): Promise<Figure[]> {
  await using app = await startApp();
  await using browser = await launchBrowser();
  const page = await openPage(browser);
  // Watching starts before the navigation, and the idle network marks its end, so that scripts
  // fetched late are counted too.
  const loaded = await watchScripts(page);
  await page.goto(`${app.origin}/sign-in`, { waitUntil: 'networkidle' });
  return [{ name: 'entry.script', value: (await loaded()).compressedKB, unit: 'KB' }];
}
