/*
 * Opens the personal settings sections one after another by their `section` query and shoots each
 * once its own marker has appeared.
 */
import type { Page } from 'playwright';
import { drawScreens, type Shoot } from '#tests/support/screens.ts';

/** Each section, with something that is there once it has loaded. */
const SECTIONS = {
  personal: '.st-category',
  access: '.st-security',
  privacy: '.vk-callout',
  workspace: '.st-code',
  connections: '.st-entry',
};

export const draw = (folder: string) => drawScreens(folder, '/app/sample/settings', walkThrough);

async function walkThrough(page: Page, shoot: Shoot): Promise<void> {
  const [address] = page.url().split('?');
  // Only the height changes, to fit more of a long section into view; the width stays, so the
  // layout under test is kept.
  await page.setViewportSize({ width: page.viewportSize()?.width ?? 0, height: 1500 });
  for (const [section, loaded] of Object.entries(SECTIONS)) {
    await page.goto(`${address}?section=${section}`);
    await page.locator(loaded).first().waitFor();
    await shoot(section);
  }
}
