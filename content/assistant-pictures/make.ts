/*
 * Photographs the assistant's model in a browser and stores the pictures as WebP files in the
 * public folder. One page of the avatar stage serves all entries of FRAMES in turn, and the `await
 * using` declarations shut down the browser and then the app, even when a shot fails.
 */
import sharp from 'sharp';
import { ASSISTANT } from '#content/avatars/models.ts';
import { writePublicFile } from '#content/shared/public-folder.ts';
import type { Shot } from '#tests/pages/avatar-stage.ts';
import { startApp } from '#tests/support/app.ts';
import { launchBrowser, openPage } from '#tests/support/browser.ts';

const OVERSAMPLING = 3;

const FRAMES = {
  portrait: { target: 1.33, viewHeight: 0.48, width: 192, height: 192 },
  thumbnail: { target: 1.33, viewHeight: 0.48, width: 128, height: 128 },
  full: { target: 0.78, viewHeight: 1.7, width: 310, height: 500 },
};

/** Ailune's pictures, photographed from her model. */
export async function make(): Promise<void> {
  await using app = await startApp({ page: 'tests/pages/avatar-stage.ts' });
  await using browser = await launchBrowser();
  const page = await openPage(browser);
  await page.goto(app.origin);
  // `photograph` is defined by the page's own script; calling it before that has run would throw.
  await page.waitForFunction(() => 'photograph' in globalThis);
  for (const [name, { width, height, ...view }] of Object.entries(FRAMES)) {
    const shot: Shot = {
      ...view,
      people: [{ appearance: { presetId: 'business' }, character: ASSISTANT, turn: 0.2 }],
      spacing: 0,
      width: width * OVERSAMPLING,
      height: height * OVERSAMPLING,
    };
    const address = await page.evaluate((sent) => photograph(sent), shot);
    // The picture arrives as a data URL, whose base64 content starts after the first comma.
    const photo = Buffer.from(address.slice(address.indexOf(',') + 1), 'base64');
    // Given the width alone, sharp keeps the proportions: 930 by 1500 becomes 310 by 500.
    const picture = await sharp(photo).resize(width).webp({ quality: 86 }).toBuffer();
    await writePublicFile(`/characters/ailune-v1/${name}.webp`, picture);
  }
}
