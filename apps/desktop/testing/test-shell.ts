/*
 * Starts the desktop shell inside a test, over a recording application and system, and returns
 * handles with which the test acts as the page. startShell stops the clock, builds the runtime,
 * waits for startDesktop and then reports the window as ready. What the page asks goes through the
 * PageHandlers that the shell was given, and what the shell asks of the service ends in the
 * network function, which refuses unless the test gives one.
 */
import { mkdirSync, mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { dirname, join } from 'node:path';
import { onTestFinished, vi } from 'vitest';
import { IPC } from '#contracts/desktop/bridge.ts';
import { DESKTOP_APP_ORIGIN, type DesktopEvent } from '#contracts/desktop/desktop.ts';
import type { BuildTarget } from '#desktop/main/build-target.ts';
import { startDesktop } from '#desktop/main/start.ts';
import { NodeUpdater } from '#desktop/runtime/local/node-updater.ts';
import { PageHandlers } from '#desktop/runtime/local/page-handlers.ts';
import { RecordingSystem } from '#desktop/runtime/local/recording-system.ts';
import type { ApplicationInfo, Cipher, Sender } from '#desktop/runtime/runtime.ts';
import { adaptUpdater } from '#desktop/runtime/updater/adapt-updater.ts';
import { RecordingApplication } from './recording-runtime.ts';
import { testCipher } from './test-cipher.ts';

export const REMOTE = 'https://service.example';

const TEST_TARGET: BuildTarget = {
  kind: 'production',
  remote: REMOTE,
  publicContent: 'https://assets.example',
  connect: [],
  updateFeed: '',
  updatePublicKey: '',
};

export type Network = (request: Request) => Response | Promise<Response>;
export type TestShell = Awaited<ReturnType<typeof startShell>>;

export interface ShellOptions {
  info?: Partial<ApplicationInfo>;
  target?: Partial<BuildTarget>;
  /** Both the user data and the application's files. Give the same again for a restart. */
  folder?: string;
  network?: Network;
  cipher?: Cipher;
  languages?: string[];
}

/** A folder for the length of the test, with these files in it. */
export function folderWith(files: Record<string, string> = {}): string {
  const folder = mkdtempSync(join(tmpdir(), 'velkari-shell-'));
  onTestFinished(() => rmSync(folder, { recursive: true, force: true }));
  for (const [name, content] of Object.entries(files)) {
    // Names may hold subfolders: 'logs/main.log' first needs the folder 'logs'.
    mkdirSync(dirname(join(folder, name)), { recursive: true });
    writeFileSync(join(folder, name), content);
  }
  return folder;
}

/** From here on the test moves timers and date, with `vi.advanceTimersByTime`. */
export function stopTheClock(): void {
  // A test may stop the clock itself before startShell does. The early return leaves those timers
  // as they are and registers the restore once.
  if (vi.isFakeTimers()) return;
  // What is not named here stays real, such as setImmediate and process.nextTick, so file access
  // and promises still settle while the clock stands.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'setInterval', 'Date'] });
  onTestFinished(() => void vi.useRealTimers());
}

export const offline: Network = () => Promise.reject(new Error('ECONNREFUSED'));

/** The whole shell, started over a runtime without a screen. The test plays page and system. */
export async function startShell(options: ShellOptions = {}) {
  stopTheClock();
  // folderWith runs just when no folder is given. A folder passed in is not registered for removal
  // here, which lets a second shell find what the first one left.
  const { folder = folderWith(), network = offline, cipher = testCipher } = options;
  const app = new RecordingApplication({ ...machineIn(folder), ...options.info }, folder);
  const system = new RecordingSystem();
  system.languages = options.languages ?? ['en-GB'];
  const workArea = { x: 0, y: 0, width: 1920, height: 1040 };
  system.connectedDisplays = [{ id: 1, isPrimary: true, workArea }];
  // Object.assign below adds createWindow to this same object, so the shell's pages and the
  // handlers that call and fetch look into are one.
  const handlers = new PageHandlers();

  await startDesktop(
    {
      app,
      system,
      cipher,
      pages: Object.assign(handlers, { createWindow: app.createWindow.bind(app) }),
      serviceFetch: async (url, init) => network(requestOf(url, init)),
      createUpdater: () => adaptUpdater(new NodeUpdater(app)),
    },
    { ...TEST_TARGET, ...options.target },
  );
  const { window } = app;
  if (!window) throw new Error('The shell has made no window.');
  // Without a screen nothing is painted, so the test emits the event itself.
  window.events.emit('ready-to-show');

  const sender: Sender = {
    contents: window.contents,
    isMainFrame: true,
    frameUrl: 'app://velkari/',
  };
  return {
    app,
    system,
    window,
    handlers,
    folder,
    sender,
    /** Through the bridge, as the page. */
    async call(key: keyof typeof IPC, ...args: unknown[]) {
      // Looks among the requests first, then the messages. A channel with no handler in either
      // gives undefined instead of an error.
      return (handlers.requests.get(IPC[key]) ?? handlers.messages.get(IPC[key]))?.(sender, args);
    },
    fetch: (path: string, init: RequestInit = {}) =>
      handlers.answer(requestOf(DESKTOP_APP_ORIGIN + path, init)),
    heard: <Type extends DesktopEvent['type']>(type: Type) =>
      window.sent.filter((event): event is DesktopEvent & { type: Type } => event.type === type),
    log: () => readFileSync(join(folder, 'logs/main.log'), 'utf8'),
  };
}

function requestOf(url: string, init: RequestInit): Request {
  // Node refuses a Request with a stream as its body unless duplex is 'half'. Going through a
  // variable avoids the check that rejects unknown properties in a literal.
  const streaming = { ...init, duplex: 'half' };
  return new Request(url, streaming);
}

function machineIn(directory: string): ApplicationInfo {
  return {
    version: '1.4.0',
    platform: 'linux',
    osRelease: '6.1.0',
    arch: 'x64',
    hostName: 'desk',
    packaged: true,
    directory,
    args: [],
    env: {},
  };
}
