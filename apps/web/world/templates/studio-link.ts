/*
 * Carries messages between the console and the engine while one template is open. Connecting
 * subscribes to console messages and to the builder's state, reports the template as loaded and
 * looks for a backup of unsaved edits. From then on edits are reported to the console and, after a
 * pause, written to the backup, which a confirmed save removes. The abort signal of the current
 * session ends the subscriptions and tells late answers that they no longer count.
 */
import { assetRegistry } from '#rules/office/catalogue/asset-registry.ts';
import { WorldSerializer } from '#rules/office/format/world-codec.ts';
import type { WorldDocument } from '#rules/office/world-document.ts';
import { type BuilderToolState, builderToolStore } from '#world/builder/tool-settings.ts';
import type { StudioHost } from '#world/engine/building/drafts.ts';
import type { WorldEngine } from '#world/engine/world-engine.ts';
import { worldUiStore } from '#world/state/world-ui-store.ts';
import { failureText } from '#world/vocabulary/failure-text.ts';
import {
  listenStudioMessages,
  postStudioMessage,
  requestStudioReply,
  type StudioMessage,
} from '#world/vocabulary/studio-bridge.ts';
import { TemplateBackup } from './template-backup.ts';

export interface LoadedTemplate {
  snapshot: WorldDocument;
  title: string;
  readOnly: boolean;
  mode: string;
  /** Counts the loads: each has a session of its own. */
  nonce: number;
}

/**
 * Counted from the last edit: with edits at 0 and 1000 ms, one backup is written at 2500 ms.
 */
const BACKUP_AFTER_MS = 1500;

/** Between the console and the engine, for one loaded template. */
export class StudioLink implements StudioHost {
  readonly #template: LoadedTemplate;
  readonly #backup: TemplateBackup;
  readonly #onOffer: (backup: WorldDocument | null) => void;
  /**
   * Replaced by each connect. The first one has no listeners, so a disconnect before any connect
   * does no harm.
   */
  #session = new AbortController();
  #backupTimer: ReturnType<typeof setTimeout> | undefined;
  /**
   * Set once, when the builder first stops being busy, and kept over later connects.
   */
  #hasSettled = false;
  #isOffering = false;
  /**
   * The flags last posted to the console, so that an unchanged state is not posted again.
   */
  #reported = { dirty: false, canUndo: false, canRedo: false };

  constructor(template: LoadedTemplate, onOffer: (backup: WorldDocument | null) => void) {
    this.#template = template;
    this.#backup = new TemplateBackup(template.snapshot.worldId);
    this.#onOffer = onOffer;
  }

