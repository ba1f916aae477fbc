/*
 * Opens one sample conversation in the support inbox, shoots it with its canned replies unfolded,
 * then the assignment menu. Where a back button shows, it also goes back and shoots the list.
 */
import type { Page } from 'playwright';
import { supportId } from '#service/areas/support/sample/sample-setup.ts';
import { INBOX } from '#tests/support/areas/support-desk.ts';
import { drawScreens, type Shoot } from '#tests/support/screens.ts';

export const draw = (folder: string) =>
  drawScreens(folder, `${INBOX}/${supportId('conversation marina')}`, walkThrough);

async function walkThrough(page: Page, shoot: Shoot): Promise<void> {
  await page.locator('.sup-bubble').first().waitFor();
  await page.locator('.sup-tools [aria-expanded]').first().click();
  await page.locator('.sup-canned').first().waitFor();
  await shoot('conversation');

  await page.locator('.sup-handler').click();
  await page.locator('.sup-assignees').waitFor();
  await shoot('assign');
  await page.keyboard.press('Escape');

  const back = page.locator('.sup-back-button');
  // Where the button is hidden there is no separate list screen to go back to, so the walk is
  // complete.
  if (!(await back.isVisible())) return;
  await back.click();
  await page.locator('.sup-row').first().waitFor();
  await shoot('list');
}
