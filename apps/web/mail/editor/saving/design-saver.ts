import { createStore } from 'zustand/vanilla';
import type { SavedTemplate } from '#contracts/mail/design/template-calls.ts';
import type { MailTemplate } from '#contracts/mail/design/templates.ts';
import { logger } from '#core/kit/logger.ts';
import { ApiError, hasCode } from '#core/service/api-error.ts';
import { onInterruptionEnd } from '#core/session/interruption.ts';
import { mailBuilderStore } from '#mail/design/store/mail-builder-store.ts';
import type { KeptEdits } from './kept-edits.ts';

/** After the last edit. */
const QUIET_MS = 2500;

interface SavingState {
  /** As the service holds it, which lags behind what is edited. */
  template: MailTemplate;
  isSaving: boolean;
  /** What the last save threw; null once one went well. */
  failure: unknown;
  /** A colleague saved meanwhile: nothing more is saved until the member has decided. */
  hasConflict: boolean;
}

export interface TemplateStorage {
  save(id: string, body: SavedTemplate, options: { key: string }): Promise<MailTemplate>;
  read(id: string): Promise<MailTemplate>;
  /** Keeps on this device what did not reach the service; `undefined` forgets it. */
  keep(id: string, edits: SavedTemplate | undefined): Promise<void>;
}

interface Attempt {
  body: SavedTemplate;
  key: string;
  /** The edits that it holds. */
  changes: number;
}

/** Last edits on their way, by the template's id: it is opened again only after them. */
const departures = new Map<string, Promise<void>>();
/** Those that wait for the network to come back. */
const stranded = new Map<string, AbortController>();

/** Opening a template takes over its stranded edits, which the device keeps too. */
export async function lastEditsSent(id: string): Promise<void> {
  await departures.get(id);
  // Only now: those on their way may have been stranded meanwhile.
  stranded.get(id)?.abort();
}

/**
 * Saves the one open design, one save at a time. Each opening of a template has a saver of its
 * own, so that a late answer never counts edits of a newer opening as saved.
 */
export class DesignSaver {
  readonly state;
  readonly #storage: TemplateStorage;
  readonly #life = new AbortController();
  #running: Promise<void> | null = null;
  #queued: 'none' | 'automatic' | 'explicit' = 'none';
  #unanswered: Attempt | null = null;
  /** Whether edits of an earlier opening are still kept on the device. */
  #hasKept: boolean;

  /** `kept` are such edits, which the store holds again. */
  constructor(template: MailTemplate, storage: TemplateStorage, kept?: { version: number }) {
    this.#storage = storage;
    this.#hasKept = kept !== undefined;
    this.state = createStore<SavingState>(() => ({
      template,
      isSaving: false,
      failure: null,
      hasConflict: kept !== undefined && kept.version !== template.version,
    }));
  }

