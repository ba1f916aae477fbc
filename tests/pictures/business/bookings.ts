/*
 * Photographs the booking screens of the sample company, from the list and its panel to types,
 * availability and the widget, and ends on the page where the public books. Some shots need what
 * the step before left open.
 */
import type { Page } from 'playwright';
import { drawScreens, type Shoot } from '#tests/support/screens.ts';

export const draw = (folder: string) => drawScreens(folder, '/app/sample/bookings', walkThrough);

async function walkThrough(page: Page, shoot: Shoot): Promise<void> {
  const area = page.url();
  async function show(screen: string, shown: string) {
    await page.locator(shown).first().waitFor();
    await shoot(screen);
  }

  await show('list', '.bk-when');
  await page.locator('.bk-when').first().click();
  await page.locator('.app-panel-section [aria-expanded]').first().click();
  await show('panel', '.bk-slots');
  // Closes the panel so that it is out of the way of the next button.
  await page.keyboard.press('Escape');
  await page.locator('.app-page-actions button').click();
  await show('new', '.app-dialog .vk-date');

  await page.goto(`${area}/types`);
  await show('types', '.bk-type');
  await page.locator('.app-page-actions button').click();
  await show('editor', '.bk-type-section');

  await page.goto(`${area}/availability`);
  await show('availability', '.bk-weekday');
  await page.goto(`${area}/widget`);
  await show('widget', '.bk-snippet');
  await page.locator('.bk-widget [type=submit]').scrollIntoViewIfNeeded();
  await shoot('settings');

  // Read while still on the app's page, so that the public page can be asked for in the same
  // language.
  const language = await page.locator('html').getAttribute('lang');
  await page.goto(new URL(`/local/book/sample/design-consultation?lang=${language}`, area).href);
  await show('public', '.turn');
}
