/*
 * Photographs the home page of the mail area and then its analytics, once the first row of a table
 * is there.
 */
import type { Page } from 'playwright';
import { drawScreens, type Shoot } from '#tests/support/screens.ts';

export const draw = (folder: string) => drawScreens(folder, '/app/sample/mail', walkThrough);

async function walkThrough(page: Page, shoot: Shoot): Promise<void> {
  await page.locator('.app-stats').first().waitFor();
  await shoot('home');
  await page.goto(new URL('/app/sample/mail/analytics', page.url()).href);
  await page.locator('.app-table tbody tr').first().waitFor();
  await shoot('reports');
}
