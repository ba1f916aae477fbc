/*
 * Implements the runtime without Electron. `LocalApplication` owns the instance lock, the page
 * server, the browser and its single window, and shares one `PageHandlers` with the shell. The
 * order matters: `prepare` settles the data folder, `claimSingleInstance` locks it, `whenReady`
 * starts server and browser, and only then can a window be adopted. Whether `quit`, `end` or the
 * browser's own exit comes first, the end goes through one abort signal, so the shutdown runs
 * once.
 */
import { EventEmitter } from 'node:events';
import type { Server } from 'node:net';
import { hostname, release } from 'node:os';
import { join } from 'node:path';
import { type Chromium, launchChromium } from './local/chromium.ts';
import { fetchDisplays } from './local/displays.ts';
import { claimInstance } from './local/instance-lock.ts';
import { NodeUpdater } from './local/node-updater.ts';
import { goesAhead } from './local/notices.ts';
import { PageHandlers } from './local/page-handlers.ts';
import { type PageServer, startPageServer } from './local/page-server.ts';
import type { RecordingSystem } from './local/recording-system.ts';
import { applySessionRules } from './local/session-rules.ts';
import { LocalWindow } from './local/window.ts';
import type {
  Application,
  ApplicationEvents,
  ApplicationInfo,
  Cipher,
  Identity,
  Runtime,
  WindowOptions,
} from './runtime.ts';
import { adaptUpdater } from './updater/adapt-updater.ts';

export interface LocalOptions {
  info: Pick<ApplicationInfo, 'version' | 'packaged' | 'directory' | 'args' | 'env'>;
  chromium: string;
  chromiumSwitches?: readonly string[];
  userData: string;
  system: RecordingSystem;
  /** Without one, as on a machine without a key ring, no session is stored. */
  cipher?: Cipher;
}

/**
 * Narrowed so that callers also reach `window`, `end` and `ended`.
 */
export interface LocalRuntime extends Runtime {
  app: LocalApplication;
}

/**
 * Rejects, so that no text can pass through unencrypted by mistake; callers are expected to ask
 * `isAvailable` first.
 */
const refuse = () => Promise.reject(new Error('This runtime has no key ring.'));
const NO_CIPHER: Cipher = { isAvailable: async () => false, encrypt: refuse, decrypt: refuse };

/** Runs the shell under Node, with an installed Chromium as its window. */
export function createLocalRuntime(options: LocalOptions): LocalRuntime {
  // One object for both sides: the shell registers its handlers on it as `pages`, and the
  // application answers the browser's requests from it. A copy would part the two.
  const handlers = new PageHandlers();
  const app = new LocalApplication(options, handlers);
  return {
    app,
    system: options.system,
    pages: Object.assign(handlers, {
      createWindow: (window: WindowOptions) => app.adoptWindow(window),
    }),
    cipher: options.cipher ?? NO_CIPHER,
    serviceFetch: (url, request) => {
      // Node's `fetch` refuses a stream as the body without `duplex`; for other bodies it changes
      // nothing.
      const init = { ...request, duplex: 'half' };
      return fetch(url, init);
    },
    createUpdater: () => adaptUpdater(new NodeUpdater(app)),
  };
}

class LocalApplication implements Application {
  readonly info: ApplicationInfo;
  readonly events = new EventEmitter<ApplicationEvents>();
  /** Resolves where a real runtime's process would end. */
  readonly ended: Promise<void>;
  readonly #options: LocalOptions;
  readonly #handlers: PageHandlers;
  /**
   * A signal aborts only once, however often `abort` is called, which is what keeps `#shutDown`
   * from running twice.
   */
  readonly #ending = new AbortController();
  #userData: string;
  #lock: Server | null = null;
  #server: PageServer | null = null;
  #chromium: Chromium | null = null;
  #window: LocalWindow | null = null;

  constructor(options: LocalOptions, handlers: PageHandlers) {
    const { platform, arch } = process;
    this.info = { ...options.info, platform, arch, osRelease: release(), hostName: hostname() };
    this.#options = options;
    this.#handlers = handlers;
    this.#userData = options.userData;
    this.ended = new Promise((resolve) => {
      // Resolving with the promise of `#shutDown` makes `ended` wait until everything is closed,
      // and reject if closing fails.
      this.#ending.signal.addEventListener('abort', () => resolve(this.#shutDown()));
    });
  }

  get window(): LocalWindow | null {
    return this.#window;
  }

  prepare({ userData }: Identity): void {
    // Without a folder of its own, the identity leaves the one from the options. Both the lock and
    // the browser profile depend on it, so this has to come before them.
    this.#userData = userData ?? this.#userData;
  }

  userData(): string {
    return this.#userData;
  }

  async claimSingleInstance(): Promise<boolean> {
    const onLaterStart = (args: string[]) => this.events.emit('second-start', args);
    // Null means that another process holds this folder. Otherwise the lock is kept until
    // shutdown, and later starts deliver their arguments through `onLaterStart`.
    this.#lock = await claimInstance(this.#userData, this.info.args, onLaterStart);
    return this.#lock !== null;
  }

  claimScheme(): void {
    // The system's links stay with an installed application; here they come as arguments.
  }

  async whenReady(): Promise<void> {
    const { chromium: executable, chromiumSwitches: switches = [], system } = this.#options;
    const profile = join(this.#userData, 'chromium');
    // The server comes first because the browser is launched with it. Handlers are consulted at
    // each request, so they may still be registered after this.
    this.#server = await startPageServer((request) => this.#handlers.answer(request));
    this.#chromium = await launchChromium({ executable, profile, switches }, this.#server);
    // The displays are asked of the running browser, so `system` does not have them before this
    // point.
    system.connectedDisplays = await fetchDisplays(this.#chromium);
    // The browser has this one window, and there is no tray to come back from.
    void this.#chromium.ended.then(() => this.end());
  }

  adoptWindow(options: WindowOptions): LocalWindow {
    const chromium = this.#chromium;
    // `#window` is never reset, so a second window is refused even after the first has closed.
    if (!chromium || this.#window)
      throw new Error('This runtime has one window, once it is ready.');
    const handlers = this.#handlers;
    // `guard` has to be called before the window is adopted, because the rules are handed to the
    // browser here.
    if (handlers.rules) applySessionRules(chromium, handlers.rules).catch(console.error);
    this.#window = new LocalWindow({ chromium, handlers, system: this.#options.system }, options);
    // Sent before the caller receives the window, as in Electron, so that listeners are attached
    // by then.
    this.events.emit('contents-created', this.#window.contents);
    return this.#window;
  }

  quit(): void {
    if (!goesAhead((notice) => this.events.emit('before-quit', notice))) return;
    // The window is asked only if no listener objected to `before-quit`; with no window there is
    // nobody left to ask.
    if (this.#window?.mayClose() ?? true) void this.end();
  }

  /** Ends without asking anybody. */
  end(): Promise<void> {
    // Closing the browser during shutdown leads back here through its `ended`; the second abort
    // does nothing, and the same promise is returned.
    this.#ending.abort();
    return this.ended;
  }

  async #shutDown(): Promise<void> {
    // The browser goes first, while the server can still answer it. The lock goes last, so that no
    // later start takes the folder while the browser is using the profile. Whatever was not
    // started yet is skipped.
    await this.#chromium?.close();
    this.events.emit('will-quit');
    this.#server?.close();
    this.#lock?.close();
  }
}
