/*
 * Finds out whether the running version may still be used, and leads the updater from check to
 * installation. startup() asks the service for its requirement first, so that the check after it
 * already knows whether an update is mandatory. From then on the updater's events move the state:
 * #follow() translates them and #set() stores the result and tells the listeners. A release has to
 * pass #consider() before download() fetches it, and install() works only once it is ready.
 */
import { z } from 'zod';
import type { OfferedUpdate, UpdateChannel, UpdateState } from '#contracts/desktop/desktop.ts';
import { acceptableUpdate, updateRequirement } from '#contracts/desktop/desktop-updates.ts';
import type { BuildTarget } from '#desktop/main/build-target.ts';
import type { Log } from '#desktop/main/log.ts';
import type { MeetingWatch } from '#desktop/main/meeting-watch.ts';
import { isUnsignedMacBuild } from '#desktop/main/platform.ts';
import type { Remote } from '#desktop/main/service/remote.ts';
import type { StateStore } from '#desktop/main/state-file.ts';
import type { ApplicationInfo, Release, Runtime, Updater } from '#desktop/runtime/runtime.ts';
import { notesText, updateErrorCode } from './update-wording.ts';

const COMPATIBILITY_PATH = '/api/v1/product/desktop/compatibility';
const COMPATIBILITY_TIMEOUT_MS = 6000;
/**
 * Bounds only the wait for the first check. The compatibility call before it has its own 6 s, so
 * startup() can take about 14 s.
 */
const LAUNCH_BOUND_MS = 8000;
const CHECK_EVERY_MS = 4 * 60 * 60_000;
const MAX_MESSAGE_LENGTH = 300;

/** Checked, because a sign-in page of a hotel's network must not read as "incompatible". */
const Compatibility = z.object({
  apiCompatibility: z.number(),
  minimumVersion: z.string(),
  latestVersion: z.string().optional().catch(undefined),
});

interface Parts {
  runtime: Runtime;
  target: BuildTarget;
  remote: Remote;
  store: StateStore;
  meeting: MeetingWatch;
  log: Log;
}

/** Decides when updates are looked for, downloaded and installed, and which ones cannot wait. */
export class UpdateManager {
  readonly #parts: Parts;
  /**
   * Settled once in the constructor. Unless it is null, no updater is created and check() just
   * reports this state.
   */
  readonly #disabled: UpdateState | null;
  readonly #listeners = new Set<(state: UpdateState) => void>();
  #state: UpdateState = { status: 'idle' };
  /** Nothing clears it during a run. */
  #mandatory = false;
  /**
   * Created by the first check; until then the optional calls on it do nothing.
   */
  #updater: Updater | null = null;
  /**
   * The release that was accepted last. While it is null, download() does nothing and progress is
   * ignored.
   */
  #offer: Release | null = null;

  constructor(parts: Parts) {
    this.#parts = parts;
    this.#disabled = findDisabledState(parts.target, parts.runtime.app.info);
  }

  on(listener: (state: UpdateState) => void): () => void {
    this.#listeners.add(listener);
    return () => this.#listeners.delete(listener);
  }

  current(): UpdateState {
    return this.#state;
  }

  isMandatory(): boolean {
    return this.#mandatory;
  }

