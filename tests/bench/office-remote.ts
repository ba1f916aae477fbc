/*
 * Measures how long a visitor waits for the first step over a throttled line, for a new browser
 * profile and for one that has been here before. Profiles live in a temporary folder, and a
 * profile's name decides whether a visit finds anything on disk. Each run takes one bare page, one
 * newcomer and one return visit in turn, so a slow spell of the machine touches all three kinds.
 * The bare page, which gets the base avatar and the furniture models around the spawn point, is
 * the baseline for newcomers, and the fastest newcomer is the baseline for returning visitors.
 */
import { mkdtemp, readFile, rm } from 'node:fs/promises';
import type { ServerResponse } from 'node:http';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { chromium, type Page } from 'playwright';
import { publicPath } from '#content/shared/public-folder.ts';
import { templateUrl } from '#rules/office/catalogue/templates.ts';
import { requireAsset } from '#rules/office/editing/entities.ts';
import { WorldSerializer } from '#rules/office/format/world-codec.ts';
import { type RunningApp, startApp } from '#tests/support/app.ts';
import { launchOptions, openPageIn } from '#tests/support/browser.ts';
import type { Figure } from '#tests/support/figures/figure.ts';
import { type EntryTimes, timeFirstStep } from '#tests/support/figures/first-step.ts';
import { MODEST } from '#tests/support/in-office.ts';
import { signInAs } from '#tests/support/sign-in.ts';
import { BASE_AVATAR_FILE } from '#world/avatar/wardrobe.ts';
import { skipDrawing } from '#world/engine/testing/skip-drawing.ts';
import { defaultSpawnPoint, furnitureAround } from '#world/scene/play/streaming/world-loader.ts';

/**
 * The browser's network emulation takes bytes per second, not bits: 50,000,000 / 8 = 6,250,000.
 */
const BYTES_PER_SECOND = 50_000_000 / 8;
const LINE = {
  offline: false,
  latency: 50,
  downloadThroughput: BYTES_PER_SECOND,
  uploadThroughput: BYTES_PER_SECOND,
};
const DAY_S = 86_400;
/** Long enough for the office to put by what the next visit will need. */
const DAY_AT_WORK_MS = 6000;
const RUNS = 3;

/**
 * From the click on the headquarters to the first step, over a line of 50 ms and 50 Mbit/s and with
 * drawing left out. Of each kind of visit the fastest counts.
 */
export async function measure(): Promise<Figure[]> {
  await using app = await startApp();
  await using bare = await startApp({ page: 'tests/pages/bare-office.ts', minify: true });
  const profiles = await mkdtemp(join(tmpdir(), 'velkari-profiles-'));
  try {
    const enter = (profile: string, staysMs = 0) =>
      onComputer(join(profiles, profile), (page) => walkIn(page, app, staysMs));
    // This visit fills the "regular" profile and its times are thrown away. It has to finish
    // before the loop, or the first return visit would be a newcomer's.
    await aDayAgo(app, () => enter('regular', DAY_AT_WORK_MS));
    const [baselines, firsts, agains] = [[] as number[], [] as EntryTimes[], [] as EntryTimes[]];
    for (let run = 0; run < RUNS; run++) {
      baselines.push(
        await onComputer(join(profiles, `bare-${run}`), (page) => loadBare(page, bare)),
      );
      // A profile name per run keeps the disk empty for each newcomer, while "regular" below is
      // the same folder every time.
      firsts.push(await enter(`newcomer-${run}`));
      agains.push(await aDayAgo(app, () => enter('regular')));
    }
    const first = fastest(firsts);
    return [
      ...figuresOf('office.enter.remote', first, Math.min(...baselines)),
      ...figuresOf('office.enter.again', fastest(agains), first.totalMs),
    ];
  } finally {
    await rm(profiles, { recursive: true });
  }
}

