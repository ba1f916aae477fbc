/*
 * Photographs the character creator in wide and narrow windows, in two languages and themes. Each
 * visit opens a page of its own, then presses and photographs in turn, so a picture shows the sum
 * of the presses up to it. Before a picture is taken the page is given time to load pieces and
 * move the camera.
 */
import { join } from 'node:path';
import type { Page } from 'playwright';
import { startApp } from '#tests/support/app.ts';
import { launchBrowser, openPage, type PageOptions } from '#tests/support/browser.ts';

const WIDE = { width: 1280, height: 800 };
const NARROW = { width: 390, height: 800 };

const category = (key: string) => `[data-cc-category="${key}"]`;
const tile = (place: number) => `.app-radio-pictures > :nth-child(${place})`;
const tab = (place: number) => `.cc-panel [role="tab"]:nth-child(${place})`;

/** What is pressed before each picture, going on from the one before. */
const VISITS: Array<PageOptions & { pictures: Record<string, string[]> }> = [
  {
    viewport: WIDE,
    pictures: {
      looks: [tile(11)],
      hair: [category('hair'), tile(2), '.cc-swatch:nth-child(4)', '.cc-views > :nth-child(2)'],
      outfit: [category('clothes'), tile(1), '.cc-views > :first-child', '.vk-header button'],
    },
  },
  {
    viewport: WIDE,
    language: 'ar',
    theme: 'dark',
    pictures: {
      tops: [tile(5), category('clothes'), tab(2), '.cc-swatch:nth-child(2)'],
      body: [category('body'), '.cc-motion [role="tab"]:nth-child(3)'],
    },
  },
  {
    viewport: NARROW,
    theme: 'dark',
    pictures: { narrow: [tile(2)], 'narrow-leaving': [category('hair'), '.vk-header button'] },
  },
  {
    viewport: NARROW,
    language: 'ar',
    pictures: { 'narrow-arabic': [tile(6), category('clothes'), tab(2)] },
  },
];

export async function draw(folder: string): Promise<void> {
  // Both are released when the function ends, even by an error, the browser first and then the app
  // it was looking at.
  await using app = await startApp({ page: 'tests/pages/character-creator.tsx' });
  await using browser = await launchBrowser();
  for (const { pictures, ...options } of VISITS) {
    const page = await openPage(browser, options);
    await page.goto(app.origin);
    await settle(page);
    for (const [name, presses] of Object.entries(pictures)) {
      // Sends the click straight to the element, without Playwright's checks that it is visible
      // and uncovered.
      for (const selector of presses) await page.dispatchEvent(selector, 'click');
      await settle(page);
      await page.screenshot({ path: join(folder, `${name}.png`) });
    }
    await page.context().close();
  }
}

/** The piece has arrived, and the camera has had its frames to glide. */
async function settle(page: Page): Promise<void> {
  // Counts frames inside the page rather than milliseconds, so a slow machine gets as many as a
  // fast one.
  const frames = (count: number) =>
    page.evaluate(async (left) => {
      while (left-- > 0) await new Promise(requestAnimationFrame);
    }, count);
  await page.waitForSelector('canvas');
  // Waiting for a sign to be gone succeeds at once if it has not appeared yet, so the page first
  // gets ten frames to put it up.
  await frames(10);
  await page.waitForSelector('.vk-loading', { state: 'detached' });
  await frames(20);
}
