/*
 * Walks one page through the files area: the list, a file's panel, the folders tab, a new folder's
 * dialog, an opened folder and a search without matches.
 */
import type { Page } from 'playwright';
import { drawScreens, type Shoot } from '#tests/support/screens.ts';

export const draw = (folder: string) => drawScreens(folder, '/app/sample/files', walkThrough);

async function walkThrough(page: Page, shoot: Shoot): Promise<void> {
  await page.locator('.fl-folder-name').getByText('Contracts').waitFor();
  await shoot('list');

  await page.locator('.fl-file', { hasText: 'agreement' }).click();
  // Counting starts at zero, so this waits for a second block of lines.
  await page.locator('.fl-lines').nth(1).waitFor();
  await shoot('panel');
  await page.keyboard.press('Escape');

  // Cutting at the question mark drops whatever query the panel step left, so tab is the only
  // parameter.
  await page.goto(`${page.url().split('?')[0]}?tab=folders`);
  await page.locator('.fl-folders').waitFor();
  await shoot('folders');

  await page.locator('.app-page-actions button').click();
  await shoot('new-folder');
  await page.keyboard.press('Escape');

  await page.locator('.fl-folder').first().click();
  await page.locator('.fl-file').first().waitFor();
  await shoot('folder');

  await page.getByRole('searchbox').fill('nothing');
  await page.locator('.app-empty').waitFor();
  await shoot('no-match');
}
