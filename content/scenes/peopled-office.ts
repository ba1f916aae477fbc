/*
 * Runs the caller's work against a live page of the office. It reads the headquarters template
 * from the public folder, starts the app and a browser, and opens the world in the page before
 * handing over a function that takes pictures. App and browser are disposed when the work ends, so
 * that function must not be kept for later.
 */
import { readFile } from 'node:fs/promises';
import { publicPath } from '#content/shared/public-folder.ts';
import { templateUrl } from '#rules/office/catalogue/templates.ts';
import { WorldSerializer } from '#rules/office/format/world-codec.ts';
import type { WorldDocument } from '#rules/office/world-document.ts';
import type { Standpoint } from '#tests/pages/office-pictures.ts';
import { startApp } from '#tests/support/app.ts';
import { launchBrowser, openPage } from '#tests/support/browser.ts';

/** Gives a PNG. Without a standpoint it shows the whole floor, from which there is no way back. */
type Shoot = (world: WorldDocument, standpoint?: Standpoint) => Promise<Buffer>;

/** The headquarters' ground floor as the engine shows it, with people. */
export async function withPeopledOffice(
  viewport: { width: number; height: number },
  work: (shoot: Shoot, headquarters: WorldDocument) => Promise<void>,
): Promise<void> {
  const template = await readFile(publicPath(templateUrl('vk-headquarters')), 'utf8');
  const headquarters = WorldSerializer.deserialize(template);
  await using app = await startApp({ page: 'tests/pages/office-pictures.ts' });
  await using browser = await launchBrowser();
  const preferences = { quality: 'ultra', reducedMotion: true };
  const page = await openPage(browser, { viewport, preferences });
  await page.goto(`${app.origin}/?closed`);
  await page.evaluate((world) => window.pictures.open(world), headquarters);
  const shoot: Shoot = async (world, standpoint) => {
    // The page function takes one argument, so both values cross as a pair and are spread again in
    // the page.
    const wanted = [world, standpoint] as const;
    return Buffer.from(
      await page.evaluate((what) => window.pictures.shoot(...what), wanted),
      'base64',
    );
  };
  // Without this await the browser would close while pictures are still being taken.
  await work(shoot, headquarters);
}
