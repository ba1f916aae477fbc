import { mkdtemp, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { onTestFinished } from 'vitest';
import { localTarget, stageFiles } from '#scripts/build-desktop.ts';
import { launchOptions } from './browser.ts';
import type { DesktopRun } from './desktop/launch.ts';
import { launchOnChromium } from './desktop/on-chromium.ts';
import { launchOnElectron } from './desktop/on-electron.ts';

const WAIT_MS = 45_000;

export type RuntimeName = 'Chromium' | 'Electron';

interface Options {
  runtime?: RuntimeName;
  /** The window is as large as this, up to its default size. */
  screen?: { width: number; height: number };
  /** Off for a journey that only passes through an office: drawing one is slow. */
  has3d?: boolean;
}

/**
 * Installs the desktop application on a fresh computer, for the length of the running test:
 *
 *     const { page } = await (await installDesktop(await startApp())).start();
 */
export async function installDesktop(
  service: { origin: string; built: string },
  { runtime = 'Chromium', screen = { width: 1000, height: 720 }, has3d = true }: Options = {},
) {
  const folder = await mkdtemp(join(tmpdir(), 'velkari-desktop-'));
  const directory = join(folder, 'application');
  const userData = join(folder, 'user-data');
  const runs: DesktopRun[] = [];
  onTestFinished(async () => {
    await Promise.all(runs.map((run) => run.close()));
    await rm(folder, { recursive: true, force: true, maxRetries: 5 });
  });

  await stageFiles(service.built, directory);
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

/** The route that the window shows. Its origin differs between the runtimes. */
export function routeOf({ page }: DesktopRun): string {
  const { pathname, search } = new URL(page.url());
  return pathname + search;
}
