/*
 * Goes through transactional mail from the message list to the connectors for outside shops and
 * sites. The walk changes state as it goes: it opens a message and submits the form for a new key,
 * and steps without an address start where the last one ended.
 */
import type { Page } from 'playwright';
import { drawScreens, type Shoot, stepsOf } from '#tests/support/screens.ts';

export const draw = (folder: string) =>
  drawScreens(folder, '/app/sample/mail/transactional', walkThrough);

async function walkThrough(page: Page, shoot: Shoot): Promise<void> {
  const { show, press } = stepsOf(page, shoot);

  await show('messages', 'tbody td');
  await press('tbody a');
  await show('message', '.app-list li');
  await show('keys', 'tbody td', 'mail/transactional?tab=keys');
  await page.locator('.app-form input').first().fill('Booking site');
  await press('.app-form .vk-btn-primary');
  await show('new-key', '.mail-secret');
  await show('webhooks', 'tbody td', 'mail/transactional?tab=webhooks');
  await press('.app-card-head .vk-btn-primary');
  await show('new-webhook', '.app-dialog .app-field-group');
  await show('guide', '.mail-guide pre', 'mail/transactional?tab=guide');

  await show('stores', '.mail-connectors li', 'mail/integrations?integration=connected');
  // Buttons are found through the provider's name, so the order of the connectors in the list does
  // not matter.
  await press('[data-provider="woocommerce"] .vk-btn-secondary');
  await show('store', '.app-drawer tbody');
  await page.keyboard.press('Escape');
  await press('[data-provider="wordpress"] .vk-btn-tertiary');
  await show('connector', '.mail-connector-details ol');
}
