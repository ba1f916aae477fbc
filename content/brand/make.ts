/*
 * Renders the brand's SVG drawings into the pictures that the web app, the headset manifest and
 * the desktop app use. Public files are prepared in memory and then written through
 * writePublicFile, while the desktop icons go straight into their own folder. Square icons come
 * from sharp alone; the wordmark needs a browser to set its text.
 */
import { mkdir, readFile, writeFile } from 'node:fs/promises';
import { createRequire } from 'node:module';
import { join } from 'node:path';
import sharp from 'sharp';
import { writePublicFile } from '#content/shared/public-folder.ts';
import { PROJECT_ROOT } from '#scripts/settings.ts';
import { launchBrowser } from '#tests/support/browser.ts';
import { BRAND_COLOUR, BRAND_INK, FULL_BLEED_SYMBOL, SYMBOL, UNREAD_BADGE } from './mark.ts';

const DESKTOP_RESOURCES = join(PROJECT_ROOT, 'apps/desktop/resources');
const WORDMARK_FONT = '@fontsource/geist-sans/files/geist-sans-latin-600-normal.woff2';
/**
 * Serves as the browser's viewport and so fixes the picture's size. The symbol fills the full 130
 * of height, and the name takes the width left over.
 */
const WORDMARK_SIZE = { width: 520, height: 130 };

const HEADSET_MANIFEST = {
  name: 'Velkari XR',
  short_name: 'Velkari',
  start_url: '/xr',
  scope: '/',
  display: 'standalone',
  background_color: BRAND_INK,
  theme_color: BRAND_COLOUR,
  icons: [
    { src: '/xr/icon-192.png', sizes: '192x192', type: 'image/png' },
    { src: '/xr/icon-512.png', sizes: '512x512', type: 'image/png' },
    { src: '/xr/icon-maskable-512.png', sizes: '512x512', type: 'image/png', purpose: 'maskable' },
  ],
};

export async function make(): Promise<void> {
  // Every await in this object finishes before the first public file is written, so a drawing that
  // fails here leaves the existing files as they were.
  const publicFiles = {
    '/kari.svg': SYMBOL,
    '/brand/velkari-symbol-96.png': await png(SYMBOL, 96),
    '/brand/velkari-symbol-256.webp': await webp(await png(SYMBOL, 256)),
    '/brand/velkari-horizontal-520.webp': await webp(await drawWordmark()),
    '/xr/icon-192.png': await png(SYMBOL, 192),
    '/xr/icon-512.png': await png(SYMBOL, 512),
    '/xr/icon-maskable-512.png': await png(FULL_BLEED_SYMBOL, 512),
    '/xr/manifest.webmanifest': `${JSON.stringify(HEADSET_MANIFEST, null, 2)}\n`,
  };
  for (const [address, data] of Object.entries(publicFiles)) await writePublicFile(address, data);

  // With recursive set, a folder that already exists is no error, so the command can be run again.
  await mkdir(DESKTOP_RESOURCES, { recursive: true });
  await writeFile(join(DESKTOP_RESOURCES, 'icon.png'), await png(SYMBOL, 1024));
  await writeFile(join(DESKTOP_RESOURCES, 'tray.png'), await png(SYMBOL, 64));
  await writeFile(join(DESKTOP_RESOURCES, 'badge.png'), await png(UNREAD_BADGE, 32));
}

function png(svg: string, size: number): Promise<Buffer> {
  return sharp(Buffer.from(svg)).resize(size, size).png().toBuffer();
}

function webp(picture: Buffer): Promise<Buffer> {
  return sharp(picture).webp({ lossless: true }).toBuffer();
}

/** In a browser, which can set the name in the interface's own font. */
async function drawWordmark(): Promise<Buffer> {
  // The font travels inside the page as base64, so the page has no file or address to load it
  // from.
  const font = await readFile(createRequire(import.meta.url).resolve(WORDMARK_FONT), 'base64');
  // The browser is closed when the function ends, also when a later step throws.
  await using browser = await launchBrowser();
  const page = await browser.newPage({ viewport: WORDMARK_SIZE });
  await page.setContent(`<style>
    @font-face { font-family: Brand; src: url(data:font/woff2;base64,${font}); }
    body { display: flex; align-items: center; justify-content: space-between; margin: 0;
      height: 100vh; color: ${BRAND_INK}; font: 104px/1 Brand; letter-spacing: -0.02em; }
    body::after { content: "Velkari"; flex: 1; margin-left: 38px; }
    svg { width: auto; height: 100%; }
  </style><body>${SYMBOL}`);
  // Without this wait the screenshot could be taken before the font is ready and show the name in
  // a fallback face.
  await page.evaluate('document.fonts.ready');
  // The page sets no background of its own, so leaving out the browser's white one keeps the
  // picture transparent.
  return await page.screenshot({ omitBackground: true });
}
