/*
 * Guards how much the pages load. Each test opens a page with a watcher on its scripts, then
 * searches their joined text for tell-tale phrases or compares their compressed size with a limit.
 * The last test adds up what a visit to the headquarters transfers, with all of its furniture
 * counted in.
 */
import { readFileSync } from 'node:fs';
import { gzipSync } from 'node:zlib';
import { expect, test } from 'vitest';
import { publicPath } from '#content/shared/public-folder.ts';
import { NAV_AREAS } from '#core/session/navigation-areas.ts';
import { templateUrl } from '#rules/office/catalogue/templates.ts';
import { requireAsset } from '#rules/office/editing/entities.ts';
import { WorldSerializer } from '#rules/office/format/world-codec.ts';
import { loadAllAnew, watchScripts } from '#tests/support/figures/loaded-scripts.ts';
import { MODEST, microphone } from '#tests/support/in-office.ts';
import { PageWalker } from '#tests/support/tour/page-walker.ts';
import { prepareVisits } from '#tests/support/visits.ts';
import { skipDrawing } from '#world/engine/testing/skip-drawing.ts';

const { url, newVisitor } = prepareVisits();

/** Texts by which a unit shows in a bundle; each is checked to be there where it belongs. */
const MARKS = {
  '3D engine': 'gl_FragColor',
  "office's texts": 'Walking to your destination',
  'shared dictionary': 'Company overview',
};

/**
 * The watcher starts before the page is opened, or the first scripts would be missed. A heading or
 * a canvas ends the wait, since an office page may show either first.
 */
async function scriptsOf(path: string, as?: string) {
  const page = await newVisitor({ as, viewport: { width: 800, height: 500 } });
  const loaded = await watchScripts(page);
  await page.goto(url(path));
  await page.locator('h1').or(page.locator('canvas')).first().waitFor({ state: 'attached' });
  return { page, loaded };
}

/**
 * The answer follows the order of `MARKS`, not that of loading, so tests can compare whole lists.
 * Text with only "Company overview" in it gives `['shared dictionary']`.
 */
const unitsIn = (text: string) =>
  Object.entries(MARKS).flatMap(([unit, mark]) => (text.includes(mark) ? [unit] : []));

test.each(['/', '/sign-up', '/forgot-password', '/join'])(
  '%s loads little and nothing of the office',
  async (path) => {
    const { page, loaded } = await scriptsOf(path);
    await page.waitForLoadState('networkidle');
    const { text, compressedKB } = await loaded();
    expect(compressedKB).toBeLessThan(150);
    expect(unitsIn(text)).toEqual([]);
  },
);

test('the dashboard loads no area and nothing of the office', async () => {
  const { page, loaded } = await scriptsOf('/app/sample', 'owner');
  await page.locator('.ws-enter:enabled').waitFor();
  expect(unitsIn((await loaded()).text)).toEqual(['shared dictionary']);
});

test('no area of the dashboard fetches the 3D engine', async () => {
  const { page, loaded } = await scriptsOf('/app/sample', 'owner');
  // One watcher serves all the areas, and its scripts are judged once after the last.
  for (const { area } of NAV_AREAS) {
    await page.goto(url(`/app/sample/${area}`));
    await new PageWalker(page).settle();
  }
  expect(unitsIn((await loaded()).text)).not.toContain('3D engine');
});

test('the office brings what the other pages leave out', async () => {
  const { loaded } = await scriptsOf('/sample/studio', 'owner');
  // The engine may still be loading when the heading or canvas appears, hence the poll.
  await expect.poll(async () => unitsIn((await loaded()).text)).toEqual(Object.keys(MARKS));
});

/** Every model of all its floors, in every level of detail, as the service sends it. */
function furnitureOfHeadquarters(): Map<string, number> {
  const template = readFileSync(publicPath(templateUrl('vk-headquarters')), 'utf8');
  const models = WorldSerializer.deserialize(template)
    .entities.map(({ assetId }) => requireAsset(assetId))
    .flatMap((asset) => [asset, ...asset.lod].flatMap(({ model }) => model ?? []));
  const sizeOf = (model: string) => gzipSync(readFileSync(publicPath(model))).length;
  // The set drops repeats, so a chair that stands in forty places is counted once, as a browser
  // would fetch it.
  return new Map([...new Set(models)].map((model) => [model, sizeOf(model)]));
}

test('the whole headquarters costs less than 12 MB, and its code few requests', async () => {
  const page = await newVisitor({
    as: 'owner',
    viewport: { width: 640, height: 400 },
    preferences: MODEST,
  });
  await loadAllAnew(page);
  // Starting from the full list counts models that this visit may never ask for. A response with
  // the same path replaces its entry, so nothing is added twice.
  const bytesByPath = furnitureOfHeadquarters();
  page.on('response', (response) => {
    // Blob addresses are made inside the page and cost no transfer.
    if (response.url().startsWith('blob:')) return;
    const bytes = Number(response.headers()['content-length'] ?? 0);
    bytesByPath.set(new URL(response.url()).pathname, bytes);
  });
  await page.addInitScript(skipDrawing);
  await page.goto(url('/sample/hq'));
  await microphone(page).waitFor({ timeout: 180_000 });
  const scripts = [...bytesByPath.keys()].filter((path) => path.endsWith('.js'));
  expect([...bytesByPath.values()].reduce((sum, bytes) => sum + bytes)).toBeLessThan(12_000_000);
  expect(scripts.length).toBeLessThan(50);
});