/** A browser started afresh, which finds on its disk what earlier ones of that profile left. */
async function onComputer<Result>(profile: string, work: (page: Page) => Promise<Result>) {
  const viewport = { width: 640, height: 400 };
  // `await using` closes the browser when the work is done, so the next visit with this profile
  // starts from the disk and not from a process still running.
  await using context = await chromium.launchPersistentContext(profile, {
    ...launchOptions(),
    viewport,
  });
  const page = await openPageIn(context, { preferences: MODEST });
  page.setDefaultTimeout(300_000);
  // Init scripts run before a page's own scripts on every navigation, so this must be registered
  // before `work` goes anywhere.
  await page.addInitScript(skipDrawing);
  const devtools = await context.newCDPSession(page);
  await devtools.send('Network.enable');
  // Set on the one page that `work` receives, and before its first request, so signing in is
  // slowed as well.
  await devtools.send('Network.emulateNetworkConditions', LINE);
  return await work(page);
}

/** Whatever the browser stores meanwhile is a day old already. */
async function aDayAgo<Result>({ httpServer }: RunningApp, work: () => Promise<Result>) {
  // HTTP caches count the `Age` header towards a response's freshness. An answer allowed to live
  // for an hour is thus stale at the next visit, while one allowed a year is still used from disk.
  const age = (_request: unknown, response: ServerResponse) => response.setHeader('age', DAY_S);
  // Put in front of the app's own listener, because a header can no longer be set once the answer
  // has been sent. `off` needs this same function to remove it, also when the work fails.
  httpServer.prependListener('request', age);
  return work().finally(() => httpServer.off('request', age));
}

async function walkIn(page: Page, { origin }: RunningApp, staysMs: number): Promise<EntryTimes> {
  await signInAs(page, origin, 'employee');
  await page.goto(`${origin}/app/sample`);
  // The dashboard's own loading must not count, so the button has to be ready before the clock
  // starts.
  await page.locator('.ws-enter:enabled').waitFor();
  const times = await timeFirstStep(page, '.ws-enter:enabled');
  await page.waitForTimeout(staysMs);
  // Leaves the office at once; a closed tab would be waited for.
  await page.goto('about:blank');
  return times;
}

/** From its page's arrival, since the office is entered from a page that is there. */
async function loadBare(page: Page, { origin }: RunningApp): Promise<number> {
  // The list of files is placed on `window` before the page's scripts run, hence before `goto`.
  await page.addInitScript((pieces) => Object.assign(window, { pieces }), await piecesAtEntrance());
  await page.goto(origin);
  await page.waitForFunction(() => performance.getEntriesByName('shown').length > 0);
  return page.evaluate(() => {
    const [arrival] = performance.getEntriesByType('navigation') as PerformanceResourceTiming[];
    const [shown] = performance.getEntriesByName('shown');
    // If either entry is missing the result is NaN, and `Math.min` over the baselines then gives
    // NaN as well instead of a plausible number.
    return (shown?.startTime ?? Number.NaN) - (arrival?.responseEnd ?? Number.NaN);
  });
}

async function piecesAtEntrance(): Promise<string[]> {
  const template = await readFile(publicPath(templateUrl('vk-headquarters')), 'utf8');
  const world = WorldSerializer.deserialize(template);
  // Levels of detail count from 1 here, the array from 0: `lod` 2 reads `asset.lod[1]`. For `lod`
  // 0 the index is -1, which finds nothing, so the asset's main model is taken. An asset without
  // any model yields an empty array, which `flatMap` drops.
  const models = furnitureAround(defaultSpawnPoint(world), world).flatMap(({ entity, lod }) => {
    const asset = requireAsset(entity.assetId);
    return asset.lod[lod - 1]?.model ?? asset.model ?? [];
  });
  return [BASE_AVATAR_FILE, ...models];
}

/**
 * Picks a whole visit, so the steps reported belong to the total beside them. An empty list would
 * throw, as `reduce` has no starting value.
 */
function fastest(visits: EntryTimes[]): EntryTimes {
  return visits.reduce((best, visit) => (visit.totalMs < best.totalMs ? visit : best));
}

/**
 * Only the total carries the baseline; the steps are reported without one.
 */
function figuresOf(name: string, { totalMs, steps }: EntryTimes, baseline: number): Figure[] {
  return [
    { name, value: totalMs, unit: 'ms', baseline },
    ...steps.map(({ step, ms }) => ({ name: `${name}.${step}`, value: ms, unit: 'ms' })),
  ];
}
