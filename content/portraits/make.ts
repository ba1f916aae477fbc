import type { Page } from 'playwright';
import sharp from 'sharp';
import { writePublicFile } from '#content/shared/public-folder.ts';
import { startApp } from '#tests/support/app.ts';
import { launchBrowser, openPage } from '#tests/support/browser.ts';
import { CHARACTER_THUMBNAILS, type CharacterThumbnail } from '#world/avatar/thumbnails.ts';

/** Drawn larger than needed, so that a crop of it is still sharp. */
const OVERSAMPLING = 2;

/** In shares of the photograph's height, centred sideways. */
interface Crop {
  top: number;
  size: number;
}

const WHOLE: Crop = { top: 0, size: 1 };

/** Tiles are small: each keeps only what tells it from its neighbours. */
const CROPS: Record<string, Crop> = {
  look: { top: 0.15, size: 0.56 },
  outfit: { top: 0.17, size: 0.76 },
  skin: { top: 0.21, size: 0.62 },
  hair: { top: 0.24, size: 0.54 },
  facialHair: { top: 0.18, size: 0.56 },
  eyebrows: { top: 0.2, size: 0.6 },
  headwear: { top: 0.26, size: 0.56 },
  accessory: { top: 0.22, size: 0.54 },
  top: { top: 0.05, size: 0.8 },
  outerwear: { top: 0.05, size: 0.8 },
  shoes: { top: 0.3, size: 0.6 },
};

/** The creator's thumbnails, photographed from the application's own preview page. */
export async function make(): Promise<void> {
  await using app = await startApp();
  await using browser = await launchBrowser();
  const page = await openPage(browser);
  await page.addInitScript(prepareStudio);
  for (const [kind, thumbnails] of CHARACTER_THUMBNAILS) {
    for (const [id, thumbnail] of thumbnails) {
      const photo = await photograph(page, app.origin + previewPath(kind, id), thumbnail);
      await writePublicFile(thumbnail.path, await finish(photo, CROPS[kind] ?? WHOLE, thumbnail));
    }
  }
}

/** Runs in the page. Time stands still, so nobody blinks, and the ground is left out. */
function prepareStudio(): void {
  performance.now = () => 0;
  WebGL2RenderingContext.prototype.clearColor = () => {};
}

function previewPath(kind: string, id: string): string {
  if (kind === 'outfit') return `/preview/avatar/look/business?outfit=${id}`;
  const query = new URLSearchParams();
  // The business look's blazer would hide these.
  if (kind === 'top' || kind === 'bottom') query.set('outerwear', 'none');
  if (id === 'top-abaya') query.set('headwear', 'headwear-hijab');
  return `/preview/avatar/${kind}/${id}?${query}`;
}

async function photograph(page: Page, url: string, { width, height }: CharacterThumbnail) {
  await page.setViewportSize({ width: width * OVERSAMPLING, height: height * OVERSAMPLING });
  await page.goto(url);
  const outcome = await page.waitForSelector('[data-preview-ready], [data-preview-error]', {
    state: 'attached',
  });
  const error = await outcome.getAttribute('data-preview-error');
  if (error !== null) throw new Error(`${url}: ${error}`);
  const picture = await page.$eval('canvas', (canvas) => canvas.toDataURL());
  // The page would go on drawing meanwhile, and slowly.
  await page.goto('about:blank');
  return Buffer.from(picture.slice(picture.indexOf(',') + 1), 'base64');
}

async function finish(photo: Buffer, { top, size }: Crop, { width, height }: CharacterThumbnail) {
  const across = (share: number) => Math.round(share * width * OVERSAMPLING);
  const down = (share: number) => Math.round(share * height * OVERSAMPLING);
  const figure = await sharp(photo)
    .extract({
      left: across((1 - size) / 2),
      top: down(top),
      width: across(size),
      height: down(size),
    })
    .resize(width, height)
    .toBuffer();
  return sharp(ground(width, height))
    .composite([{ input: figure }])
    .removeAlpha()
    .webp({ quality: 86, effort: 6 })
    .toBuffer();
}

/** A middle tone, against which both a white thobe and a black abaya stand out. */
function ground(width: number, height: number): Buffer {
  return Buffer.from(`<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}">
    <radialGradient id="light" cy="0.35" r="0.8">
      <stop stop-color="#cdd5e4"/><stop offset="1" stop-color="#98a5bf"/>
    </radialGradient>
    <rect width="100%" height="100%" fill="url(#light)"/>
  </svg>`);
}
