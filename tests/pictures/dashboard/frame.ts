/*
 * Photographs the home page, the notifications, the search and the menu in seven looks. Each look
 * has its own page, signed in as the owner, and its context is closed before the next one starts.
 * The walk stays on a single address and opens one thing after another on it.
 */
import { join } from 'node:path';
import type { Page } from 'playwright';
import { startApp } from '#tests/support/app.ts';
import { launchBrowser, openPage, type PageOptions } from '#tests/support/browser.ts';
import { signInAs } from '#tests/support/sign-in.ts';

const WIDE = { width: 1440, height: 900 };
const NARROW = { width: 390, height: 844 };

/**
 * The scale is no option of openPage: draw takes it out and hands on the rest.
 */
const LOOKS: Record<string, PageOptions & { scale?: number }> = {
  'en-light': { viewport: WIDE },
  'en-dark': { viewport: WIDE, theme: 'dark' },
  'ar-light-orange': { viewport: WIDE, language: 'ar', preferences: { accentPreset: 'orange' } },
  'ar-dark-green': {
    viewport: WIDE,
    language: 'ar',
    theme: 'dark',
    preferences: { accentPreset: 'green' },
  },
  'en-light-125': { viewport: WIDE, scale: 1.25, preferences: { accentPreset: 'monochrome' } },
  'en-light-narrow': { viewport: NARROW },
  'ar-dark-narrow': { viewport: NARROW, language: 'ar', theme: 'dark' },
};

export async function draw(folder: string): Promise<void> {
  await using app = await startApp();
  await using browser = await launchBrowser();
  for (const [look, { scale = 1, ...options }] of Object.entries(LOOKS)) {
    const page = await openPage(browser, options);
    await signInAs(page, app.origin, 'owner');
    await page.goto(`${app.origin}/app/sample`);
    // Comes after goto, because the tag belongs to the loaded document and would be lost with a
    // navigation. A look without a scale gets 1.
    await page.addStyleTag({ content: `:root { --ui-scale: ${scale} }` });
    await walkThrough(page, (screen) =>
      page.screenshot({ path: join(folder, `${screen}-${look}.png`), animations: 'disabled' }),
    );
    await page.context().close();
  }
}

async function walkThrough(page: Page, shoot: (screen: string) => Promise<unknown>): Promise<void> {
  await page.locator('.ws-enter:enabled').waitFor();
  await shoot('home');

  await page.locator('.app-bell').click();
  await page.locator('.app-activity').waitFor();
  await shoot('notifications');

  await page.keyboard.press('Control+k');
  await page.getByRole('combobox').fill('ar');
  // Waits for a hit whose id has this beginning, so the list isn't photographed while still empty.
  await page.locator('[id^="hit-p:"]').first().waitFor();
  await shoot('search');
  await page.keyboard.press('Escape');

  const drawerButton = page.locator('.app-nav-toggle');
  // Where the navigation toggle is shown it is pressed, otherwise the profile button. The page has
  // long been drawn by now, so isVisible can answer without waiting.
  await ((await drawerButton.isVisible()) ? drawerButton : page.locator('.app-profile')).click();
  await shoot('menu');
}
