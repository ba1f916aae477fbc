import type { Page } from 'playwright';
import { sampleId } from '#service/sample/ids.ts';
import { drawScreens, type Shoot } from '#tests/support/screens.ts';

export const draw = (folder: string) =>
  drawScreens(folder, '/app/sample/mail/domains', walkThrough);

async function walkThrough(page: Page, shoot: Shoot): Promise<void> {
  async function show(screen: string, selector: string, path?: string) {
    if (path) await page.goto(new URL(`/app/sample/mail/${path}`, page.url()).href);
    await page.locator(selector).first().waitFor();
    await shoot(screen);
  }
  const press = (selector: string) => page.locator(selector).first().click();

  await show('domains', '.mail-readiness');
  await press('tbody .vk-btn-secondary');
  await show('authenticate', '.mail-way');
  await page.keyboard.press('Escape');
  await show('add-domain', '.app-dialog input', 'domains?add=1');
  await show('senders', 'tbody td', 'senders');
  await press('.mail-tabbar-actions .vk-btn');
  await show('new-sender', '.mail-field-pair');
  const setup = (domain: string) => `senders/domains/${sampleId(`mail domain ${domain}`)}`;
  await show('conflict', '.mail-verification', setup('cedarpalm.example'));
  await show('advanced', '.mail-tips', `${setup('news.sample.example')}?dc=declined`);
}
