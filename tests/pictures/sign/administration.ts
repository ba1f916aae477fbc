/*
 * Covers the administrative side of signing: bulk sending, public links, the settings pages and
 * webhooks. `visit` changes the page, `press` clicks the first match, and `show` waits for a
 * selector before it shoots. Dialogs and drawers are closed with Escape where more clicks follow
 * on the same page; elsewhere the next `visit` clears them away.
 */
import type { Page } from 'playwright';
import { drawScreens, type Shoot } from '#tests/support/screens.ts';

export const draw = (folder: string) => drawScreens(folder, '/app/sample/sign/bulk', walkThrough);

async function walkThrough(page: Page, shoot: Shoot): Promise<void> {
  const visit = (path: string) => page.goto(new URL(`/app/sample/${path}`, page.url()).href);
  const press = (selector: string) => page.locator(selector).first().click();
  async function show(screen: string, selector: string) {
    await page.locator(selector).first().waitFor();
    await shoot(screen);
  }

  await show('bulk', '.sign-batch-table td');
  // Clicking a cell of the first batch opens the drawer that the next shot waits for.
  await press('.sign-batch-table td');
  await show('batch', '.app-drawer td');
  await page.keyboard.press('Escape');
  await press('.sign-line .vk-btn');
  // The option is picked by its label or value, so the sample data must offer this template; the
  // other roles awaited next belong to the form after the choice.
  await page.locator('.app-dialog select').first().selectOption('Design agreement');
  await show('new-bulk', '.sign-other-roles');

  await visit('sign/links');
  await show('links', '.sign-entries');
  await press('.sign-entries .sign-line .vk-btn:last-child');
  await show('qr', '.sign-qr');
  await page.keyboard.press('Escape');
  await press('.sign-line .vk-btn');
  await show('new-link', '.sign-side-by-side');

  await visit('sign/settings/settings');
  await show('general', '.sign-channel-states');
  await visit('sign/settings/delivery');
  await show('delivery', '.sign-columns');
  await press('.sign-columns > :last-child .vk-btn');
  // The preview is a document of its own inside an iframe, so the wait has to look in there: the
  // frame element alone would not show that its content has loaded.
  await page.frameLocator('iframe').locator('h1').waitFor();
  await shoot('preview');
  await visit('sign/settings/evidence');
  // Picks the last choice before shooting, and leaves it unsaved.
  await page.getByRole('radio').last().check();
  await show('evidence', '.sign-trust-card');

  await visit('sign/settings/webhooks');
  // The chips waited for next sit in table cells inside the entry whose button is pressed here.
  await page.locator('.sign-entries .sign-line .vk-btn').last().click();
  await show('webhooks', '.sign-entries td .app-chip');
  await press('.sign-line .vk-btn-primary');
  await show('new-webhook', '.app-field-group');
  await visit('admin/integrations');
  await page.locator('[data-key="sign_webhooks"]').scrollIntoViewIfNeeded();
  await shoot('hub');
}
