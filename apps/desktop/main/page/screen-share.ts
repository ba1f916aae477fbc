/*
 * Relays a request to capture a screen or window to the page's own dialog and carries the choice
 * back to the engine. A request comes in from the runtime, the sources are gathered, and the page
 * is told of them under a fresh id; the choice returns through `finish` with that id. Meanwhile
 * the request waits in a shared map, and a choice, the timeout and the end of the app all settle
 * it through the same method.
 */
import { randomUUID } from 'node:crypto';
import { SCREEN_SHARE_DENIED, type ScreenShareRequest } from '#contracts/desktop/desktop.ts';
import type { Log } from '#desktop/main/log.ts';
import { systemAudioShareSupported } from '#desktop/main/platform.ts';
import type { MainWindow } from '#desktop/main/window/main-window.ts';
import type { CaptureRequest, CaptureSource, Runtime } from '#desktop/runtime/runtime.ts';

const THUMBNAIL_SIZE = { width: 320, height: 180 };
const CHOICE_TIMEOUT_MS = 60_000;
const PRIVACY_PANE =
  'x-apple.systempreferences:com.apple.preference.security?Privacy_ScreenCapture';

interface PendingRequest {
  request: CaptureRequest;
  sources: CaptureSource[];
  /**
   * Kept from the time of the offer, so that the later choice cannot bring in audio that was not
   * offered.
   */
  offersAudio: boolean;
  timer: NodeJS.Timeout;
}

/** Lets the page's own dialog choose what is shared. Each request is answered exactly once. */
export class ScreenShare {
  readonly #runtime: Runtime;
  readonly #window: MainWindow;
  readonly #log: Log;
  readonly #pending = new Map<string, PendingRequest>();

  constructor(runtime: Runtime, window: MainWindow, log: Log) {
    this.#runtime = runtime;
    this.#window = window;
    this.#log = log;
    runtime.pages.onCaptureRequest((request) => void this.#receive(request));
    runtime.app.events.on('will-quit', () => {
      // A Map allows the current key to be deleted during iteration, so `finish` may remove each
      // entry as the loop reaches it.
      for (const requestId of this.#pending.keys()) this.finish(requestId, null, false);
    });
  }

  finish(requestId: string, sourceId: string | null, audio: boolean): void {
    const pending = this.#pending.get(requestId);
    // A choice that comes twice or after the timeout finds no entry and is ignored.
    if (!pending) return;
    this.#pending.delete(requestId);
    clearTimeout(pending.timer);
    // Only a source that was offered can be granted: null or an id outside the list ends as a
    // refusal.
    const source = pending.sources.find(({ id }) => id === sourceId);
    this.#answer(
      pending.request,
      source ? { source, withAudio: audio && pending.offersAudio } : null,
    );
  }

  openPrivacySettings(): void {
    const { app, system } = this.#runtime;
    if (app.info.platform !== 'darwin') return;
    system.openExternal(PRIVACY_PANE).catch((failure) => {
      this.#log.warn('screen-share', 'privacy settings not opened', failure);
    });
  }

  async #receive(request: CaptureRequest): Promise<void> {
    if (!this.#window.holds(request.contents)) return this.#answer(request, null);
    try {
      this.#offer(request, await this.#runtime.system.captureSources(THUMBNAIL_SIZE));
    } catch (failure) {
      this.#log.warn('screen-share', 'sources unavailable', failure);
      this.#answer(request, null);
      // The engine has its refusal by now. This fixed id is not in the map, so the message only
      // informs the page.
      this.#tellPage({ requestId: SCREEN_SHARE_DENIED, sources: [], audio: false });
    }
  }

  #offer(request: CaptureRequest, sources: CaptureSource[]): void {
    const { platform, osRelease } = this.#runtime.app.info;
    const requestId = randomUUID();
    const offersAudio = request.wantsAudio && systemAudioShareSupported(platform, osRelease);
    const timer = setTimeout(() => this.finish(requestId, null, false), CHOICE_TIMEOUT_MS);
    // Stored before the page is told, so that even an immediate choice finds its request.
    this.#pending.set(requestId, { request, sources, offersAudio, timer });
    this.#tellPage({
      requestId,
      sources: sources.map((source) => ({
        ...source,
        kind: source.id.startsWith('screen:') ? 'screen' : 'window',
      })),
      audio: offersAudio,
    });
  }

  #tellPage(request: ScreenShareRequest): void {
    this.#window.emit({ type: 'screen-share-request', ...request });
  }

  /** The engine throws when the frame that asked has gone meanwhile. */
  #answer(request: CaptureRequest, grant: Parameters<CaptureRequest['answer']>[0]): void {
    try {
      request.answer(grant);
    } catch (failure) {
      this.#log.warn('screen-share', 'callback failed', failure);
    }
  }
}
