import type { Refusable, Runtime } from '#desktop/runtime/runtime.ts';
import type { Log } from './log.ts';
import type { MeetingWatch } from './meeting-watch.ts';
import { inSystemLanguage, type Label, PRODUCT_NAME } from './platform.ts';
import type { StateStore } from './state-file.ts';
import type { MainWindow } from './window/main-window.ts';

const SILENT_PAGE_MS = 2500;
const CRASH_RELOAD_MS = 1000;

const STILL_RUNNING: Label = [
  'Velkari keeps running in the background. Quit it from the tray icon.',
  'ما زال Velkari يعمل في الخلفية. يمكنك إنهاؤه من أيقونة شريط المهام.',
];

interface Parts {
  runtime: Runtime;
  window: MainWindow;
  meeting: MeetingWatch;
  store: StateStore;
  log: Log;
}

/** Decides what a quit request, the close button and a crashed page lead to. */
export class Quitting {
  readonly #parts: Parts;
  #stage: 'running' | 'quit-allowed' | 'quitting' = 'running';
  #hasToldOfBackground = false;
  /** Runs while a page has not answered whether the application may quit. */
  #silence: NodeJS.Timeout | undefined;

  constructor(parts: Parts) {
    this.#parts = parts;
    const { runtime, window, meeting, store } = parts;
    const { app } = runtime;
    app.events.on('before-quit', (notice) => this.#beforeQuit(notice));
    app.events.on('will-quit', () => meeting.setActive(false));
    app.events.on('all-windows-closed', () => {
      if (store.settings().closeBehavior === 'quit') app.quit();
    });
    window.events.on('close', (notice) => this.#beforeClose(notice));
    window.events.on('page-gone', (reason) => this.#recover(reason));
  }

  /** The next quit request passes without asking the page. */
  allowQuit(): void {
    if (this.#stage === 'running') this.#stage = 'quit-allowed';
  }

  confirmQuit(): void {
    this.allowQuit();
    this.#parts.runtime.app.quit();
  }

  /** The page asks the person, who may take their time. Whoever stays asks to quit anew. */
  hold(): void {
    clearTimeout(this.#silence);
    this.#silence = undefined;
    this.#parts.window.show();
  }

  /** The page gets its say, to leave its calls in good order or to ask the person. */
  #beforeQuit(notice: Refusable): void {
    const { window, meeting } = this.#parts;
    if (this.#stage !== 'running' || !window.isPageReady) {
      this.#stage = 'quitting';
      return;
    }
    notice.preventDefault();
    if (meeting.isActive) window.show();
    window.emit({ type: 'quit-requested', inMeeting: meeting.isActive });
    if (meeting.isActive) return;
    this.#silence ??= setTimeout(() => {
      if (this.#stage === 'running') this.confirmQuit();
    }, SILENT_PAGE_MS);
  }

  #beforeClose(notice: Refusable): void {
    if (this.#stage === 'quitting') return;
    const { runtime, window, store } = this.#parts;
    notice.preventDefault();
    if (store.settings().closeBehavior === 'quit') {
      // Not from within this notice: the quit closes the same window again.
      queueMicrotask(() => runtime.app.quit());
      return;
    }
    window.current?.hide();
    this.#tellOfBackgroundOnce();
  }

  #tellOfBackgroundOnce(): void {
    const { app, system } = this.#parts.runtime;
    if (this.#hasToldOfBackground || app.info.platform === 'darwin' || !system.canNotify()) return;
    this.#hasToldOfBackground = true;
    const body = inSystemLanguage(system, STILL_RUNNING);
    system.notify({ title: PRODUCT_NAME, body, silent: true });
  }

  #recover(reason: string): void {
    const { window, meeting, log } = this.#parts;
    // Nobody is left to end it, and a quit would wait for that page's word without a limit.
    meeting.setActive(false);
    if (reason === 'clean-exit' || this.#stage === 'quitting') return;
    log.error('renderer', 'crashed; reloading', { reason });
    setTimeout(() => window.current?.contents.reload(), CRASH_RELOAD_MS);
  }
}
