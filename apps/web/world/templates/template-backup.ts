/*
 * Keeps one backup for each template under a key made from its world id. Writing and removing
 * share one path, which logs a failed change and then resolves, so callers may drop the promise.
 */
import { type KeyValueStore, openKeyValueStore } from '#core/browser/key-value-store.ts';
import { logger } from '#core/kit/logger.ts';
import { WorldSerializer } from '#rules/office/format/world-codec.ts';
import { isRecord } from '#rules/office/plain-data.ts';
import type { WorldDocument } from '#rules/office/world-document.ts';
import { TEMPLATE_PREFIX } from '#world/storage/office-keys.ts';

/** A template's unsaved edits on the operator's computer. The studio works without: nothing rejects. */
export class TemplateBackup {
  readonly #key: string;
  readonly #store: KeyValueStore;

  constructor(worldId: string, store = openKeyValueStore()) {
    this.#key = `${TEMPLATE_PREFIX}${worldId}`;
    this.#store = store;
  }

  async read(): Promise<WorldDocument | undefined> {
    try {
      const stored = await this.#store.get(this.#key);
      // A removed or absent entry is no record and gives undefined. The snapshot goes through JSON
      // because the serializer reads text, and one it refuses ends in the catch below.
      if (isRecord(stored)) return WorldSerializer.deserialize(JSON.stringify(stored.snapshot));
    } catch (failure) {
      logger.warn('The backup of the template could not be read.', failure);
    }
    return undefined;
  }

  write(snapshot: WorldDocument): Promise<void> {
    return this.#put({ snapshot, at: Date.now() });
  }

  remove(): Promise<void> {
    // Undefined takes the place of the record, so a later read finds no backup.
    return this.#put(undefined);
  }

  async #put(value: unknown): Promise<void> {
    await this.#store
      .write({ [this.#key]: value })
      .catch((failure) => logger.warn('The backup of the template could not be changed.', failure));
  }
}