  /** Ends when nothing is being saved any more. `autosave` is for what nobody asked for. */
  save({ autosave = false } = {}): Promise<void> {
    if (autosave && this.state.getState().hasConflict) return Promise.resolve();
    if (this.#running) {
      if (!autosave) this.#queued = 'explicit';
      else if (this.#queued === 'none') this.#queued = 'automatic';
      return this.#running;
    }
    this.#running = this.#saveAll(autosave).finally(() => {
      this.#running = null;
    });
    return this.#running;
  }

  /** Whether all that was edited has reached the service. */
  isSettled(): boolean {
    const { failure, hasConflict } = this.state.getState();
    return mailBuilderStore.getState().changes === 0 && !failure && !hasConflict;
  }

  /** Overwrites what the colleague saved. */
  async keepMine(): Promise<void> {
    try {
      const { id } = this.state.getState().template;
      const { version } = await this.#storage.read(id);
      this.state.setState(({ template }) => ({
        template: { ...template, version },
        hasConflict: false,
      }));
      await this.save();
    } catch (failure) {
      this.state.setState({ failure });
    }
  }

  /** What the colleague saved. The own edits stay where that cannot be read. */
  async readTheirs(): Promise<MailTemplate | null> {
    try {
      return await this.#storage.read(this.state.getState().template.id);
    } catch (failure) {
      this.state.setState({ failure });
      return null;
    }
  }

  /** What is edited, to be opened again on top of another state of the template. */
  ownEdits(): KeptEdits {
    const { document } = mailBuilderStore.getState();
    return { ...this.#newAttempt(true).body, document: document ?? undefined };
  }

  /** Saves by itself: once the edits pause, when the network is back, and after signing in again. */
  startAutosaving(): void {
    const { signal } = this.#life;
    let pause: ReturnType<typeof setTimeout> | undefined;
    const saveSoon = () => {
      clearTimeout(pause);
      if (mailBuilderStore.getState().changes === 0) return;
      pause = setTimeout(() => void this.save({ autosave: true }), QUIET_MS);
    };
    const stop = mailBuilderStore.subscribe((now, before) => {
      if (now.changes !== before.changes) saveSoon();
    });
    saveSoon();
    globalThis.addEventListener?.('online', saveSoon, { signal });
    const stopWaiting = onInterruptionEnd(saveSoon);
    signal.addEventListener('abort', () => {
      clearTimeout(pause);
      stop();
      stopWaiting();
    });
  }

  /** The last edits are still sent, or else kept, unless the member gives them up. */
  leave({ losingEdits = false } = {}): void {
    if (this.#life.signal.aborted) return;
    // Taken now: another template may be open by the time a running save has ended.
    const isOwed = !losingEdits && mailBuilderStore.getState().changes > 0;
    const last = isOwed ? this.#newAttempt(true) : null;
    this.#life.abort();
    if (last) this.#depart(last);
    else void this.#forgetKept();
  }

  #depart(last: Attempt): void {
    const { id } = this.state.getState().template;
    const sent = this.#sendLast(last).finally(() => {
      if (departures.get(id) === sent) departures.delete(id);
    });
    departures.set(id, sent);
  }

  async #sendLast(last: Attempt): Promise<void> {
    const { body, key } = last;
    await this.#running;
    const { template, hasConflict } = this.state.getState();
    const { id, version } = template;
    await this.#keep({ ...body, version });
    if (hasConflict) return;
    try {
      const lost = this.#unanswered;
      const before = lost && (await this.#storage.save(id, lost.body, { key: lost.key }));
      await this.#storage.save(id, { ...body, version: before?.version ?? version }, { key });
      await this.#forgetKept();
    } catch (failure) {
      logger.warn('The last edits of a mail stay on this device', failure);
      if (failure instanceof ApiError) return;
      const wait = new AbortController();
      stranded.set(id, wait);
      const options = { once: true, signal: wait.signal };
      globalThis.addEventListener?.('online', () => this.#depart(last), options);
    }
  }

  async #forgetKept(): Promise<void> {
    if (this.#hasKept) await this.#keep(undefined);
  }

  async #keep(edits: SavedTemplate | undefined): Promise<void> {
    this.#hasKept = edits !== undefined;
    try {
      await this.#storage.keep(this.state.getState().template.id, edits);
    } catch (failure) {
      logger.warn('This device keeps no edits', failure);
    }
  }

  async #saveAll(autosave: boolean): Promise<void> {
    this.state.setState({ isSaving: true });
    await this.#saveOnce(autosave);
    while (this.#queued !== 'none' && !this.#life.signal.aborted) {
      const isAutomatic = this.#queued === 'automatic';
      this.#queued = 'none';
      if (!isAutomatic || !this.state.getState().hasConflict) await this.#saveOnce(isAutomatic);
    }
    this.state.setState({ isSaving: false });
  }

  async #saveOnce(autosave: boolean): Promise<void> {
    // A save whose answer was lost may have been done. Repeated under its key it is done only
    // once, and tells the version that the next one needs.
    const repeated = this.#unanswered;
    const attempt = repeated ?? this.#newAttempt(autosave);
    const { template } = this.state.getState();
    try {
      const { key } = attempt;
      const saved = await this.#storage.save(template.id, attempt.body, { key });
      this.#unanswered = null;
      this.state.setState({ template: saved, failure: null, hasConflict: false });
      void this.#forgetKept();
      if (this.#life.signal.aborted) return;
      settleEdits(attempt.changes);
    } catch (failure) {
      this.#unanswered = isAnswer(failure) ? null : attempt;
      if (hasCode(failure, 'VERSION_CONFLICT')) this.state.setState({ hasConflict: true });
      else this.state.setState({ failure });
      // The page may be closed before anything goes well again.
      if (!this.#life.signal.aborted) void this.#keep(attempt.body);
      return;
    }
    const isBehind = mailBuilderStore.getState().changes > 0 || !autosave;
    if (repeated && isBehind) await this.#saveOnce(autosave);
  }

  #newAttempt(autosave: boolean): Attempt {
    const { document, meta, changes } = mailBuilderStore.getState();
    const { name, subject, preheader, mode, direction, html } = meta;
    const body = {
      version: this.state.getState().template.version,
      ...(name.trim() && { name: name.trim() }),
      subject,
      preheader,
      mode,
      direction,
      language: meta.language === 'ar' ? 'ar' : 'en',
      autosave,
      ...(mode === 'code' && { html }),
      ...(document && { document }),
    } as const;
    return { body, key: crypto.randomUUID(), changes };
  }
}

/** Above 500 it is a proxy in between that speaks, and the save may have been done. */
function isAnswer(failure: unknown): boolean {
  return failure instanceof ApiError && failure.status <= 500;
}

/** Edits that were made while the save was under way are still to be saved. */
function settleEdits(saved: number): void {
  const { changes, markSaved } = mailBuilderStore.getState();
  if (changes === saved) markSaved();
  else mailBuilderStore.setState({ changes: changes - saved, savedAt: Date.now() });
}
