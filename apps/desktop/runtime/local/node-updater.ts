/*
 * Runs electron-updater on plain Node by giving it two things it would otherwise take from
 * Electron: an application adapter with version, folders and quitting, and an executor for HTTP.
 * The base class finds a release and calls `doDownloadUpdate`, which sends the file through the
 * executor and announces it when done.
 */
import { writeFileSync } from 'node:fs';
import * as http from 'node:http';
import * as https from 'node:https';
import { join } from 'node:path';
import {
  configureRequestOptions,
  configureRequestUrl,
  type DownloadOptions,
  HttpExecutor,
} from 'builder-util-runtime';
import { AppUpdater, type DownloadUpdateOptions } from 'electron-updater/out/AppUpdater.js';
import type { Application } from '#desktop/runtime/runtime.ts';

class NodeExecutor extends HttpExecutor<http.ClientRequest> {
  createRequest(options: http.RequestOptions, receive: (answer: http.IncomingMessage) => void) {
    return (options.protocol === 'http:' ? http : https).request(options, receive);
  }

  /** Fails when the file's checksum is not the one in `options`. */
  download(url: URL, destination: string, options: DownloadOptions): Promise<void> {
    // The promise belongs to the cancellation token: cancelling rejects it, and `onCancel`
    // registers what aborts the transfer.
    return options.cancellationToken.createPromise((resolve, reject, onCancel) => {
      const request = { headers: options.headers ?? undefined };
      configureRequestUrl(url, request);
      configureRequestOptions(request);
      const callback = (failure: Error | null) => (failure ? reject(failure) : resolve());
      this.doDownload(
        request,
        { destination, options, onCancel, callback, responseHandler: null },
        0,
      );
    });
  }
}

/** The real updater under Node: it checks, downloads and verifies. To install, it only quits. */
export class NodeUpdater extends AppUpdater {
  /** The package looks for it under this name. */
  readonly httpExecutor = new NodeExecutor();

  constructor(app: Pick<Application, 'info' | 'userData' | 'quit'>) {
    const appUpdateConfigPath = join(app.userData(), 'app-update.yml');
    // The updater reads its cache folder's name here, so with `baseCachePath` downloads land in
    // `updates` under the user data. That parent folder must exist already, or this write throws.
    writeFileSync(appUpdateConfigPath, 'updaterCacheDirName: updates\n');
    // Null means no feed address, and the file above names none, so one has to be set before the
    // first check.
    super(null, {
      version: app.info.version,
      name: 'velkari',
      isPackaged: app.info.packaged,
      appUpdateConfigPath,
      userDataPath: app.userData(),
      baseCachePath: app.userData(),
      whenReady: () => Promise.resolve(),
      relaunch: () => app.quit(),
      quit: () => app.quit(),
      onQuit: () => undefined,
    });
  }

  quitAndInstall(): void {
    this.app.quit();
  }

  protected doDownloadUpdate(downloadUpdateOptions: DownloadUpdateOptions) {
    const { info, provider } = downloadUpdateOptions.updateInfoAndProvider;
    // Only the first file counts; an empty list rejects below.
    const [fileInfo] = provider.resolveFiles(info);
    if (!fileInfo) return Promise.reject(new Error('The release names no file.'));
    return this.executeDownload({
      fileExtension: 'bin',
      fileInfo,
      downloadUpdateOptions,
      task: (destination, options) =>
        this.httpExecutor.download(fileInfo.url, destination, options),
      // Also reached without a transfer when the cache already holds a valid copy.
      done: async (release) => this.dispatchUpdateDownloaded(release),
    });
  }
}
