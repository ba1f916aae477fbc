/*
 * Bundles the application, launches it as a process of its own and steers it by code evaluated in
 * Electron's main process. Opened addresses gather in a global there, while the end is read from
 * the child process itself. A second start spawns the same command without Playwright.
 */
import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { _electron } from 'playwright';
import { ROOT_SWITCHES } from '#desktop/runtime/local/chromium.ts';
import { bundleForElectron, findElectron } from '#scripts/build-desktop.ts';
import type { DesktopRun, Launch } from './launch.ts';

declare global {
  /** In Electron's process, in place of the system's browser. */
  var openedAddresses: string[];
}

export async function launchOnElectron(launch: Launch): Promise<DesktopRun> {
  const { target, directory, switches } = launch;
  await bundleForElectron(target, directory);
  const executablePath = findElectron() ?? 'electron';
  const env = { ...(process.env as Record<string, string>), ...launch.env };
  const command = [directory, ...switches, ...ROOT_SWITCHES];
  const app = await _electron.launch({ executablePath, args: [...command, ...launch.args], env });
  const child = app.process();
  // A process killed by a signal keeps a null `exitCode`, so both are asked.
  const hasEnded = () => child.exitCode !== null || child.signalCode !== null;

  await app.evaluate(({ shell }) => {
    globalThis.openedAddresses = [];
    shell.openExternal = async (url) => void globalThis.openedAddresses.push(url);
  });
  const page = await app.firstWindow();
  const window = await app.browserWindow(page);
  return {
    page,
    evaluate: (expression) =>
      window.evaluate(({ webContents }, code) => webContents.executeJavaScript(code), expression),
    opened: () => app.evaluate(() => globalThis.openedAddresses),
    isVisible: () => window.evaluate((own) => own.isVisible()),
    pressCloseButton: () => window.evaluate((own) => own.close()),
    // Put off until this call has returned, since quitting at once could cut off the reply.
    requestQuit: () => app.evaluate((electron) => void setImmediate(() => electron.app.quit())),
    hasEnded,
    async startAgain(args) {
      await once(spawn(executablePath, [...command, ...args], { env, stdio: 'ignore' }), 'exit');
    },
    async close() {
      // The listener is attached before the kill; after an earlier exit the event would never
      // come, hence the check.
      if (!hasEnded()) await Promise.all([once(child, 'exit'), child.kill('SIGKILL')]);
    },
  };
}
