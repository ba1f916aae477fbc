/*
 * Shoots the ticket list with a row selected, one ticket, the visitors and the analytics. `open`
 * loads a support page by its address, while a ticket or visitor is reached by clicking in the
 * list already on screen.
 */
import type { Page } from 'playwright';
import { drawScreens, type Shoot } from '#tests/support/screens.ts';

export const draw = (folder: string) =>
  drawScreens(folder, '/app/sample/support/tickets?status=all', walkThrough);

async function walkThrough(page: Page, shoot: Shoot): Promise<void> {
  const open = (path: string) => page.goto(new URL(`/app/sample/support/${path}`, page.url()).href);
  async function shootWith(selector: string, screen: string) {
    await page.locator(selector).first().waitFor();
    await shoot(screen);
  }

  // Ticking a row first puts the list's selected state in the picture.
  await page.locator('.app-td-select input').first().check();
  await shoot('list');
  // Index 3 is the fourth ticket, so the sample list needs at least four.
  await page.locator('.sup-ticket-subject').nth(3).click();
  await shootWith('.sup-ticket-timeline', 'ticket');

  await open('visitors');
  await shootWith('.sup-visitor', 'visitors');
  await page.locator('.sup-visitor').last().click();
  await shootWith('.sup-visit-list', 'visitor');

  await open('analytics?range=30');
  await shootWith('.app-stats', 'analytics');
  await page.locator('.sup-answering').scrollIntoViewIfNeeded();
  await shoot('analytics-end');
}
