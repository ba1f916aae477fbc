import { deviceStorage } from '#core/browser/web-storage.ts';
import { type ChatSession, quietly } from './chat-session.ts';
import { Shelf } from './unsent-store.ts';

const REPLY = 'reply:';
const SAVE_AFTER_MS = 1500;

interface ShelvedDraft {
  /** Empty when the service's draft has been sent or erased. */
  text: string;
  /** What the service held then. If it holds something else by now, that is the newer one. */
  over: string;
}

/** Kept apart from the engine's state, so that a keystroke draws only the composer again. */
export class Drafts {
  readonly #session: ChatSession;
  readonly #texts = new Map<string, string>();
  /** Since it was last sent or erased: what another tab makes of it leaves it alone. */
  readonly #typedHere = new Set<string>();
  readonly #watchers = new Set<() => void>();
  /** Until the service has them. */
  readonly #shelf: Shelf<ShelvedDraft>;
  #onService: Record<string, string> = {};
  /** One at a time: typing in another conversation takes its place. */
  #unsaved: { id: string; timer: ReturnType<typeof setTimeout> } | null = null;

  constructor(session: ChatSession) {
    this.#session = session;
    this.#shelf = new Shelf(deviceStorage, 'drafts', session);
  }

  textOf(id: string): string {
    return this.#texts.get(id) ?? '';
  }

  watch(onChange: () => void): () => void {
    this.#watchers.add(onChange);
    return () => this.#watchers.delete(onChange);
  }

  /** What has been typed here meanwhile is newer than both the shelf's and the service's. */
  async load(): Promise<void> {
    const shelved = Object.entries(this.#shelf.all());
    const onService = await this.#session.api.drafts().catch((failure) => {
      for (const [id, { text }] of shelved) this.#fill(id, text);
      throw failure;
    });
    this.#onService = { ...onService, ...this.#onService };
    for (const [id, { text, over }] of shelved) {
      if (this.#texts.has(id)) continue;
      const held = onService[id] ?? '';
      if (held === over || (held && text.startsWith(held))) {
        this.#remember(id, text);
        this.#save(id);
      } else {
        this.#shelf.remove(id);
      }
    }
    for (const [id, text] of Object.entries(onService)) this.#fill(id, text);
  }

  /** Of another tab, which may have sent the draft that this one still shows. */
  hear(event: StorageEvent): void {
    const shelved = this.#shelf.changedBy(event);
    if (!shelved) return;
    for (const id of new Set([...Object.keys(shelved), ...this.#texts.keys()])) {
      const text = shelved[id]?.text ?? (isReplyDraft(id) ? '' : undefined);
      if (text === undefined || this.#typedHere.has(id)) continue;
      this.#remember(id, text);
      if (!isReplyDraft(id)) this.#onService[id] = text;
    }
  }

  /** Perhaps from another device, which may have added to the draft. What was typed since stays. */
  noteSent(id: string, body: string): void {
    const text = this.textOf(id);
    const isSaved = text === this.#onService[id] && this.#unsaved?.id !== id;
    if (!text.trim() || !isSaved || !body.startsWith(text.trim())) return;
    this.#remember(id, '');
    this.#typedHere.delete(id);
    this.#onService[id] = '';
  }

  set(id: string, text: string): void {
    this.#remember(id, text);
    if (text) this.#typedHere.add(id);
    else this.#typedHere.delete(id);
    if (!this.#session.isFullMessenger) return;
    clearTimeout(this.#unsaved?.timer);
    if (this.#unsaved && this.#unsaved.id !== id) this.#shelve(this.#unsaved.id);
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
    this.#shelve(id);
    this.#save(id);
  }

  #shelve(id: string): void {
    const text = this.textOf(id);
    if (text || !isReplyDraft(id)) this.#shelf.put(id, { text, over: this.#onService[id] ?? '' });
    else this.#shelf.remove(id);
  }

  #save(id: string): void {
    if (isReplyDraft(id) || this.#session.hasEnded) return;
    const text = this.textOf(id);
    const saved = this.#session.api.saveDraft(id, text).then(() => {
      this.#onService[id] = text;
      const shelved = this.#shelf.all()[id];
      if (shelved?.text === text) this.#shelf.remove(id);
      else if (shelved) this.#shelf.put(id, { ...shelved, over: text });
    });
    quietly(saved);
  }

  #fill(id: string, text: string): void {
    if (!this.#texts.has(id)) this.#remember(id, text);
  }

  #remember(id: string, text: string): void {
    this.#texts.set(id, text);
    for (const watcher of this.#watchers) watcher();
  }
}

/** A conversation's draft has the conversation's id. The service keeps none for a thread. */
export const replyDraftId = (rootId: string) => REPLY + rootId;

const isReplyDraft = (id: string) => id.startsWith(REPLY);
