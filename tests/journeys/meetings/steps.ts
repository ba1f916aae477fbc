/*
 * Holds the steps and checks that meeting journeys share. `withProbes` must prepare a page before
 * it navigates, since the checks on sound and leftovers call the `meetingProbes` global inside it.
 * Frames and sound are judged by growth and not by a total, because a total also counts what
 * played earlier.
 */
import type { Locator, Page } from 'playwright';
import { build, type Rolldown } from 'vite';
import { expect } from 'vitest';

const PATIENTLY = { interval: 200, timeout: 45_000 };

/**
 * The promise is kept rather than its result, so pages that are opened at the same moment share a
 * single build.
 */
let probes: Promise<string> | undefined;

export async function withProbes(page: Page): Promise<Page> {
  probes ??= bundleProbes();
  // The script runs in each document the page loads. The condition keeps the probes out of others,
  // such as about:blank.
  await page.addInitScript(`if (location.protocol === 'http:') { ${await probes} }`);
  return page;
}

async function bundleProbes(): Promise<string> {
  const lib = {
    entry: 'tests/pages/meeting-probes.ts',
    name: 'probes',
    formats: ['iife' as const],
  };
  const options = { configFile: false, logLevel: 'silent', build: { lib, write: false } } as const;
  const [bundle] = (await build(options)) as Rolldown.RolldownOutput[];
  return bundle?.output[0].code ?? '';
}

export const panelOf = (page: Page) => page.locator('.communications-shell');

export const press = (page: Page, name: string) =>
  panelOf(page).getByRole('button', { name, exact: true }).click();

export const reads = (page: Page, text: string | RegExp) => panelOf(page).getByText(text).waitFor();

export const tileOf = (page: Page, name: string, { screen = false } = {}) =>
  page.locator(screen ? '.meeting-tile.is-screen' : '.meeting-tile:not(.is-screen)', {
    hasText: name,
  });

/** Frames that are decoded from now on. */
export async function expectFrames(tile: Locator): Promise<void> {
  const frames = () =>
    tile.locator('video').evaluate((video: HTMLVideoElement) => {
      return video.getVideoPlaybackQuality().totalVideoFrames;
    });
  await expectRising(frames, 1);
}

export function expectSound(page: Page): Promise<void> {
  const energy = () => page.evaluate(() => meetingProbes.soundEnergyHeard());
  return expectRising(energy, 1e-5);
}

/** The count starts again when a connection or a picture is replaced. */
async function expectRising(read: () => Promise<number>, by: number): Promise<void> {
  // With readings of 120, 0 and 2 the lowest becomes 0 and the rise is 2, which is more than 1
  // although 2 is far below 120.
  let lowest = await read();
  const rise = async () => {
    const now = await read();
    lowest = Math.min(lowest, now);
    return now - lowest;
  };
  await expect.poll(rise, PATIENTLY).toBeGreaterThan(by);
}

/** The page's own polls go on: `timers` says how many of them there are at most. */
export async function expectNothingLeft(page: Page, { timers = Number.POSITIVE_INFINITY } = {}) {
  const left = async () => {
    const { timers: running = 0, ...others } = await page.evaluate(() => meetingProbes.leftovers());
    // With a limit of 2, three running timers come back as `running: 3` and keep the result from
    // being empty; two are dropped from it.
    return running > timers ? { ...others, running } : others;
  };
  await expect.poll(left, PATIENTLY).toEqual({});
}
