import type { Browser } from 'playwright';
import { NAV_AREAS } from '#core/session/navigation-areas.ts';
import { startApp } from '#tests/support/app.ts';
import { launchBrowser, openPage } from '#tests/support/browser.ts';
import type { Figure } from '#tests/support/figures/figure.ts';
import { watchScripts } from '#tests/support/figures/loaded-scripts.ts';
import { signInAs } from '#tests/support/sign-in.ts';
import { PageWalker } from '#tests/support/tour/page-walker.ts';

/** What each area's first page adds to the scripts of the dashboard, and the heaviest of them. */
export async function measure(): Promise<Figure[]> {
  await using app = await startApp();
  await using browser = await launchBrowser();
  const figures: Figure[] = [];
  for (const { area } of NAV_AREAS) {
    if (area === 'home') continue;
    const value = await addedBy(area, browser, app.origin);
    figures.push({ name: `area.script.${area}`, value, unit: 'KB' });
  }
  const value = Math.max(...figures.map((figure) => figure.value));
  return [{ name: 'area.script', value, unit: 'KB' }, ...figures];
}

/** In a browser context of its own: what the cache holds is not seen to load. */
async function addedBy(area: string, browser: Browser, origin: string): Promise<number> {
  const page = await openPage(browser);
  await signInAs(page, origin, 'owner');
  const home = `${origin}/app/sample`;
  const walker = new PageWalker(page);
  await page.goto(home);
  await page.locator('.app-chat-launcher').waitFor();
  await walker.settle();
  const loaded = await watchScripts(page);
  await walker.open(`${home}/${area}`);
  const { compressedKB } = await loaded();
  await page.context().close();
  return compressedKB;
}
