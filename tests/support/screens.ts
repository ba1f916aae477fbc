/*
 * One service and one browser serve all looks, which take turns. Each look gets a page signed in
 * as the owner, and the caller's walk decides when to shoot it. `stepsOf` wraps that page and its
 * `shoot` into the steps a walk repeats.
 */
import { join } from 'node:path';
import type { Page } from 'playwright';
import { type RunningApp, startApp } from './app.ts';
import { launchBrowser, openPage, type PageOptions } from './browser.ts';
import { signInAs } from './sign-in.ts';

export type Shoot = (screen: string) => Promise<unknown>;

const WIDE = { width: 1440, height: 900 };
const NARROW = { width: 390, height: 844 };

export const LOOKS: Record<string, PageOptions> = {
  'en-light': { viewport: WIDE },
  'ar-dark': { viewport: WIDE, language: 'ar', theme: 'dark' },
  'en-dark-narrow': { viewport: NARROW, theme: 'dark' },
  'ar-light-narrow': { viewport: NARROW, language: 'ar' },
};

/** Lets the owner walk from `path` through an area: in both languages and themes, wide and narrow. */
export async function drawScreens(
  folder: string,
  path: string,
  walkThrough: (page: Page, shoot: Shoot, app: RunningApp) => Promise<void>,
): Promise<void> {
  // Both are disposed of even if a walk throws, the browser before the service it talks to.
  await using app = await startApp();
  await using browser = await launchBrowser();
  // What a walk saves in the service is still there for the next look.
  for (const [look, options] of Object.entries(LOOKS)) {
    const page = await openPage(browser, options);
    await signInAs(page, app.origin, 'owner');
    await page.goto(app.origin + path);
    // The look ends the name, so "list" in "ar-dark" becomes `list-ar-dark.png` and no look
    // overwrites another.
    const shoot: Shoot = (screen) =>
      page.screenshot({ path: join(folder, `${screen}-${look}.png`), animations: 'disabled' });
    await walkThrough(page, shoot, app);
    await page.context().close();
  }
}

/** What most walks are made of. A path is seen from the sample company's home. */
export function stepsOf(page: Page, shoot: Shoot) {
  return {
    press: (selector: string) => page.locator(selector).first().click(),
    async show(screen: string, selector: string, path?: string): Promise<void> {
      // Only the origin of the current address is kept, so the page must already be in the
      // application.
      if (path) await page.goto(new URL(`/app/sample/${path}`, page.url()).href);
      await page.locator(selector).first().waitFor();
      await shoot(screen);
    },
  };
}
