/*
 * Measures the compressed size of the scripts that the dashboard loads for a signed-in owner.
 */
import { startApp } from '#tests/support/app.ts';
import { launchBrowser, openPage } from '#tests/support/browser.ts';
import type { Figure } from '#tests/support/figures/figure.ts';
import { watchScripts } from '#tests/support/figures/loaded-scripts.ts';
import { signInAs } from '#tests/support/sign-in.ts';

/** All that the owner's browser fetches, the frame and its messenger included. */
export async function measure(): Promise<Figure[]> {
  await using app = await startApp();
  await using browser = await launchBrowser();
  const page = await openPage(browser);
  await signInAs(page, app.origin, 'owner');
  // Begun after the sign-in, so that its page loads are left out, but before the dashboard is
  // opened.
  const loaded = await watchScripts(page);
  await page.goto(`${app.origin}/app/sample`);
  // Both the list and the launcher must be there before the total is read, or their scripts could
  // be missing from it.
  await page.locator('.ws-worlds li').first().waitFor();
  await page.locator('.app-chat-launcher').waitFor();
  return [{ name: 'home.script', value: (await loaded()).compressedKB, unit: 'KB' }];
}
