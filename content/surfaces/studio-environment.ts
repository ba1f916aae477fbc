import { startApp } from '#tests/support/app.ts';
import { launchBrowser, openPage } from '#tests/support/browser.ts';

/** Prefiltering is the 3D engine's work, so it is done in a browser. */
export async function makeStudioEnvironment(): Promise<Uint8Array> {
  await using app = await startApp({ page: 'content/surfaces/studio-environment-page.ts' });
  await using browser = await launchBrowser();
  const page = await openPage(browser);
  await page.goto(app.origin);
  return Uint8Array.from(await page.evaluate(() => window.packStudioEnvironment()));
}
