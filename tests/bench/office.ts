/*
 * Measures an office scene in the browser: its opening, its script time per frame with a crowd,
 * and the memory that stays behind after closing. Every measurement goes through `visit`, which
 * signs in, loads the bench page with a query and waits for `window.bench` before handing the page
 * over. The same work is done once for a baseline and once for an office, each in its own browser.
 * The visits run strictly in sequence, so they don't disturb each other's times.
 */
import { readFile } from 'node:fs/promises';
import { join } from 'node:path';
import type { Page } from 'playwright';
import { templateUrl } from '#rules/office/catalogue/templates.ts';
import { WorldSerializer } from '#rules/office/format/world-codec.ts';
import { createTestOffice } from '#rules/office/test-office.ts';
import type { WorldDocument } from '#rules/office/world-document.ts';
import { PUBLIC_DIRECTORY } from '#scripts/settings.ts';
import { startApp } from '#tests/support/app.ts';
import { launchBrowser, openPage } from '#tests/support/browser.ts';
import type { Figure } from '#tests/support/figures/figure.ts';
import { keptDataBytes } from '#tests/support/figures/heap.ts';
import { scriptPerFrameMs } from '#tests/support/figures/script-time.ts';
import { signInAs } from '#tests/support/sign-in.ts';

/** Runs the work on a page in a browser of its own, so that no shader is compiled yet. */
type Visit = <Result>(query: string, work: (page: Page) => Promise<Result>) => Promise<Result>;

/**
 * Heap is read after the 2nd and after the 10th opening. What the first two leave behind, such as
 * caches filled once, is therefore not taken for growth.
 */
const OPENINGS = { settling: 2, all: 10 };

/** The headquarters at the quality "high"; every baseline is a bare scene of 200 lit boxes. */
export async function measure(): Promise<Figure[]> {
  const template = join(PUBLIC_DIRECTORY, templateUrl('vk-headquarters'));
  const headquarters = WorldSerializer.deserialize(await readFile(template, 'utf8'));
  await using app = await startApp({ page: 'tests/pages/office-bench.ts' });

  const visit: Visit = async (query, work) => {
    await using browser = await launchBrowser();
    const viewport = { width: 640, height: 400 };
    const page = await openPage(browser, { viewport, preferences: { quality: 'high' } });
    page.setDefaultTimeout(300_000);
    await signInAs(page, app.origin, 'owner');
    await page.goto(`${app.origin}/?${query}`);
    // The page sets `window.bench` from its own script, which may still be running when `goto`
    // returns.
    await page.waitForFunction(() => window.bench);
    return await work(page);
  };

  return [
    ...(await openingFigures(visit, headquarters)),
    await frameFigure(visit),
    await memoryFigure(visit),
  ];
}

async function openingFigures(visit: Visit, world: WorldDocument): Promise<Figure[]> {
  // `open()` without a document gives the bare scene. The draw calls are asked for only after the
  // opening has finished, as the spread expressions are awaited in order.
  const bare = await visit('closed', async (page) => ({
    ...(await page.evaluate(() => window.bench.open())),
    ...(await page.evaluate(() => window.bench.drawCalls())),
  }));
  const office = await visit('closed', async (page) => {
    const times = await page.evaluate((document) => window.bench.open(document), world);
    // Comes after the opening times are taken, since it waits for the furniture and changes what
    // is in view. Objects and draw calls are counted afterwards, so both describe the same view.
    await showWholeFloor(page);
    const objects = await page.evaluate(() => window.bench.objectsInView());
    return { ...times, objects, ...(await page.evaluate(() => window.bench.drawCalls())) };
  });
  // The field must be one that the bare visit returned too, so a figure can't be built without its
  // baseline.
  const beside = (name: string, field: keyof typeof bare, unit: string): Figure => {
    return { name, value: office[field], unit, baseline: bare[field] };
  };
  return [
    beside('office.first-frame', 'firstFrameMs', 'ms'),
    beside('office.revealed', 'revealedMs', 'ms'),
    beside('office.draw-calls', 'colour', `calls for ${office.objects} objects`),
    beside('office.draw-calls.shadows', 'shadow', 'calls'),
  ];
}

async function showWholeFloor(page: Page): Promise<void> {
  await page.evaluate(async () => {
    window.bench.skipDrawing();
    window.office.engine.previewFrame();
    // A still waits until all furniture has arrived.
    await window.office.engine.captureStill('current', 16);
    // Lets 400 further frames pass before the caller counts anything.
    await window.bench.frames(400);
  });
}

async function frameFigure(visit: Visit): Promise<Figure> {
  const baseline = await visit('closed', async (page) => {
    await page.evaluate(() => window.bench.open());
    // Drawing is left out in both visits, so the comparison is between scripts and not between
    // amounts of pixels.
    await page.evaluate(() => window.bench.skipDrawing());
    return scriptPerFrameMs(page);
  });
  const value = await visit('live=hq', async (page) => {
    await page.evaluate(() => window.bench.skipDrawing());
    // The crowd is gathered only when loading has reached 100; otherwise the work of loading would
    // be counted in the frames.
    await page.waitForFunction(() => window.stores.ui.getState().loading === 100);
    await page.evaluate(() => window.bench.gatherCrowd(50));
    return scriptPerFrameMs(page);
  });
  return { name: 'office.frame.50', value, unit: 'ms', baseline };
}

async function memoryFigure(visit: Visit): Promise<Figure> {
  // An undefined world opens the bare scene, so the baseline shows what opening and closing cost
  // by themselves.
  const baseline = await visit('closed', (page) => heapGrowthKB(page, undefined));
  const value = await visit('closed', (page) => heapGrowthKB(page, createTestOffice()));
  return {
    name: 'office.memory',
    value,
    unit: 'KB grown from the 2nd closing to the 10th',
    baseline,
  };
}

async function heapGrowthKB(page: Page, world: WorldDocument | undefined): Promise<number> {
  const devtools = await page.context().newCDPSession(page);
  await page.evaluate(() => window.bench.skipDrawing());
  async function heapAfter(openings: number): Promise<number> {
    for (let opening = 0; opening < openings; opening++) {
      // `evaluate` waits for the returned promise, so the office is closed before garbage is
      // collected.
      await page.evaluate(
        (document) => window.bench.open(document).then(window.bench.close),
        world,
      );
      // Closed offices that pile up uncollected stretch weak tables, which never shrink again.
      await devtools.send('HeapProfiler.collectGarbage');
    }
    return (await keptDataBytes(devtools)) / 1024;
  }
  const settled = await heapAfter(OPENINGS.settling);
  // `heapAfter` goes on with the same page, so its counts add up: 2 openings first, then 10 - 2 =
  // 8 more. With 5,000 KB after the second and 5,400 KB after the tenth, the result is 400. It can
  // be negative if the heap shrank.
  return (await heapAfter(OPENINGS.all - OPENINGS.settling)) - settled;
}
