/*
 * Opens a `BrowserWindow` and presents it as the runtime's window. `openWindow` fixes how the page
 * is isolated and takes size, looks and throttling from the options; the window stays hidden until
 * the caller shows it, for which `ready-to-show` is the sign. `adaptWindow` passes calls on to the
 * window, while `windowEvents` folds Electron's many events into a few.
 */
import { EventEmitter } from 'node:events';
import { join } from 'node:path';
import { app, BrowserWindow, nativeImage } from 'electron';
import type {
  PageContents,
  RuntimeWindow,
  WindowEvents,
  WindowOptions,
} from '#desktop/runtime/runtime.ts';

/**
 * The partition has to be the one that the page handlers and permission rules are set on, since
 * they apply to a single session. `pageArgument` ends up in the renderer's `process.argv`, where
 * the preload script reads it.
 */
export function openWindow(options: WindowOptions, partition: string): BrowserWindow {
  const window = new BrowserWindow({
    ...options.bounds,
    // An explicit false would take the full-screen button away on macOS.
    ...(options.fullscreen && { fullscreen: true }),
    show: false,
    minWidth: options.minimumSize.width,
    minHeight: options.minimumSize.height,
    title: options.title,
    backgroundColor: options.backgroundColour,
    icon: options.iconFile,
    autoHideMenuBar: false,
    webPreferences: {
      partition,
      preload: join(app.getAppPath(), 'preload.cjs'),
      additionalArguments: [options.pageArgument],
      contextIsolation: true,
      sandbox: true,
      nodeIntegration: false,
      nodeIntegrationInWorker: false,
      nodeIntegrationInSubFrames: false,
      webSecurity: true,
      allowRunningInsecureContent: false,
      webviewTag: false,
      navigateOnDragDrop: false,
      spellcheck: true,
      backgroundThrottling: options.throttlesInBackground,
      devTools: options.hasDevTools,
    },
  });
  // With `autoHideMenuBar` off, the Alt key does not bring the hidden bar back. On macOS the menu
  // is not part of the window, and this changes nothing.
  if (!options.showsMenuBar) window.setMenuBarVisibility(false);
  return window;
}

export function adaptWindow(window: BrowserWindow, contents: PageContents): RuntimeWindow {
  return {
    events: windowEvents(window),
    contents,
    // A snapshot, taken anew at each call. `normalBounds` is where the window returns to from
    // being maximized, minimized or full-screen, and so differs from `bounds` in those states.
    state: () => ({
      bounds: window.getBounds(),
      normalBounds: window.getNormalBounds(),
      isVisible: window.isVisible(),
      isFocused: window.isFocused(),
      isMinimized: window.isMinimized(),
      isMaximized: window.isMaximized(),
      isFullscreen: window.isFullScreen(),
    }),
    show: () => window.show(),
    hide: () => window.hide(),
    focus: () => window.focus(),
    restore: () => window.restore(),
    maximize: () => window.maximize(),
    enterFullscreen: () => window.setFullScreen(true),
    center: () => window.center(),
    setOverlayIcon(file, description) {
      const picture = file ? nativeImage.createFromPath(file) : null;
      // Null removes the overlay; it results both from no file and from one that cannot be read as
      // an image.
      window.setOverlayIcon(picture?.isEmpty() ? null : picture, description);
    },
  };
}

function windowEvents(window: BrowserWindow): EventEmitter<WindowEvents> {
  const events = new EventEmitter<WindowEvents>();
  // Carries no data, so listeners read `state()`. Dragging an edge sends a long run of these.
  const reshaped = () => events.emit('reshaped');
  window.once('ready-to-show', () => events.emit('ready-to-show'));
  window.on('minimize', () => events.emit('notice', 'minimized'));
  window.on('restore', () => events.emit('notice', 'restored'));
  window.on('hide', () => events.emit('notice', 'hidden'));
  window.on('show', () => events.emit('notice', 'shown'));
  window.on('focus', () => events.emit('notice', 'focus'));
  window.on('blur', () => events.emit('notice', 'blur'));
  window.on('resize', reshaped).on('move', reshaped);
  window.on('maximize', reshaped).on('unmaximize', reshaped);
  window.on('enter-full-screen', reshaped).on('leave-full-screen', reshaped);
  // Here an element of the page, such as a video, has asked for the full screen, which is told
  // apart from the window's own full-screen mode.
  window.on('enter-html-full-screen', () => events.emit('page-fullscreen', true));
  window.on('leave-html-full-screen', () => events.emit('page-fullscreen', false));
  // Listeners run before `emit` returns, so `preventDefault` on the notice still keeps the window
  // open.
  window.on('close', (notice) => events.emit('close', notice));
  // From here on the window is destroyed, and calls such as `state()` throw.
  window.once('closed', () => events.emit('closed'));
  return events;
}
