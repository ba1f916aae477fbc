/*
 * Runs the desktop application on this machine against a local service. It settles on a service
 * first, the one that `localTarget` finds at the port or one started here, then stages the web
 * build in a folder and hands that to Electron, or to an installed Chromium when `--chromium` is
 * given or Electron cannot be had. The order matters, because `startOwnService` empties the folder
 * that `stageFiles` fills. Both runners share `target`, `directory` and `env`, and their result
 * becomes the exit code.
 */
import { spawn, spawnSync } from 'node:child_process';
import { once } from 'node:events';
import { rm } from 'node:fs/promises';
import { join } from 'node:path';
import type { BuildTarget } from '#desktop/main/build-target.ts';
import { startDesktop } from '#desktop/main/start.ts';
import { ROOT_SWITCHES, SOFTWARE_3D } from '#desktop/runtime/local/chromium.ts';
import { RecordingSystem } from '#desktop/runtime/local/recording-system.ts';
import { createLocalRuntime } from '#desktop/runtime/local.ts';
import {
  bundleForElectron,
  ELECTRON_PACKAGE,
  findElectron,
  localTarget,
  PROJECT,
  stageFiles,
} from './build-desktop.ts';
import { buildWeb } from './build-web.ts';
import { findChromium } from './find-chromium.js';
import { startLocalService, stopWith } from './local-service.ts';
import { DATA_DIRECTORY, PORT } from './settings.ts';

const DOWNLOAD_WITHIN_MS = 5 * 60_000;
/**
 * By `process.platform`: the command, then the arguments that go before the address. Other
 * platforms fall back to `xdg-open`.
 */
const OPENERS: Record<string, [string, ...string[]]> = {
  darwin: ['open'],
  win32: ['rundll32', 'url.dll,FileProtocolHandler'],
};
const NO_DISPLAY = `The desktop application needs a display, and this session has none.
\`npm start\` serves Velkari to a browser; \`xvfb-run npm run desktop\` runs it unseen.`;
const CHROMIUM_LIMITS = `
Velkari runs on an installed Chromium, in place of Electron. There it has no tray, menus, system
notifications, login item or key ring (you sign in at each start), takes velkari:// links only as
arguments and installs no update. Closing the window minimises it; quit with Ctrl+C here.
`;

class SystemWithBrowser extends RecordingSystem {
  override async openExternal(url: string): Promise<void> {
    const [command, ...args] = OPENERS[process.platform] ?? ['xdg-open'];
    // Waits until the opener has started, not until it ends. A command that cannot be started
    // makes `once` reject, through the child's `error` event.
    await once(spawn(command, [...args, url], { stdio: 'ignore', detached: true }), 'spawn');
  }
}

const args = process.argv.slice(2);
const directory = join(DATA_DIRECTORY, 'desktop/application');
const userData = join(DATA_DIRECTORY, 'desktop/user-data');
const env = { ...process.env, VELKARI_USER_DATA: userData, VELKARI_OPEN_LOCAL_SERVICE: '1' };

if (!hasDisplay()) stopWith(NO_DISPLAY);
const target = await localTarget(`http://localhost:${PORT}`).catch(startOwnService);
await stageFiles(await buildWeb(), directory);
const electron = args.includes('--chromium') ? undefined : obtainElectron();
// A service started by `startOwnService` lives in this process, so this exit ends it together with
// the application.
process.exit(await (electron ? runOnElectron(electron) : runOnChromium()));

function hasDisplay(): boolean {
  // Only Linux is tested: an X11 or Wayland session sets one of these variables, and an empty
  // value counts as none.
  const { DISPLAY, WAYLAND_DISPLAY } = process.env;
  return process.platform !== 'linux' || Boolean(DISPLAY || WAYLAND_DISPLAY);
}

/** No service means no application either: the files of earlier builds can go. */
async function startOwnService(): Promise<BuildTarget> {
  const { origin } = await startLocalService();
  await rm(directory, { recursive: true, force: true });
  // Takes the origin that the server reports, not `PORT`, which may be 0 and then names no fixed
  // port.
  return localTarget(origin);
}

function obtainElectron(): string | undefined {
  if (findElectron()) return findElectron();
  console.log('\nDownloading Electron, once. `npm run desktop -- --chromium` does without.');
  const installer = join(ELECTRON_PACKAGE, 'install.js');
  // A download that runs out of time has a null status, which counts as failure too. The search
  // below decides the result: undefined sends the caller on to Chromium.
  const { status } = spawnSync(process.execPath, [installer], { timeout: DOWNLOAD_WITHIN_MS });
  if (status !== 0) console.log('It could not be had; `npx install-electron` tells why.');
  return findElectron();
}

async function runOnElectron(executable: string): Promise<number> {
  await bundleForElectron(target, directory);
  console.log('\nVelkari runs on Electron.');
  const child = spawn(executable, [directory, ...ROOT_SWITCHES, SOFTWARE_3D, ...args], {
    stdio: 'inherit',
    env,
  });
  // A child that a signal ended has a null status. After Ctrl+C (SIGINT) no failure is printed,
  // but the result is still 1.
  const [status, signal] = await once(child, 'exit');
  if (status !== 0 && signal !== 'SIGINT') {
    console.error('Electron has failed. `npm run desktop -- --chromium` does without it.');
  }
  return status ?? 1;
}

async function runOnChromium(): Promise<number> {
  const chromium =
    findChromium() ??
    stopWith('Install Chrome or Chromium, or name its program in VELKARI_CHROMIUM.');
  const runtime = createLocalRuntime({
    info: { version: PROJECT.version, packaged: false, directory, args, env },
    system: new SystemWithBrowser(),
    chromium,
    userData,
  });
  const isFirst = await startDesktop(runtime, target).catch((failure: Error) =>
    stopWith(failure.message),
  );
  console.log(isFirst ? CHROMIUM_LIMITS : 'Velkari is running already, and comes forward.');
  // Once: a second Ctrl+C ends the process without asking the page.
  for (const signal of ['SIGINT', 'SIGTERM']) process.once(signal, () => runtime.app.quit());
  // The runtime was created in this process, not in a child, so without this wait the
  // `process.exit` at the top would cut it off.
  await runtime.app.ended;
  return 0;
}
