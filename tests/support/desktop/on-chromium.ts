/*
 * Starts the desktop application on a local runtime and hands back a `DesktopRun` for it. The
 * start must come before the window is looked up, as the port is read from the user data
 * directory. From then on `app` answers for visibility, quitting and ending, the Playwright page
 * takes the close button, and `system` holds the opened addresses.
 */
import { readFile } from 'node:fs/promises';
import { join } from 'node:path';
import { chromium } from 'playwright';
import { startDesktop } from '#desktop/main/start.ts';
import { RecordingSystem } from '#desktop/runtime/local/recording-system.ts';
import { createLocalRuntime } from '#desktop/runtime/local.ts';
import { testCipher } from '#desktop/testing/test-cipher.ts';
import { PROJECT } from '#scripts/build-desktop.ts';
import { findChromium } from '#scripts/find-chromium.js';
import type { DesktopRun, Launch } from './launch.ts';

/** The shell runs in the test's process; Playwright joins its window through a debugging port. */
export async function launchOnChromium(launch: Launch): Promise<DesktopRun> {
  const { target, directory, userData, env, switches } = launch;
  const system = new RecordingSystem();
  // Called again by `startAgain`, so that a second start shares `userData` and `system` with the
  // first and differs in its arguments alone.
  const createRuntime = (args: string[]) =>
    createLocalRuntime({
      info: { version: PROJECT.version, packaged: true, directory, args, env },
      chromium: findChromium() ?? 'chromium',
      chromiumSwitches: ['--headless', '--remote-debugging-port=0', ...switches],
      cipher: testCipher,
      userData,
      system,
    });

  const runtime = createRuntime(launch.args);
  const { app } = runtime;
  let hasEnded = false;
  // Turns the promise into a flag that `hasEnded` can read at once; hooked up before the start, so
  // that an early end counts too.
  void app.ended.then(() => {
    hasEnded = true;
  });
  await startDesktop(runtime, target);
  const page = await joinWindow(userData);
  return {
    page,
    async evaluate(expression) {
      // Connects anew for each call, and so does not rest on the `page` joined at the start.
      return (await joinWindow(userData)).evaluate(expression);
    },
    opened: async () => system.opened,
    isVisible: async () => app.window?.state().isVisible ?? false,
    pressCloseButton: () => page.close({ runBeforeUnload: true }),
    requestQuit: async () => app.quit(),
    hasEnded: () => hasEnded,
    async startAgain(args) {
      const second = createRuntime(args);
      await startDesktop(second, target);
      await second.app.ended;
    },
    close: () => app.end(),
  };
}

async function joinWindow(userData: string) {
  // Given port 0, Chromium picks a free one and writes it on the first line of this file.
  const [port] = (await readFile(join(userData, 'chromium/DevToolsActivePort'), 'utf8')).split(
    '\n',
  );
  const browser = await chromium.connectOverCDP(`http://127.0.0.1:${port}`);
  const page = browser.contexts()[0]?.pages()[0];
  if (!page) throw new Error('The desktop application has no window.');
  // Unless somebody listens, Playwright answers dialogs itself, ahead of the runtime.
  page.context().on('dialog', () => undefined);
  return page;
}
