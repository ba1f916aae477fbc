/*
 * Photographs three pages of the mail area, opened by address one after another: the home page,
 * the analytics once a second table is there, and the contacts for their tab bar.
 */
import type { Page } from 'playwright';
import { drawScreens, type Shoot } from '#tests/support/screens.ts';

export const draw = (folder: string) => drawScreens(folder, '/app/sample/mail', walkThrough);

async function walkThrough(page: Page, shoot: Shoot): Promise<void> {
  await page.locator('.app-stats').first().waitFor();
  await shoot('home');
  const open = (path: string) => page.goto(new URL(`/app/sample/mail/${path}`, page.url()).href);
  await open('analytics');
  await page.locator('.app-table').nth(1).waitFor();
  await shoot('reports');
  await open('contacts');
  await page.locator('.mail-tabbar').waitFor();
  await shoot('tabs');
}
