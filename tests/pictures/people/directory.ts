/*
 * Shoots the people directory, its side panel and dialogs, then three of its administration
 * screens. `drawScreens` opens the first address and runs the walk, in which a page is shot only
 * after an element that marks it as loaded has appeared.
 */
import type { Page } from 'playwright';
import { drawScreens, type Shoot } from '#tests/support/screens.ts';

export const draw = (folder: string) => drawScreens(folder, '/app/sample/people', walkThrough);

async function walkThrough(page: Page, shoot: Shoot): Promise<void> {
  async function show(screen: string, path: string, sign = 'tbody tr') {
    await page.goto(new URL(`/app/sample/${path}`, page.url()).href);
    await page.locator(sign).first().waitFor();
    await shoot(screen);
  }

  // Waiting for a presence mark instead of the default table row holds the shot until that part of
  // the list is in too.
  await show('members', 'people', '.pp-presence');
  await page.getByRole('row').getByText('Yusuf Karim').click();
  await page.locator('.pp-panel .app-card-head .app-note').waitFor();
  await shoot('panel');

  await show('invitations', 'people?tab=invitations');
  await show('invite', 'people?invite=1', '.app-dialog');
  await show('departments', 'people?tab=departments');
  await show('guests', 'people?tab=guests', '.app-radio-cards');
  await page.locator('.pp-guest-form > button').first().click();
  // Index 2 is the third select, so the wait ends only once the opened part has at least three.
  await page.locator('.pp-choice-group select').nth(2).waitFor();
  await page.locator('.pp-guest-form > [type=submit]').scrollIntoViewIfNeeded();
  await shoot('guests-advanced');

  for (const screen of ['members', 'invitations', 'working-hours']) {
    await show(`admin-${screen}`, `admin/people/${screen}`);
  }
}
