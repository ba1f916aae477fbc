/*
 * Keeps entries in a Map in memory and can be made to fail after a set number of batches.
 */
import type { KeyValueStore } from '#core/browser/key-value-store.ts';

export class MemoryStore implements KeyValueStore {
  readonly entries = new Map<string, unknown>();
  /** The batches that still succeed before the power goes. */
  writesLeft = Infinity;

  async get(key: string): Promise<unknown> {
    return structuredClone(this.entries.get(key));
  }

  async keys(prefix = ''): Promise<string[]> {
    return [...this.entries.keys()].filter((key) => key.startsWith(prefix)).sort();
  }

  async write(batch: Readonly<Record<string, unknown>>): Promise<void> {
    // With 1 left, the first batch passes and the second throws before it sets an entry.
    if (this.writesLeft-- <= 0) throw new Error('Cut off');
    for (const [key, value] of Object.entries(structuredClone(batch))) this.entries.set(key, value);
  }
}
