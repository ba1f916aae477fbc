/*
 * Takes the template list, the gallery and the mail settings in one walk, where a step without an
 * address builds on the page or dialog before it.
 */
import type { Page } from 'playwright';
import { drawScreens, type Shoot, stepsOf } from '#tests/support/screens.ts';

/** Templates and their gallery, settings, brand and media, and the dialogs of the design editor. */
export const draw = (folder: string) =>
  drawScreens(folder, '/app/sample/mail/templates', walkThrough);

async function walkThrough(page: Page, shoot: Shoot): Promise<void> {
  const { show, press } = stepsOf(page, shoot);

  // A thumbnail is a document of its own, so its iframe can be there while still blank; a visible
  // image inside it proves that content has arrived.
  await page.frameLocator('.mail-thumbnail iframe').first().locator('img').first().waitFor();
  await show('mine', '.mail-thumbnail iframe');
  await press('.mail-tabbar-actions .vk-btn-primary');
  await show('new', '.app-dialog form');
  await show('gallery', '.mail-sketch', 'mail/templates?tab=gallery');
  await press('.mail-template-card .vk-btn-tertiary');
  await page.frameLocator('.app-dialog iframe').locator('img').first().waitFor();
  await show('gallery-preview', '.app-dialog iframe');
  await show('general', '.app-form textarea', 'mail/settings');
  await show('brand', '.mail-brand-preview', 'mail/settings?tab=brand');
  await show('media', '.mail-media li', 'mail/settings?tab=media');
}
