/*
 * Renders the headquarters template on a test page and saves seven pictures: three standpoints by
 * day and by evening, then the whole floor. Node reads and decodes the template and passes the
 * world to the browser, where `window.pictures` opens it and returns each picture as base64 text.
 * `open` comes once, before the first `shoot`; each shot then brings its own world, which is how
 * day and evening alternate.
 */
import { readFile, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { PUBLIC_DIRECTORY } from '#scripts/settings.ts';
import type { Standpoint } from '#tests/pages/office-pictures.ts';
import { startApp } from '#tests/support/app.ts';
import { launchBrowser, openPage } from '#tests/support/browser.ts';
import { templateUrl } from '#world/model/catalogue/templates.ts';
import { WorldSerializer } from '#world/model/format/world-codec.ts';
import type { WorldDocument } from '#world/model/world-document.ts';

const STANDPOINTS: Record<string, Standpoint> = {
  isometric: { camera: 'isometric', x: 3, z: 2.5, heading: 225 },
  'third-person': { camera: 'third-person', x: 6.3, z: 3.9, heading: 38 },
  'eye-height': { camera: 'first-person', x: 7.9, z: 4.3, heading: 42 },
};

/** The headquarters' ground floor as the engine shows it, with people, by day and by evening. */
export async function draw(folder: string): Promise<void> {
  const template = join(PUBLIC_DIRECTORY, templateUrl('vk-headquarters'));
  const day = WorldSerializer.deserialize(await readFile(template, 'utf8'));
  const app = await startApp({ page: 'tests/pages/office-pictures.ts' });
  const browser = await launchBrowser();
  try {
    const page = await openPage(browser, {
      viewport: { width: 1600, height: 1000 },
      preferences: { quality: 'ultra', reducedMotion: true },
    });
    await page.goto(`${app.origin}/?closed`);
    await page.evaluate((world) => window.pictures.open(world), day);
    async function shoot(name: string, world: WorldDocument, standpoint?: Standpoint) {
      // `page.evaluate` passes a single argument, so world and standpoint travel as a pair and are
      // spread again in the browser.
      const wanted = [world, standpoint] as const;
      const png = await page.evaluate((what) => window.pictures.shoot(...what), wanted);
      await writeFile(join(folder, `${name}.png`), png, 'base64');
    }

    for (const [name, standpoint] of Object.entries(STANDPOINTS)) {
      await shoot(`${name}-day`, day, standpoint);
      await shoot(`${name}-evening`, inTheEvening(day), standpoint);
    }
    // Last: the preview of the whole floor has no way back.
    await shoot('whole-floor', day);
  } finally {
    // Runs after a failed picture too; otherwise browser and server would stay open.
    await browser.close();
    await app.close();
  }
}

/**
 * Returns a shallow copy with other light and background. The given world stays as it was, which
 * matters because `day` is used again for the next standpoint.
 */
function inTheEvening(world: WorldDocument): WorldDocument {
  const lighting = { ambient: 3, sun: 0.62, direction: { x: 0.7, y: -0.42, z: 0.56 } };
  return { ...world, lighting, metadata: { ...world.metadata, backgroundImage: 'midnight-kari' } };
}
