/*
 * Photographs the home page twice: from the top, once nothing in its columns is still awaited, and
 * around the projects card.
 */
import { drawScreens } from '#tests/support/screens.ts';

export const draw = (folder: string) =>
  drawScreens(folder, '/app/sample', async (page, shoot) => {
    await page.locator('.ws-columns:not(:has([data-awaited]))').waitFor();
    await shoot('top');
    await page.locator('.ws-projects').evaluate((card) => card.scrollIntoView({ block: 'center' }));
    await shoot('below');
  });
