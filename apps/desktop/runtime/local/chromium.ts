import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { join } from 'node:path';
import type { Readable, Writable } from 'node:stream';
import { readRecord, writeAtomically } from '#desktop/main/files.ts';
import { LOCAL_HOST, LOCAL_ORIGIN } from './addresses.ts';
import { DevToolsPipe, type DevToolsSession } from './devtools.ts';
import type { PageServer } from './page-server.ts';

const CLOSE_WITHIN_MS = 5000;
const KEPT_OUTPUT_LENGTH = 1000;

const QUIET_BROWSER = [
  '--no-first-run',
  '--no-default-browser-check',
  '--disable-background-networking',
  '--disable-component-update',
  '--disable-sync',
  '--disable-extensions',
  '--disable-features=Translate,BackForwardCache',
  '--hide-crash-restore-bubble',
  // Takes the warning bar about these switches away.
  '--test-type',
];

/** Chromium, and Electron with it, refuses to run as root with its sandbox on. */
export const ROOT_SWITCHES = process.getuid?.() === 0 ? ['--no-sandbox'] : [];

/** Lets the office be drawn where there is no graphics card; one that is there is still used. */
export const SOFTWARE_3D = '--enable-unsafe-swiftshader';

export interface ChromiumOptions {
  executable: string;
  profile: string;
  switches: readonly string[];
}

export interface TargetInfo {
  targetId: string;
  type: string;
  url: string;
}

export interface Chromium {
  browser: DevToolsSession;
  page: DevToolsSession;
  /** Also the id of the page's main frame. */
  targetId: string;
  ended: Promise<unknown>;
  close(): Promise<void>;
}

/** Starts the browser with one window without tabs, and gives it the pass to the page server. */
export async function launchChromium(options: ChromiumOptions, server: PageServer) {
  keepFromOfferingPasswords(options.profile);
  const child = spawn(options.executable, commandLine(options, server.port), {
    stdio: ['ignore', 'ignore', 'pipe', 'pipe', 'pipe'],
    // Ctrl+C shall reach the shell alone. The browser ends by itself when the pipe closes.
    detached: true,
  });
  let output = '';
  child.stderr?.on('data', (text) => {
    output = (output + text).slice(-KEPT_OUTPUT_LENGTH);
  });
  await once(child, 'spawn');
  const ended = once(child, 'exit');
  const pipe = new DevToolsPipe(child.stdio[3] as Writable, child.stdio[4] as Readable);
  const browser = pipe.session();

  async function close(): Promise<void> {
    const impatience = setTimeout(() => child.kill('SIGKILL'), CLOSE_WITHIN_MS);
    await Promise.allSettled([browser.send('Browser.close'), ended]);
    clearTimeout(impatience);
  }

  try {
    const cookie = { ...server.pass, url: LOCAL_ORIGIN, httpOnly: true, sameSite: 'Strict' };
    const { targetId, sessionId } = await attachToWindow(browser);
    await browser.send('Storage.setCookies', { cookies: [cookie] });
    return { browser, page: pipe.session(sessionId), targetId, ended, close } satisfies Chromium;
  } catch (cause) {
    await close();
    throw new Error(`Chromium did not start.\n${output}`, { cause });
  }
}

/** There is a preference for this, and no switch. */
function keepFromOfferingPasswords(profile: string): void {
  const file = join(profile, 'Default/Preferences');
  const kept = readRecord(file, () => console.warn('The window’s preferences start afresh.'));
  writeAtomically(file, JSON.stringify({ ...kept, credentials_enable_service: false }));
}

function commandLine({ profile, switches }: ChromiumOptions, port: number): string[] {
  return [
    `--app=${LOCAL_ORIGIN}/`,
    `--user-data-dir=${profile}`,
    `--host-resolver-rules=MAP ${LOCAL_HOST}:80 127.0.0.1:${port}`,
    '--remote-debugging-pipe',
    ...QUIET_BROWSER,
    ...ROOT_SWITCHES,
    SOFTWARE_3D,
    ...switches,
  ];
}

async function attachToWindow(browser: DevToolsSession) {
  const targetId = await new Promise<string>((resolve, reject) => {
    browser.on<{ targetInfo: TargetInfo }>('Target.targetCreated', ({ targetInfo }) => {
      if (targetInfo.type === 'page') resolve(targetInfo.targetId);
    });
    browser.send('Target.setDiscoverTargets', { discover: true }).catch(reject);
  });
  const { sessionId } = await browser.send<{ sessionId: string }>('Target.attachToTarget', {
    targetId,
    flatten: true,
  });
  return { targetId, sessionId };
}
