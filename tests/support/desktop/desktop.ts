import { mkdtemp, readFile, rm, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { onTestFinished } from 'vitest';
import { localTarget, stageFiles } from '#scripts/build-desktop.ts';
import { launchOptions, WAIT_MS } from '#tests/support/browser.ts';
import type { DesktopRun } from './launch.ts';
import { launchOnChromium } from './on-chromium.ts';
import { launchOnElectron } from './on-electron.ts';

export type RuntimeName = 'Chromium' | 'Electron';

export interface DesktopOptions {
  runtime?: RuntimeName;
  /** The window is as large as this, up to its default size. */
  screen?: { width: number; height: number };
  /** Off for a journey that only passes through an office: drawing one is slow. */
  has3d?: boolean;
  /** Device preferences that the person has chosen before, such as a low quality. */
  preferences?: Record<string, unknown>;
  /** Takes the clean-up of an installation that several tests share. */
  onFinished?: (remove: () => Promise<void>) => void;
}

/**
 * Installs the desktop application on a fresh computer, for the length of the running test. The
 * page's policy is in force, so `waitForFunction` takes a function here and never a text.
 *
 *     const { page } = await (await installDesktop(await startApp())).start();
 */
export async function installDesktop(
  service: { origin: string; built: string },
  options: DesktopOptions = {},
) {
  const { runtime = 'Chromium', screen = { width: 1000, height: 720 }, has3d = true } = options;
  const folder = await mkdtemp(join(tmpdir(), 'velkari-desktop-'));
  const directory = join(folder, 'application');
  const userData = join(folder, 'user-data');
  const runs: DesktopRun[] = [];
  (options.onFinished ?? onTestFinished)(async () => {
    await Promise.all(runs.map((run) => run.close()));
    await rm(folder, { recursive: true, force: true, maxRetries: 5 });
  });

  await stageFiles(service.built, directory);
  if (options.preferences) await presetPreferences(directory, options.preferences);
  const target = await localTarget(service.origin);
  const env = { VELKARI_USER_DATA: userData, VELKARI_OPEN_LOCAL_SERVICE: '1' };
  const switches = [
    ...(launchOptions().args ?? []),
    `--screen-info={${screen.width}x${screen.height}}`,
    ...(has3d ? [] : ['--disable-3d-apis']),
  ];
  const launch = runtime === 'Electron' ? launchOnElectron : launchOnChromium;

  return {
    userData,
    /** Resolves when the window shows the application's page. */
    async start(...args: string[]): Promise<DesktopRun> {
      const run = await launch({ target, directory, userData, env, switches, args });
      runs.push(run);
      run.page.setDefaultTimeout(WAIT_MS);
      await run.page.waitForFunction(() => globalThis.velkariDesktop !== undefined);
      return run;
    },
  };
}

/** The page is loading before Playwright has it, and its policy runs no script but a file. */
async function presetPreferences(directory: string, state: object): Promise<void> {
  const stored = JSON.stringify(JSON.stringify({ state, version: 0 }));
  const script = `localStorage['kari:preferences:v1'] ??= ${stored};`;
  await writeFile(join(directory, 'renderer/preferences.js'), script);
  const index = join(directory, 'renderer/index.html');
  await writeFile(index, `${await readFile(index, 'utf8')}<script src="/preferences.js"></script>`);
}

/** The route that the window shows. Its origin differs between the runtimes. */
export function routeOf({ page }: DesktopRun): string {
  const { pathname, search } = new URL(page.url());
  return pathname + search;
}