  /** A slow check goes on in the background. */
  async startup(): Promise<{ block: boolean }> {
    // An unreachable service must not keep anyone out: the failure is logged and the requirement
    // stays as it was.
    await this.#loadCompatibility().catch((failure) => {
      this.#parts.log.warn('updater', 'compatibility unavailable', failure);
    });
    // Without unref() this timer, like the interval below, could keep the process alive by itself.
    const bound = new Promise((resolve) => setTimeout(resolve, LAUNCH_BOUND_MS).unref());
    await Promise.race([this.check(), bound]);
    if (!this.#disabled) setInterval(() => void this.check(), CHECK_EVERY_MS).unref();
    return { block: this.#mandatory };
  }

  async check(): Promise<UpdateState> {
    if (this.#disabled) this.#set(this.#disabled);
    else await this.#configuredUpdater().check();
    return this.#state;
  }

  /** Only what was offered and accepted: the updater would also fetch a release that we refused. */
  async download(): Promise<void> {
    if (this.#offer) await this.#updater?.download();
  }

  /** True when the restart has begun. Only a mandatory update may end a meeting. */
  install(): boolean {
    const { meeting, log } = this.#parts;
    // During a meeting an optional update that is ready gives false, a mandatory one goes ahead.
    if (this.#state.status !== 'ready' || (meeting.isActive && !this.#mandatory)) return false;
    log.info('updater', 'restarting to install', { version: this.#state.version });
    // Put off so that the caller gets its answer before the application quits.
    setImmediate(() => this.#updater?.quitAndInstall());
    return true;
  }

  setChannel(channel: UpdateChannel): void {
    // Before the first check there is no updater to tell; it takes the channel from the settings
    // when it is created.
    this.#updater?.setChannel(channel);
  }

  forceMandatory(): void {
    this.#mandatory = true;
    const { status } = this.#state;
    // A download that is running or finished is left alone. Otherwise a new check is needed,
    // because #consider() then downloads even when automatic downloads are off.
    if (status !== 'ready' && status !== 'downloading') void this.check();
  }

  async #loadCompatibility(): Promise<void> {
    const { remote, runtime } = this.#parts;
    const call = { timeoutMs: COMPATIBILITY_TIMEOUT_MS };
    const { ok, status, body } = await remote.call(COMPATIBILITY_PATH, call);
    // A failed call and a body of another shape both end in the error below, which startup()
    // catches.
    const compatibility = ok && Compatibility.safeParse(body).data;
    if (!compatibility) throw new Error(`The service's answer (${status}) is of no use.`);
    const requirement = updateRequirement(runtime.app.info.version, compatibility);
    // Can only raise the flag: an earlier forceMandatory() is not undone by a harmless answer.
    this.#mandatory ||= requirement === 'mandatory' || requirement === 'incompatible-api';
  }

  #configuredUpdater(): Updater {
    if (this.#updater) return this.#updater;
    const { runtime, target, store, log } = this.#parts;
    const updater = runtime.createUpdater();
    updater.configure({
      feed: target.updateFeed,
      publicKey: target.updatePublicKey,
      isDevelopment: !runtime.app.info.packaged,
      log: (level, message) => log[level]('updater', message),
    });
    updater.setChannel(store.settings().updateChannel);
    // Connected before the updater is returned for its first check, so that no event is lost.
    this.#follow(updater);
    this.#updater = updater;
    return updater;
  }

  #follow({ events }: Updater): void {
    events.on('checking', () => this.#set({ status: 'checking' }));
    events.on('up-to-date', () => this.#offerNothing());
    events.on('offered', (release) => this.#consider(release));
    events.on('progress', ({ percent, transferred, total }) => {
      if (!this.#offer) return;
      // A percent of 104 is shown as 100, and a total of 0 becomes null, meaning unknown.
      this.#set({
        status: 'downloading',
        ...this.#describe(this.#offer),
        percent: Math.min(Math.max(percent, 0), 100),
        transferred,
        total: total || null,
      });
    });
    events.on('downloaded', (release) =>
      this.#set({ status: 'ready', ...this.#describe(release) }),
    );
    events.on('failed', ({ code, message }) => {
      const failure = { message: message.slice(0, MAX_MESSAGE_LENGTH), code };
      this.#parts.log.error('updater', 'update failed', failure);
      // The state carries a code instead of the raw message, which goes to the log, cut to 300
      // characters. The offer is kept, so download() can be tried again.
      this.#set({ status: 'error', message: updateErrorCode(failure), retryable: true });
    });
  }

  #consider(release: Release): void {
    const { runtime, store, log } = this.#parts;
    const { updateChannel, autoDownloadUpdates } = store.settings();
    if (!acceptableUpdate(runtime.app.info.version, release.version, updateChannel)) {
      log.warn('updater', 'refused update', { offered: release.version });
      this.#offerNothing();
      return;
    }
    // Has to be set before download() is called below, which does nothing without an offer.
    this.#offer = release;
    // The size of the first file stands for the total until progress arrives; a release that lists
    // no files gives null.
    const progress = { percent: 0, transferred: 0, total: release.files[0]?.size ?? null };
    this.#set({ status: 'available', ...this.#describe(release), ...progress });
    if (this.#mandatory || autoDownloadUpdates) void this.download();
  }

  #offerNothing(): void {
    this.#offer = null;
    this.#set({ status: 'none', checkedAt: new Date().toISOString() });
  }

  #describe({ version, releaseNotes }: Release): OfferedUpdate {
    return { version, notes: notesText(releaseNotes), mandatory: this.#mandatory };
  }

  #set(state: UpdateState): void {
    this.#state = state;
    for (const listener of this.#listeners) listener(state);
  }
}

/**
 * The first reason that applies wins. An unpackaged build without a feed reports "policy"; with a
 * feed it reports "development", unless the variable is "1", and then only the signature check
 * remains.
 */
function findDisabledState(target: BuildTarget, info: ApplicationInfo): UpdateState | null {
  if (!target.updateFeed) return { status: 'disabled', reason: 'policy' };
  if (!info.packaged && info.env.VELKARI_UPDATE_DEV !== '1') {
    return { status: 'disabled', reason: 'development' };
  }
  return isUnsignedMacBuild(info) ? { status: 'disabled', reason: 'unsigned' } : null;
}
