import type { Page } from 'playwright';
import { drawScreens, type Shoot } from '#tests/support/screens.ts';

const AREA = '/app/sample/mail';

/** Templates and their gallery, settings, brand and media, and the dialogs of the design editor. */
export const draw = (folder: string) => drawScreens(folder, `${AREA}/templates`, walkThrough);

async function walkThrough(page: Page, shoot: Shoot): Promise<void> {
  async function show(screen: string, selector: string, path?: string) {
    if (path) await page.goto(new URL(`${AREA}/${path}`, page.url()).href);
    await page.locator(selector).first().waitFor();
    await shoot(screen);
  }
  const press = (selector: string) => page.locator(selector).first().click();

  await page.frameLocator('.mail-thumbnail iframe').first().locator('img').first().waitFor();
  await show('mine', '.mail-thumbnail iframe');
  await press('.mail-tabbar-actions .vk-btn-primary');
  await show('new', '.app-dialog form');
  await show('gallery', '.mail-sketch', 'templates?tab=gallery');
  await press('.mail-template-card .vk-btn-tertiary');
  await page.frameLocator('.app-dialog iframe').locator('img').first().waitFor();
  await show('gallery-preview', '.app-dialog iframe');
  await show('general', '.app-form textarea', 'settings');
  await show('brand', '.mail-brand-preview', 'settings?tab=brand');
  await show('media', '.mail-media li', 'settings?tab=media');
}