  /** Once the office stands. Until then the console gets no answer. */
  connect(engine: WorldEngine): void {
    // Ends the session before, whose listeners would otherwise answer each message a second time.
    this.disconnect();
    this.#session = new AbortController();
    const { signal } = this.#session;
    const stops = [
      listenStudioMessages((message) => this.#obey(message, engine)),
      builderToolStore.subscribe((now, before) => this.#watch(now, before, engine)),
      // No dialog is drawn here, and one that a key has opened unseen would stop all steering.
      worldUiStore.subscribe(({ modal, setModal }) => modal && setModal(null)),
    ];
    // Each subscription returned its own stop function, so one abort ends them all.
    for (const stop of stops) signal.addEventListener('abort', stop);

    const { snapshot, readOnly, mode } = this.#template;
    // A set, so that an asset used by many pieces is looked up and reported once.
    const used = new Set(snapshot.entities.map(({ assetId }) => assetId));
    const missingAssets = [...used].filter((id) => !assetRegistry.get(id));
    postStudioMessage({ type: 'studio:loaded', entities: snapshot.entities.length, missingAssets });
    // A template that is only viewed still reports its state and answers captures, but is offered
    // no backup.
    if (readOnly) return;
    if (mode === 'edit') engine.setBuilder(true);
    void this.#offerBackup(signal);
  }

  disconnect(): void {
    this.#session.abort();
    clearTimeout(this.#backupTimer);
  }

  async saveDraft(snapshot: WorldDocument, autosave: boolean): Promise<void> {
    const { signal } = this.#session;
    // Taken before the request, to be compared with the revision after the answer.
    const { revision } = builderToolStore.getState();
    const requestId = crypto.randomUUID();
    const answer = await requestStudioReply(
      { type: 'studio:save', requestId, snapshot, autosave },
      (reply) => reply.type === 'studio:saved' && reply.requestId === requestId,
    );
    if (answer.ok !== true) throw new Error(String(answer.message ?? ''));
    // What was edited while the console answered is not saved, and keeps its backup.
    if (signal.aborted || builderToolStore.getState().revision !== revision) return;
    // A backup still waiting for its time would otherwise come after the removal.
    clearTimeout(this.#backupTimer);
    await this.#backup.remove();
  }

  endOffer({ discard }: { discard: boolean }): void {
    // From here on a backup may be written even if the office equals the loaded template.
    this.#isOffering = false;
    this.#onOffer(null);
    if (discard) void this.#backup.remove();
  }

  async #offerBackup(signal: AbortSignal): Promise<void> {
    const kept = await this.#backup.read();
    // The signal is handed in because #session may be a newer one after the wait. A backup equal
    // to the template holds nothing to restore.
    if (signal.aborted || !kept || this.#isAsLoaded(kept)) return;
    this.#isOffering = true;
    this.#onOffer(kept);
  }

  #obey(message: StudioMessage, engine: WorldEngine): void {
    if (message.type === 'studio:capture') {
      void sendCapture(message, engine);
    } else if (message.type === 'studio:request-save' && builderToolStore.getState().dirty) {
      engine.save(Boolean(message.autosave)).catch((failure) => {
        postStudioMessage({ type: 'studio:error', message: failureText(failure) });
      });
    } else if (message.type === 'studio:mode' && !this.#template.readOnly) {
      engine.setBuilder(message.mode === 'edit');
    }
  }

  #watch(now: BuilderToolState, before: BuilderToolState, engine: WorldEngine): void {
    // Catches the moment when busy falls for the first time with the builder open. If the state is
    // dirty but has nothing to undo, the flag is lowered, and the return keeps the outdated value
    // in now from being reported.
    if (!this.#hasSettled && before.busy && !now.busy && worldUiStore.getState().builder) {
      this.#hasSettled = true;
      // Entering build mode rebuilds the document, which raises the flag without any edit.
      if (now.dirty && !now.canUndo) {
        builderToolStore.setState({ dirty: false });
        return;
      }
    }
    this.#report(now);
    // Changes such as busy leave the revision alone and must not postpone the backup.
    if (now.revision === before.revision || !now.dirty) return;
    clearTimeout(this.#backupTimer);
    // The world is fetched when the timer fires, so the backup holds the state at that time.
    this.#backupTimer = setTimeout(() => this.#backUp(engine.getWorld()), BACKUP_AFTER_MS);
  }

  #report({ dirty, canUndo, canRedo }: BuilderToolState): void {
    const last = this.#reported;
    if (dirty === last.dirty && canUndo === last.canUndo && canRedo === last.canRedo) return;
    this.#reported = { dirty, canUndo, canRedo };
    postStudioMessage({ type: 'studio:changed', ...this.#reported });
  }

  #backUp(world: WorldDocument | undefined): void {
    // The flag is asked again, as a save may have cleared it during the pause.
    if (!world || !builderToolStore.getState().dirty) return;
    // A mere change of mode must not replace the edits that are still on offer.
    if (this.#isOffering && this.#isAsLoaded(world)) return;
    void this.#backup.write(world);
  }

  #isAsLoaded(world: WorldDocument): boolean {
    // Compares the serialized text, as the same content may stand in two different objects.
    return WorldSerializer.serialize(world) === WorldSerializer.serialize(this.#template.snapshot);
  }
}

/**
 * Both outcomes carry the request's id, so the console can tell which capture they answer.
 * Failures are caught here because the caller does not wait for the promise.
 */
async function sendCapture({ requestId, preset, width }: StudioMessage, engine: WorldEngine) {
  try {
    const { dataUrl, camera } = await engine.captureStill(String(preset), Number(width));
    postStudioMessage({ type: 'studio:capture-result', requestId, dataUrl, camera });
  } catch (failure) {
    postStudioMessage({ type: 'studio:error', requestId, message: failureText(failure) });
  }
}
