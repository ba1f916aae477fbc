/*
 * Shoots the support menu once a channel dot is visible, and on wide screens also what the photo
 * button opens.
 */
import type { Page } from 'playwright';
import { drawScreens, type Shoot } from '#tests/support/screens.ts';

export const draw = (folder: string) =>
  drawScreens(folder, '/app/sample/support/tickets', walkThrough);

async function walkThrough(page: Page, shoot: Shoot): Promise<void> {
  await page.locator('.sup-channel-dot:visible').first().waitFor();
  await shoot('menu');

  // On a telephone it lies in the closed sidebar.
  const photo = page.locator('.sup-photo-button');
  // An unknown size counts as 0 and ends the walk here too.
  if ((page.viewportSize()?.width ?? 0) < 900) return;
  await photo.click();
  await shoot('photo');
}
