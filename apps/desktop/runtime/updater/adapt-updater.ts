import { EventEmitter } from 'node:events';
import type { AppUpdater } from 'electron-updater';
import type { Updater, UpdaterEvents } from '#desktop/runtime/runtime.ts';
import { SignedFeedProvider } from './signed-feed.ts';

/** Both runtimes use the same updater package; they differ in how it fetches and installs. */
export function adaptUpdater(updater: AppUpdater): Updater {
  const events = new EventEmitter<UpdaterEvents>();
  updater.on('checking-for-update', () => events.emit('checking'));
  updater.on('update-not-available', () => events.emit('up-to-date'));
  updater.on('update-available', (release) => events.emit('offered', release));
  updater.on('download-progress', (progress) => events.emit('progress', progress));
  updater.on('update-downloaded', (release) => events.emit('downloaded', release));
  updater.on('error', (failure) => events.emit('failed', failure));
  // The package reports each failure twice, as that event and as a rejection.
  const alreadyReported = () => undefined;

  return {
    events,
    configure({ feed, publicKey, isDevelopment, log }) {
      updater.logger = {
        info: (message) => log('info', String(message)),
        warn: (message) => log('warn', String(message)),
        error: (message) => log('error', String(message)),
      };
      updater.forceDevUpdateConfig = isDevelopment;
      updater.autoDownload = false;
      updater.autoInstallOnAppQuit = true;
      const updateProvider = SignedFeedProvider;
      updater.setFeedURL({ provider: 'custom', updateProvider, url: feed, publicKey });
    },
    setChannel(channel) {
      updater.channel = channel === 'beta' ? 'beta' : 'latest';
      updater.allowPrerelease = channel === 'beta';
      // Setting the channel has just allowed them.
      updater.allowDowngrade = false;
    },
    async check() {
      const result = await updater.checkForUpdates().catch(alreadyReported);
      // An installation that cannot update itself, such as an unpacked AppImage, says nothing.
      if (result === null) events.emit('up-to-date');
    },
    async download() {
      await updater.downloadUpdate().catch(alreadyReported);
    },
    quitAndInstall: () => updater.quitAndInstall(true, true),
  };
}
