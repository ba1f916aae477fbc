/*
 * Photographs the customer pages with one page carried through all the steps: the list, a
 * customer's panel and contacts, the edit form, then the pipeline and one of its deals.
 */
import { drawScreens } from '#tests/support/screens.ts';

export const draw = (folder: string) =>
  drawScreens(folder, '/app/sample/customers', async (page, shoot) => {
    await page.locator('.fn-money').first().waitFor();
    await shoot('list');
    await page.getByText('Marina Bay Hotels').click();
    await page.locator('.cu-panel time').first().waitFor();
    await shoot('panel');
    await page
      .locator('.cu-contact')
      .first()
      .evaluate((row) => row.scrollIntoView({ block: 'center' }));
    await shoot('contacts');
    await page.locator('.app-card:has(.cu-notes) .app-card-link').click();
    await shoot('edit');

    // A query alone keeps the path of the page now open and replaces just its query.
    await page.goto(new URL('?tab=pipeline', page.url()).href);
    await page.locator('.cu-deal').first().waitFor();
    await shoot('pipeline');
    await page.locator('.cu-deal-face').first().click();
    await page.locator('.cu-deal-buttons').waitFor();
    await shoot('deal');
  });
