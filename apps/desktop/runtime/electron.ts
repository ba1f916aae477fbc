// Electron's security checklist, point by point, stands in apps/desktop/README.md.
import { EventEmitter } from 'node:events';
import { hostname, release } from 'node:os';
import { resolve } from 'node:path';
import { app, autoUpdater as nativeUpdater, protocol } from 'electron';
import { autoUpdater } from 'electron-updater';
import { cipher } from './electron/cipher.ts';
import { contentsOf, electronPages } from './electron/pages.ts';
import { serviceFetch } from './electron/service-fetch.ts';
import { electronSystem } from './electron/system.ts';
import type { Application, ApplicationEvents, Runtime } from './runtime.ts';
import { adaptUpdater } from './updater/adapt-updater.ts';

/**
 * Chromium slows the timers and the drawing of a page whose window is hidden or covered; `prepare`
 * appends all three unless throttling is wanted.
 */
const THROTTLING_SWITCHES = [
  'disable-backgrounding-occluded-windows',
  'disable-renderer-backgrounding',
  'disable-background-timer-throttling',
];

/** Loading this module under plain Node would start the download of Electron's binary. */
export function createElectronRuntime(): Runtime {
  // `electronApplication` starts listening to Electron as soon as it is called, so a link that
  // launches the program on macOS, and arrives before it is ready, already has a listener.
  return {
    app: electronApplication(),
    system: electronSystem(),
    pages: electronPages(),
    cipher,
    serviceFetch,
    createUpdater: () => adaptUpdater(autoUpdater),
  };
}

function electronApplication(): Application {
  return {
    info: {
      version: app.getVersion(),
      platform: process.platform,
      osRelease: release(),
      arch: process.arch,
      hostName: hostname(),
      packaged: app.isPackaged,
      directory: app.getAppPath(),
      args: process.argv,
      env: process.env,
    },
    events: applicationEvents(),
    // Has to run before Electron is ready: a scheme's privileges cannot be registered afterwards,
    // and Chromium reads its switches when it starts.
    prepare({ id, name, pageScheme, userData, throttlesInBackground }) {
      const privileges = {
        standard: true,
        secure: true,
        supportFetchAPI: true,
        corsEnabled: true,
        stream: true,
        codeCache: true,
      };
      protocol.registerSchemesAsPrivileged([{ scheme: pageScheme, privileges }]);
      app.setName(name);
      if (process.platform === 'win32') app.setAppUserModelId(id);
      // The single-instance lock lives in this folder, so the path must be set before
      // `claimSingleInstance`. Without a value Electron's own folder stays.
      if (userData) app.setPath('userData', userData);
      if (throttlesInBackground) return;
      for (const each of THROTTLING_SWITCHES) app.commandLine.appendSwitch(each);
    },
    userData: () => app.getPath('userData'),
    // Sent along, because the arguments that Electron itself hands over are reordered.
    claimSingleInstance: async () => app.requestSingleInstanceLock({ args: process.argv }),
    claimScheme(scheme) {
      // Started as `electron main.cjs`, the executable alone would open an empty Electron, so the
      // script is registered with it, as an absolute path because a link is opened from another
      // working directory. A packaged program has no `defaultApp` and registers itself.
      const script = process.defaultApp && process.argv[1];
      if (script) app.setAsDefaultProtocolClient(scheme, process.execPath, [resolve(script)]);
      else app.setAsDefaultProtocolClient(scheme);
    },
    whenReady: () => app.whenReady(),
    quit: () => app.quit(),
  };
}

function applicationEvents(): EventEmitter<ApplicationEvents> {
  const events = new EventEmitter<ApplicationEvents>();
  app.on('second-instance', (_, argv, _directory, sent) => {
    // `sent` is what the later process passed to `requestSingleInstanceLock`, in its own order;
    // `argv` serves only where nothing came along.
    events.emit('second-start', (sent as { args?: string[] } | null)?.args ?? argv);
  });
  app.on('open-url', (notice, url) => {
    notice.preventDefault();
    events.emit('open-url', url);
  });
  app.on('activate', () => events.emit('activate'));
  app.on('before-quit', (notice) => events.emit('before-quit', notice));
  // On macOS an update closes the windows first: one that only hid itself would stop it.
  nativeUpdater.on('before-quit-for-update', () => {
    // An `Event` made this way is not cancelable, so listeners learn that the program is quitting
    // but cannot hold the update up with `preventDefault`.
    events.emit('before-quit', new Event('before-quit'));
  });
  app.on('will-quit', () => events.emit('will-quit'));
  app.on('window-all-closed', () => events.emit('all-windows-closed'));
  // Fires while a window is still being built, so listeners can attach to the contents before
  // `createWindow` returns them.
  app.on('web-contents-created', (_, page) => events.emit('contents-created', contentsOf(page)));
  return events;
}
