/*
 * Renders nine pictures of four offices on one shared page and prints the draw calls of each. A
 * sitting pairs an office with its named views: the office is opened once, then shot from each
 * view in turn. The browser returns a picture as base64 text together with its counts, and Node
 * writes the file and the log line.
 */
import { writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { createTestOffice } from '#rules/office/test-office.ts';
import type { WorldDocument } from '#rules/office/world-document.ts';
import type { View } from '#tests/pages/office-scene.ts';
import { createFallbackOffice, createShowOffice, tripled } from '#tests/pages/show-office.ts';
import { startApp } from '#tests/support/app.ts';
import { launchBrowser, openPage } from '#tests/support/browser.ts';

/**
 * The evening views spread these two and change only light and backdrop, so day and evening share
 * the same framing.
 */
const OVERVIEW: View = { half: 7.8, target: [0, 0.9, 0] };
const LOUNGE: View = { eye: [0.4, 1.6, -4.5], target: [4.2, 0.9, -0.9] };
const EVENING = { ambient: 1.2, sun: 1.15, direction: { x: 0.8, y: -0.36, z: 0.42 } };

const SHOW_VIEWS: Record<string, View> = {
  isometric: OVERVIEW,
  'isometric-evening': { ...OVERVIEW, lighting: EVENING, backdrop: 'jacaranda-dusk' },
  'third-person': { eye: [-4.6, 3, -6.4], target: [-1.4, 0.8, -0.4], backdrop: 'emerald-garden' },
  lounge: { ...LOUNGE, backdrop: 'misty-mountains' },
  'lounge-evening': { ...LOUNGE, lighting: EVENING, backdrop: 'urban-blue-hour' },
  meeting: { eye: [-6.9, 1.6, 1.4], target: [-3.4, 1.2, 3.4], backdrop: 'coastal-lagoon' },
};

/** The furnished office by day and by evening, and what it costs in draw calls. */
export async function draw(folder: string): Promise<void> {
  const show = createShowOffice();
  const sittings: [WorldDocument, Record<string, View>][] = [
    [show, SHOW_VIEWS],
    [tripled(show), { 'two-hundred-objects': { half: 14, target: [0, 0, 0] } }],
    [
      createTestOffice(),
      { 'test-office-arabic': { half: 7.2, target: [0, 0.9, 0], language: 'ar' } },
    ],
    [createFallbackOffice(), { 'without-models': { half: 10.5, target: [0, 0, 0] } }],
  ];
  await using app = await startApp({ page: 'tests/pages/office-scene.ts' });
  await using browser = await launchBrowser();
  const page = await openPage(browser, { viewport: { width: 1600, height: 1125 } });
  // Attached before the page is opened, so that warnings and errors from loading reach the
  // terminal too; plain `log` messages are left out.
  page.on(
    'console',
    (message) => message.type() !== 'log' && console.warn(message.text(), message.location().url),
  );
  await page.goto(app.origin);
  for (const [office, views] of sittings) {
    await page.evaluate((world) => window.officeScene.open(world), office);
    for (const [name, view] of Object.entries(views)) {
      const { pngBase64, drawCalls } = await page.evaluate(
        (wanted) => window.officeScene.shoot(wanted),
        view,
      );
      await writeFile(join(folder, `${name}.png`), pngBase64, 'base64');
      // Objects are counted for the whole office, whatever the view shows, while the draw calls
      // come with this picture.
      console.log(
        `${name}: ${office.entities.length} objects, ${drawCalls.colour} draw calls, ${drawCalls.shadow} more for shadows`,
      );
    }
  }
}
