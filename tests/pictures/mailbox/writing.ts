/*
 * Covers the screens for connecting and setting up mailboxes, then the reply composer. Between
 * them `visit` loads a new address, so a form opened by one step is left behind before the next.
 */
import type { Page } from 'playwright';
import { sampleId } from '#service/sample/ids.ts';
import { drawScreens, type Shoot } from '#tests/support/screens.ts';

const MAIL = '/app/sample/email';

export const draw = (folder: string) => drawScreens(folder, `${MAIL}/accounts`, walkThrough);

async function walkThrough(page: Page, shoot: Shoot): Promise<void> {
  // The path starts with a slash, so only the origin of the current page is kept:
  // `visit('accounts')` leads to `/app/sample/email/accounts` from wherever the walk stands.
  const visit = (path: string) => page.goto(new URL(`${MAIL}/${path}`, page.url()).href);
  await page.locator('.mb-accounts').waitFor();
  await shoot('accounts');

  await page.locator('.mb-account-actions > button').first().click();
  await page.locator('.mb-editor-text').waitFor();
  await shoot('settings');

  await visit('accounts');
  await page.locator('.mb-providers button').last().click();
  await page.locator('input[type=password]').waitFor();
  await shoot('imap');

  await visit(`connect/${sampleId('mailbox accounts')}`);
  await page.locator('.mb-connect').waitFor();
  await shoot('connect');

  await visit('settings/mailboxes');
  await page.locator('.mb-company-name').first().waitFor();
  await shoot('company');

  await visit(`m/${sampleId('mailbox owner')}/t/${sampleId('mail thread lobby')}`);
  // The label depends on the language of the look, hence both wordings; the anchors keep out
  // longer labels that merely contain them.
  await page
    .getByRole('button', { name: /^(Reply all|رد على الكل)$/ })
    .first()
    .click();
  await page.locator('.mb-editor-text').waitFor();
  await shoot('composer');
}
