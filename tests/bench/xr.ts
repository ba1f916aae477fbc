/*
 * Measures how long the page's scripts take for each frame, twice on one page: first with the
 * crowd on the flat screen, then once the headset is worn with its windows. The first figure
 * becomes the baseline of the second, so the order of the steps decides what is compared.
 */
import { startApp } from '#tests/support/app.ts';
import { launchBrowser, openPage } from '#tests/support/browser.ts';
import type { Figure } from '#tests/support/figures/figure.ts';
import { scriptPerFrameMs } from '#tests/support/figures/script-time.ts';
import { connectHeadset } from '#tests/support/headset/headset.ts';
import { signInAs } from '#tests/support/sign-in.ts';

const PEOPLE = 20;
const WINDOWS = 3;

/** The headquarters with 20 people: with windows in a headset, beside the same on the flat screen. */
export async function measure(): Promise<Figure[]> {
  // Given back in reverse order at the end, also after an error: first the browser, then the app.
  await using app = await startApp({ page: 'tests/pages/headset-bench.ts' });
  await using browser = await launchBrowser();
  const viewport = { width: 640, height: 400 };
  const page = await openPage(browser, { viewport, preferences: { quality: 'medium' } });
  page.setDefaultTimeout(300_000);
  await connectHeadset(page);
  await signInAs(page, app.origin, 'owner');
  await page.goto(`${app.origin}/?live=hq`);
  await page.waitForFunction(() => window.wearHeadset);
  await page.evaluate(() => window.bench.skipDrawing());
  await page.waitForFunction(() => window.stores.ui.getState().loading === 100);
  await page.evaluate((count) => window.bench.gatherCrowd(count), PEOPLE);
  // Taken before wearHeadset is called, since nothing here takes the headset off again.
  const baseline = await scriptPerFrameMs(page);
  await page.evaluate((count) => window.wearHeadset(count), WINDOWS);
  const value = await scriptPerFrameMs(page);
  return [{ name: 'xr.frame', value, unit: `ms with ${PEOPLE} people`, baseline }];
}
