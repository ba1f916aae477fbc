import { createStore } from 'zustand/vanilla';
import type { SavedTemplate } from '#contracts/mail/template-calls.ts';
import type { MailTemplate } from '#contracts/mail/templates.ts';
import { logger } from '#core/kit/logger.ts';
import { ApiError, hasCode } from '#core/service/api-error.ts';
import { mailBuilderStore } from '#mail/design/store/mail-builder-store.ts';

/** After the last edit. */
const QUIET_MS = 2500;

export interface SavingState {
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
}

interface Attempt {
  body: SavedTemplate;
  key: string;
  /** The edits that it holds. */
  changes: number;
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

  constructor(template: MailTemplate, storage: TemplateStorage) {
    this.#storage = storage;
    this.state = createStore<SavingState>(() => ({
      template,
      isSaving: false,
      failure: null,
      hasConflict: false,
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

  /** Saves by itself, once the edits pause and when the network comes back. */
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
    globalThis.addEventListener?.('online', saveSoon, { signal });
    signal.addEventListener('abort', () => {
      clearTimeout(pause);
      stop();
    });
  }

  /** The last edits are still sent, unless the member gives them up. */
  leave({ losingEdits = false } = {}): void {
    if (this.#life.signal.aborted) return;
    const isOwed = !losingEdits && !this.state.getState().hasConflict;
    // Taken now: another template may be open by the time a running save has ended.
    const last = isOwed && mailBuilderStore.getState().changes > 0 ? this.#newAttempt(true) : null;
    this.#life.abort();
    if (last) void this.#sendLast(last);
  }

  async #sendLast({ body, key }: Attempt): Promise<void> {
    await this.#running;
    const { id, version } = this.state.getState().template;
    try {
      await this.#storage.save(id, { ...body, version }, { key });
    } catch (failure) {
      logger.warn('The last edits of a mail were not saved', failure);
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
      if (this.#life.signal.aborted) return;
      settleEdits(attempt.changes);
    } catch (failure) {
      this.#unanswered = failure instanceof ApiError ? null : attempt;
      if (hasCode(failure, 'VERSION_CONFLICT')) this.state.setState({ hasConflict: true });
      else this.state.setState({ failure });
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

/** Edits that were made while the save was under way are still to be saved. */
function settleEdits(saved: number): void {
  const { changes, markSaved } = mailBuilderStore.getState();
  if (changes === saved) markSaved();
  else mailBuilderStore.setState({ changes: changes - saved, savedAt: Date.now() });
}
