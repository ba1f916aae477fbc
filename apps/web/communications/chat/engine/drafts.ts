import { type ChatSession, quietly } from './chat-session.ts';

const SAVE_AFTER_MS = 1500;

/** Kept apart from the engine's state, so that a keystroke draws only the composer again. */
export class Drafts {
  readonly #session: ChatSession;
  readonly #texts = new Map<string, string>();
  readonly #watchers = new Set<() => void>();
  /** One at a time: typing in another conversation takes its place. */
  #unsaved: { id: string; timer: ReturnType<typeof setTimeout> } | null = null;

  constructor(session: ChatSession) {
    this.#session = session;
  }

  textOf(id: string): string {
    return this.#texts.get(id) ?? '';
  }

  watch(onChange: () => void): () => void {
    this.#watchers.add(onChange);
    return () => this.#watchers.delete(onChange);
  }

  /** What has been typed here is newer than what the service keeps. */
  async load(): Promise<void> {
    for (const [id, text] of Object.entries(await this.#session.api.drafts())) {
      if (!this.#texts.has(id)) this.#remember(id, text);
    }
  }

  set(id: string, text: string): void {
    this.#remember(id, text);
    if (!this.#session.isFullMessenger) return;
    clearTimeout(this.#unsaved?.timer);
    this.#unsaved = { id, timer: setTimeout(() => this.saveNow(), SAVE_AFTER_MS) };
  }

  clear(id: string): void {
    if (this.#unsaved?.id !== id) this.saveNow();
    this.set(id, '');
    this.saveNow();
  }

  saveNow(): void {
    if (!this.#unsaved) return;
    const { id, timer } = this.#unsaved;
    clearTimeout(timer);
    this.#unsaved = null;
    quietly(this.#session.api.saveDraft(id, this.textOf(id)));
  }

  #remember(id: string, text: string): void {
    this.#texts.set(id, text);
    for (const watcher of this.#watchers) watcher();
  }
}
