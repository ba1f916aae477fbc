/*
 * Opens the floor page in a browser, has it paint both floors, and turns each PNG into a WebP
 * picture paired with the address it belongs to.
 */
import sharp from 'sharp';
import { FLOOR_PICTURES } from '#rules/office/catalogue/surface-pictures.ts';
import { startApp } from '#tests/support/app.ts';
import { launchBrowser, openPage } from '#tests/support/browser.ts';

/** Their fine lines are a canvas's work, so they are painted in a browser. */
export async function drawFloors(): Promise<{ url: string; picture: Buffer }[]> {
  await using app = await startApp({ page: 'content/surfaces/floors/floor-page.ts' });
  await using browser = await launchBrowser();
  const page = await openPage(browser);
  await page.goto(app.origin);
  const draw = async (name: keyof typeof FLOOR_PICTURES) => {
    const address = await page.evaluate((wanted) => window.paintFloor(wanted), name);
    // The picture's base64 text starts after the first comma.
    const png = Buffer.from(address.slice(address.indexOf(',') + 1), 'base64');
    const picture = await sharp(png)
      .webp({ quality: 95, smartSubsample: true, effort: 6 })
      .toBuffer();
    return { url: FLOOR_PICTURES[name].url, picture };
  };
  // The await matters: without it the browser and the app would be closed on return, while the
  // pictures were still being painted.
  return await Promise.all([draw('stone'), draw('oak')]);
}
