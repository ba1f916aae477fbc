/*
 * Plays the application and its window in memory, with fields and lists to read afterwards.
 * `createWindow` makes the window and announces its contents. `quit` asks the 'before-quit'
 * listeners and then has the window ask its 'close' listeners; either can stop it, and 'will-quit'
 * follows only if neither does.
 */
import { EventEmitter } from 'node:events';
import type { DesktopEvent } from '#contracts/desktop/desktop.ts';
import { goesAhead } from '#desktop/runtime/local/notices.ts';
import type {
  Application,
  ApplicationEvents,
  ApplicationInfo,
  ContentsEvents,
  RuntimeWindow,
  WindowEvents,
  WindowOptions,
  WindowState,
} from '#desktop/runtime/runtime.ts';

/** A window without a page: it keeps what is sent to it. */
export class RecordingWindow implements RuntimeWindow {
  readonly events = new EventEmitter<WindowEvents>();
  readonly options: WindowOptions;
  readonly facts: WindowState;
  readonly sent: DesktopEvent[] = [];
  readonly loads: string[] = [];
  readonly contents = {
    events: new EventEmitter<ContentsEvents>(),
    // Loads and reloads share one list, so their order can be read from it.
    load: (url: string) => this.loads.push(url),
    reload: () => this.loads.push('reload'),
    send: (_channel: string, event: unknown) => this.sent.push(event as DesktopEvent),
  };
  overlay: [file: string | null, description: string] | null = null;
  timesCentred = 0;

  constructor(options: WindowOptions) {
    this.options = options;
    // Each missing coordinate becomes 0 by itself: a y of 40 without an x gives 0, 40.
    const { x = 0, y = 0, width, height } = options.bounds;
    this.facts = {
      bounds: { x, y, width, height },
      normalBounds: { x, y, width, height },
      isVisible: false,
      isFocused: false,
      isMinimized: false,
      isMaximized: false,
      isFullscreen: options.fullscreen,
    };
  }

  /**
   * Hands out the live object, so a state read earlier changes with the window.
   */
  state = () => this.facts;
  /**
   * Raises no notice, unlike `show()`.
   */
  hide = () => Object.assign(this.facts, { isVisible: false, isFocused: false });
  focus = () => Object.assign(this.facts, { isFocused: true });
  restore = () => Object.assign(this.facts, { isMinimized: false });
  // As on the real runtime, this also shows the window.
  maximize = () => Object.assign(this.facts, { isMaximized: true, isVisible: true });
  enterFullscreen = () => Object.assign(this.facts, { isFullscreen: true });
  center = () => this.timesCentred++;

  show(): void {
    this.facts.isVisible = true;
    this.events.emit('notice', 'shown');
  }

  setOverlayIcon(file: string | null, description: string): void {
    this.overlay = [file, description];
  }

  /**
   * Tells whether the listeners let it close; 'closed' is raised only if they did.
   */
  close(): boolean {
    const closes = goesAhead((notice) => this.events.emit('close', notice));
    if (closes) this.events.emit('closed');
    return closes;
  }
}

export class RecordingApplication implements Application {
  readonly events = new EventEmitter<ApplicationEvents>();
  readonly info: ApplicationInfo;
  readonly userData: () => string;
  window: RecordingWindow | null = null;
  hasQuit = false;

  constructor(info: ApplicationInfo, userData: string) {
    this.info = info;
    this.userData = () => userData;
  }

  prepare = () => undefined;
  claimScheme = () => undefined;
  claimSingleInstance = async () => true;
  whenReady = async () => undefined;

  createWindow(options: WindowOptions): RecordingWindow {
    this.window = new RecordingWindow(options);
    // `window` is set by now, so listeners can already reach it.
    this.events.emit('contents-created', this.window.contents);
    return this.window;
  }

  quit(): void {
    // Once it has quit, nobody is asked again.
    if (this.hasQuit || !goesAhead((notice) => this.events.emit('before-quit', notice))) return;
    // Compared with false because without a window the result is undefined, which must not stop
    // the quitting.
    if (this.window?.close() === false) return;
    this.hasQuit = true;
    this.events.emit('will-quit');
  }
}
