import type { deviceStorage } from '#core/browser/web-storage.ts';
import type { ChatIdentity } from './chat-session.ts';

/**
 * What a member wrote and the service does not have yet. It outlasts the engine, which ends with
 * every reload and on every way between dashboard and office. Each member has their own.
 */
export class Shelf<Item> {
  readonly #storage: typeof deviceStorage;
  readonly #key: string;
  /** Stands in while the storage is blocked or full. */
  #unstored: Record<string, Item> | null = null;

  constructor(storage: typeof deviceStorage, name: string, { org, userId }: ChatIdentity) {
    this.#storage = storage;
    this.#key = `velkari.chat.${name}.v1:${org}:${userId}`;
  }

  /** Read afresh each time: another tab or engine may have changed it. */
  all(): Record<string, Item> {
    return this.#unstored ?? Object(this.#storage.getJson(this.#key));
  }

  /** Its items as another tab has left them; nothing when the event is about something else. */
  changedBy({ key, newValue }: StorageEvent): Record<string, Item> | undefined {
    return key === this.#key ? Object(JSON.parse(newValue ?? 'null')) : undefined;
  }

  put(id: string, item: Item): void {
    this.#write({ ...this.all(), [id]: item });
  }

  remove(id: string): void {
    const { [id]: removed, ...rest } = this.all();
    if (removed !== undefined) this.#write(rest);
  }

  #write(items: Record<string, Item>): void {
    const isStored =
      Object.keys(items).length === 0
        ? this.#storage.removeItem(this.#key)
        : this.#storage.setItem(this.#key, JSON.stringify(items));
    this.#unstored = isStored ? null : items;
  }
}
