/*
 * Owns the application's window: builds it from the remembered bounds, brings it forward and
 * carries events to and from its page. create stores the new window, starts the tracking of its
 * shape and attaches the listeners before it loads the page. The other methods reach the window
 * through #window, which is null before the first create and again after 'closed'; show then
 * builds a new one.
 */
import { EventEmitter } from 'node:events';
import { IPC } from '#contracts/desktop/bridge.ts';
import { type AppInfo, DESKTOP_APP_ORIGIN, type DesktopEvent } from '#contracts/desktop/desktop.ts';
import { infoArgument } from '#desktop/bridge/info-argument.ts';
import { type BuildTarget, testSwitches } from '#desktop/main/build-target.ts';
import {
  HIDDEN_ARG,
  PRODUCT_NAME,
  resourceFile,
  systemAudioShareSupported,
} from '#desktop/main/platform.ts';
import type { StateStore } from '#desktop/main/state-file.ts';
import type {
  PageContents,
  Refusable,
  Runtime,
  RuntimeWindow,
  WindowOptions,
} from '#desktop/runtime/runtime.ts';
import { initialBounds, MINIMUM_SIZE, type WindowBounds } from './bounds.ts';
import { trackWindowState } from './track-state.ts';

const BACKGROUND = { dark: '#0f1115', light: '#f6f7f9' };

/** The one window of the application, and the way to its page. */
export class MainWindow {
  /**
   * This emitter outlives each window, so a listener attached once also hears windows created
   * later.
   */
  readonly events = new EventEmitter<{ close: [Refusable]; 'page-gone': [reason: string] }>();
  /** Whether this window's page has reported that it listens. A reload does not take it back. */
  isPageReady = false;
  readonly #runtime: Runtime;
  readonly #target: BuildTarget;
  readonly #store: StateStore;
  #window: RuntimeWindow | null = null;

  constructor(runtime: Runtime, target: BuildTarget, store: StateStore) {
    this.#runtime = runtime;
    this.#target = target;
    this.#store = store;
  }

  get current(): RuntimeWindow | null {
    return this.#window;
  }

  /**
   * Without a window the left side is undefined, so even null contents do not match.
   */
  holds(contents: PageContents | null): boolean {
    return this.#window?.contents === contents;
  }

  /** Without a window the event is dropped. */
  emit(event: DesktopEvent): void {
    this.#window?.contents.send(IPC.event, event);
  }

  show(): void {
    const window = this.#window;
    if (!window) {
      this.create();
      return;
    }
    if (window.state().isMinimized) window.restore();
    window.show();
    window.focus();
  }

  create(): void {
    const { pages, system } = this.#runtime;
    const bounds = initialBounds(this.#store.window(), system.displays());
    const window = pages.createWindow(this.#options(bounds));
    // Set before the page is loaded, so that emit and holds already find the window when the page
    // starts to talk.
    this.#window = window;
    this.isPageReady = false;
    trackWindowState(window, system, (latest) => this.#store.setWindow(latest));

    // Once only: a later 'ready-to-show' must not force the window back into its remembered shape.
    window.events.once('ready-to-show', () => this.#reveal(window, bounds));
    window.events.on('notice', (state) => this.emit({ type: 'window', state }));
    window.events.on('close', (notice) => this.events.emit('close', notice));
    // Dropping the reference makes emit discard events and lets show create a fresh window.
    window.events.once('closed', () => {
      this.#window = null;
      this.isPageReady = false;
    });
    window.contents.events.on('gone', (reason) => this.events.emit('page-gone', reason));
    window.contents.load(`${DESKTOP_APP_ORIGIN}/`);
  }

  /**
   * Runs when the first page is ready to be drawn. After a hidden start the window stays out of
   * sight unless something has already shown it; in that case it is shaped and shown like any
   * other.
   */
  #reveal(window: RuntimeWindow, { maximized, fullscreen }: WindowBounds): void {
    const { app, system } = this.#runtime;
    const takeShape = () => {
      if (maximized) window.maximize();
      if (fullscreen) window.enterFullscreen();
    };
    const startedHidden = app.info.args.includes(HIDDEN_ARG) || system.wasOpenedAtLogin();
    if (startedHidden && !window.state().isVisible) {
      // Maximising shows a window, so a hidden one takes its shape when it is first wanted.
      window.events.once('notice', takeShape);
      return;
    }
    takeShape();
    window.show();
    // A window can still be minimised after show, and is then restored.
    if (window.state().isMinimized) window.restore();
  }

  /**
   * A packaged build has developer tools only when the environment variable is exactly '1'; others
   * have them regardless.
   */
  #options({ x, y, width, height, fullscreen }: WindowBounds): WindowOptions {
    const { app, system } = this.#runtime;
    const { platform, packaged, env } = app.info;
    return {
      bounds: { x, y, width, height },
      minimumSize: MINIMUM_SIZE,
      fullscreen,
      title: PRODUCT_NAME,
      backgroundColour: system.prefersDarkColours() ? BACKGROUND.dark : BACKGROUND.light,
      iconFile: resourceFile(app.info, 'icon.png'),
      showsMenuBar: platform === 'darwin',
      hasDevTools: !packaged || env.VELKARI_DEVTOOLS === '1',
      throttlesInBackground: testSwitches(this.#target, env).throttlesInBackground,
      pageArgument: infoArgument(this.#appInfo()),
    };
  }

  /**
   * The settings are read when the window is created, so a later change of channel or renderer
   * reaches pageArgument with the next window and not with a reload.
   */
  #appInfo(): AppInfo {
    const { version, platform, arch, packaged, osRelease } = this.#runtime.app.info;
    const { updateChannel, renderer } = this.#store.settings();
    return {
      version,
      platform,
      arch,
      channel: updateChannel,
      target: this.#target.kind,
      remoteOrigin: this.#target.remote,
      packaged,
      systemAudioShare: systemAudioShareSupported(platform, osRelease),
      renderer,
    };
  }
}
