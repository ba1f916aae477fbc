/*
 * Photographs the finance area in one pass: its tabs and dialogs, an invoice being written, then
 * one being sent and opened at its public link. The three steps share the page and must run in
 * this order. Writing leaves the invoices tab open, where sending looks for its row, and sending
 * ends on the public invoice, which is then printed as a PDF.
 */
import { join } from 'node:path';
import type { Page } from 'playwright';
import { drawScreens, type Shoot } from '#tests/support/screens.ts';

export const draw = (folder: string) =>
  drawScreens(folder, '/app/sample/finance', async (page, shoot) => {
    await walkThroughTabs(page, shoot);
    await writeInvoice(page, shoot);
    await sendInvoice(page, shoot);
    // With the page's language in its name, a run in another language doesn't overwrite this PDF.
    const language = await page.locator('html').getAttribute('lang');
    await page.pdf({ path: join(folder, `invoice-${language}.pdf`), format: 'A4' });
  });

async function open(page: Page, path: string, shown: string): Promise<void> {
  await page.goto(new URL(`/app/sample/${path}`, page.url()).href);
  await page.locator(shown).first().waitFor();
}

async function walkThroughTabs(page: Page, shoot: Shoot): Promise<void> {
  await page.locator('.fn-latest').getByText('Elena Rossi').waitFor();
  await shoot('overview');
  // The index is the entry's place in the menu, so the names must stand in the menu's order:
  // currencies is 0, bank is 1.
  for (const [index, name] of ['currencies', 'bank'].entries()) {
    await page.locator('.app-page-actions [aria-haspopup]').click();
    await page.getByRole('menuitem').nth(index).click();
    await page.locator('.app-dialog .app-field').first().waitFor();
    await shoot(name);
    await page.keyboard.press('Escape');
  }
  for (const tab of ['expenses', 'receivables']) {
    await open(page, `finance?tab=${tab}`, '.app-table');
    await shoot(tab);
  }
  await open(page, 'reports?tab=finance', '.fn-money');
  await shoot('reports');
}

async function writeInvoice(page: Page, shoot: Shoot): Promise<void> {
  await open(page, 'finance?tab=invoices&new=invoice', '.fn-editor-line');
  const fields = page.locator('.fn-editor-line input');
  // Pressed before filling, as the six values need two lines of three inputs. The locator looks
  // the inputs up at each use, so it finds the new ones too.
  await page.locator('.fn-editor-lines .fn-row-end button').click();
  for (const [index, text] of ['Terrace concept', '2', '1900', 'Plants', '1', '9.999'].entries()) {
    await fields.nth(index).fill(text);
  }
  await shoot('editor');
  await page.keyboard.press('Escape');
}

async function sendInvoice(page: Page, shoot: Shoot): Promise<void> {
  await page.getByText('INV-0007').click();
  const actions = page.locator('.fn-panel .app-drawer-foot button');
  await actions.first().waitFor();
  await shoot('invoice');
  await actions.nth(1).click();
  await shoot('payment');
  await page.keyboard.press('Escape');

  await actions.first().click();
  await page.locator('.app-dialog [type=submit]').click();
  // Reading the value waits for the field, so the picture below already shows the link.
  const link = await page.locator('.app-copy-link input').inputValue();
  await shoot('sent');
  await page.goto(link);
  await page.locator('article').waitFor();
  await shoot('public');
}
