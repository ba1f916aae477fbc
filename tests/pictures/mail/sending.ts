/*
 * Walks the mail sending area in one go, from the domain list through its dialogs to the senders
 * and two domain setups. A step without an address works on whatever the step before left open.
 */
import type { Page } from 'playwright';
import { sampleId } from '#service/sample/ids.ts';
import { drawScreens, type Shoot, stepsOf } from '#tests/support/screens.ts';

export const draw = (folder: string) =>
  drawScreens(folder, '/app/sample/mail/domains', walkThrough);

async function walkThrough(page: Page, shoot: Shoot): Promise<void> {
  const { show, press } = stepsOf(page, shoot);

  await show('domains', '.mail-readiness');
  await press('tbody .vk-btn-secondary');
  await show('authenticate', '.mail-way');
  await page.keyboard.press('Escape');
  await show('add-domain', '.app-dialog input', 'mail/domains?add=1');
  await show('senders', 'tbody td', 'mail/senders');
  await press('.mail-tabbar-actions .vk-btn');
  await show('new-sender', '.mail-field-pair');
  // The id comes from the whole text, so `cedarpalm.example` is looked up as `mail domain
  // cedarpalm.example`; the sample data has to use the same text.
  const setup = (domain: string) => `mail/senders/domains/${sampleId(`mail domain ${domain}`)}`;
  await show('conflict', '.mail-verification', setup('cedarpalm.example'));
  await show('advanced', '.mail-tips', `${setup('news.sample.example')}?dc=declined`);
}
