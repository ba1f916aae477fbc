/*
 * Connects Electron's pages, their messages and one persistent session to the shell. Pages leave
 * here only in adapted form, one adapter for each, whether they come from a new window, a message
 * or a capture request. The rules given to `guard` decide on permissions, and registered handlers
 * answer what pages ask. Sessions exist only once Electron is ready, so the session is looked up
 * at each use; doing so at import would fail.
 */
import { EventEmitter } from 'node:events';
import {
  type IpcMainEvent,
  type IpcMainInvokeEvent,
  ipcMain,
  session,
  type WebContents,
  webContents,
} from 'electron';
import type {
  CaptureRequest,
  ContentsEvents,
  PageContents,
  PageHost,
  Sender,
  SessionRules,
} from '#desktop/runtime/runtime.ts';
import { adaptWindow, openWindow } from './window.ts';

// Without "persist:" a partition lives in memory only.
const PARTITION = 'persist:velkari';

/**
 * Weak keys let a closed page be collected together with its adapter.
 */
const adapted = new WeakMap<WebContents, PageContents>();
const pageSession = () => session.fromPartition(PARTITION);

export function electronPages(): PageHost {
  return {
    // This has to be the scheme that `prepare` registered, or the pages lack the privileges of a
    // standard, secure origin.
    serve: (handler) => pageSession().protocol.handle('app', handler),
    guard,
    onCaptureRequest,
    onRequest(channel, handler) {
      // What the handler returns, or its promise resolves to, becomes the result of the page's
      // `invoke`.
      ipcMain.handle(channel, (message, ...args) => handler(senderOf(message), args));
    },
    onMessage(channel, handler) {
      ipcMain.on(channel, (message, ...args) => handler(senderOf(message), args));
    },
    createWindow(options) {
      const window = openWindow(options, PARTITION);
      return adaptWindow(window, contentsOf(window.webContents));
    },
  };
}

/**
 * Must return the same object for the same page: a second adapter would attach all listeners again
 * and emit to an emitter that nobody hears.
 */
export function contentsOf(page: WebContents): PageContents {
  const contents = adapted.get(page) ?? adaptContents(page);
  adapted.set(page, contents);
  return contents;
}

function adaptContents(page: WebContents): PageContents {
  const events = new EventEmitter<ContentsEvents>();
  // `emit` calls its listeners synchronously, so they can still stop the navigation through the
  // notice.
  page.on('will-navigate', (notice) => events.emit('will-navigate', notice, notice.url));
  page.on('will-redirect', (notice) => events.emit('will-redirect', notice, notice.url));
  page.on('will-attach-webview', (notice) => notice.preventDefault());
  // Electron would ask nobody: a page with unsaved work would simply never close, nor let us quit.
  page.on('will-prevent-unload', (notice) => notice.preventDefault());
  page.on('render-process-gone', (_, { reason, exitCode }) =>
    events.emit('gone', reason, exitCode),
  );
  page.setWindowOpenHandler(({ url }) => {
    events.emit('new-window', url);
    return { action: 'deny' };
  });
  // Unheard, a request for a Bluetooth device would be given the first one found.
  page.on('select-bluetooth-device', (notice, _devices, choose) => {
    notice.preventDefault();
    choose('');
  });
  return {
    events,
    // The promise also rejects when another navigation overtakes this one, so a failure is logged
    // and not thrown.
    load: (url) => void page.loadURL(url).catch(console.error),
    reload: () => page.reload(),
    send(channel, value) {
      // Callers may hold the contents longer than the page lives, and sending to a destroyed page
      // throws.
      if (!page.isDestroyed()) page.send(channel, value);
    },
  };
}

/** At once: the frame is null when it has navigated or gone by the time it is read. */
function senderOf({ sender, senderFrame }: IpcMainEvent | IpcMainInvokeEvent): Sender {
  // A frame that is gone has no id to compare, so it does not count as the main frame.
  return {
    contents: contentsOf(sender),
    isMainFrame: senderFrame?.frameTreeNodeId === sender.mainFrame.frameTreeNodeId,
    frameUrl: senderFrame?.url ?? null,
  };
}

function guard(rules: SessionRules): void {
  const partition = pageSession();
  partition.setPermissionRequestHandler((page, permission, answer, details) => {
    // Only requests for camera or microphone carry media types; the others get an empty list.
    const mediaTypes = ('mediaTypes' in details && details.mediaTypes) || [];
    const { requestingUrl } = details;
    void rules
      .request({ permission, requestingUrl, pageUrl: page.getURL(), mediaTypes })
      .then(answer);
  });
  // Unlike a request, a check needs its answer at once, so `rules.check` cannot ask the user.
  partition.setPermissionCheckHandler((_, permission, origin) => rules.check(permission, origin));
  partition.setDevicePermissionHandler(() => false);
  partition.on('will-download', (_, item) => {
    item.once('done', (_done, state) => rules.downloadEnded(state, item.getFilename()));
  });
}

function onCaptureRequest(handler: (request: CaptureRequest) => void): void {
  pageSession().setDisplayMediaRequestHandler(
    ({ frame, audioRequested }, callback) => {
      // The request may come from an embedded frame; its topmost frame leads to the page. When the
      // frame is gone, `contents` is null.
      const page = frame?.top && webContents.fromFrame(frame.top);
      handler({
        contents: page ? contentsOf(page) : null,
        wantsAudio: audioRequested,
        // The page's `getDisplayMedia` stays pending until this is called, which leaves time for a
        // choice of source.
        answer(grant) {
          if (!grant) return callback(null);
          const video = { id: grant.source.id, name: grant.source.name };
          callback(grant.withAudio ? { video, audio: 'loopback' } : { video });
        },
      });
    },
    { useSystemPicker: false },
  );
}
