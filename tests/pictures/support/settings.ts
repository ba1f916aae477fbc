/*
 * Walks through the support settings by clicking their links, opening an edit form on four of
 * them, then shoots a channel's grant dialog. It ends outside the settings, on the local customer
 * page, where a message is sent and shot once it stands in the thread.
 */
import type { Page } from 'playwright';
import { drawScreens, type Shoot } from '#tests/support/screens.ts';

export const draw = (folder: string) =>
  drawScreens(folder, '/app/sample/support/settings/agents', walkThrough);

async function walkThrough(page: Page, shoot: Shoot): Promise<void> {
  async function open(key: string, ready: string) {
    // The link may be present more than once, in a menu that is hidden at this width, so only a
    // visible one is clicked.
    await page.locator(`a[href$="/support/settings/${key}"]:visible`).first().click();
    // Tying the marker to the section's own label keeps a match left over from the previous
    // section from ending the wait early.
    await page.locator(`[aria-labelledby=admin-support-${key}] ${ready}`).first().waitFor();
    await shoot(key);
  }

  await open('agents', '.sups-agent');
  for (const key of ['inboxes', 'queues', 'slas', 'hours']) {
    await open(key, '.app-row-actions');
    await page.locator('.app-row-actions button:first-child').last().click();
    await page.getByRole('dialog').locator('form').waitFor();
    await shoot(`${key}-form`);
    await page.keyboard.press('Escape');
  }
  await open('settings', 'form');
  await open('channels', '.sups-channel-head');

  await page.locator('.sups-channel-card .app-card-head button').first().click();
  await page.locator('button[name=account]').first().click();
  // Assets that cannot be chosen are skipped, since clicking a disabled box would wait until it
  // times out.
  await page.locator('.sups-asset [role=checkbox]:enabled').first().click();
  await shoot('grant');

  await page.goto(new URL('/local/customer', page.url()).href);
  await page.locator('form button').first().click();
  await page.locator('#composer [name=body]').fill('Do you deliver to Sharjah?');
  await page.keyboard.press('Enter');
  await page.locator('#thread article').first().waitFor();
  await shoot('customer');
}
