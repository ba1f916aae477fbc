/*
 * Maps keys to stored files and keeps that map in step with a directory and a JSON index. On
 * construction it loads the index, skips invalid entries and then deletes files that no entry
 * names. Later changes take effect in memory at once and reach the index file after a delay, or
 * immediately through `flush`. Adding an entry may evict others, and dropping one deletes its file
 * too.
 */
import { mkdirSync, readdirSync, rmSync } from 'node:fs';
import { join } from 'node:path';
import { z } from 'zod';
import { attempt, readRecord, writeAtomically } from '#desktop/main/files.ts';
import type { Log } from '#desktop/main/log.ts';

const WRITE_DELAY_MS = 1000;
/** Evicting a little more than is needed spares the next downloads the work. */
const SHARE_AFTER_EVICTION = 0.9;

const CacheEntry = z.object({
  // The name becomes part of a path.
  file: z.string().regex(/^[0-9a-f-]{36}$/),
  size: z.number().nonnegative(),
  sha256: z.string(),
  etag: z.string().nullable(),
  lastModified: z.string().nullable(),
  contentType: z.string().regex(/^[ -~]*$/),
  storedAt: z.number(),
  freshUntil: z.number(),
  lastAccess: z.number(),
});

export type CacheEntry = z.infer<typeof CacheEntry>;

/** Knows the cache's files, and deletes a file together with its entry. */
export class CacheIndex {
  readonly #indexFile: string;
  readonly #filesDirectory: string;
  readonly #limitBytes: number;
  readonly #entries = new Map<string, CacheEntry>();
  /**
   * The sum of all entry sizes. `#add` and `drop` change it together with the map, and eviction
   * relies on the two agreeing.
   */
  #totalBytes = 0;
  #pendingWrite: NodeJS.Timeout | undefined;

  constructor(directory: string, limitBytes: number, log: Log) {
    this.#indexFile = join(directory, 'index.json');
    this.#filesDirectory = join(directory, 'files');
    this.#limitBytes = limitBytes;
    const stored = readRecord(this.#indexFile, () =>
      log.warn('cache', 'index unreadable; starting with an empty cache'),
    );
    for (const [key, value] of Object.entries(stored)) {
      const entry = CacheEntry.safeParse(value).data;
      if (entry) this.#add(key, entry);
    }
    // Must follow the loading of entries, or each stored file would look unknown and be deleted.
    if (!attempt(() => this.#sweep())) log.warn('cache', 'directory unusable');
  }

  find(key: string): CacheEntry | undefined {
    return this.#entries.get(key);
  }

  pathOf(file: string): string {
    return join(this.#filesDirectory, file);
  }

  put(key: string, entry: CacheEntry): void {
    // The old entry under this key goes first: `#add` would overwrite it in the map but leave its
    // size in the total and its file on the disk.
    this.drop(key);
    this.#evictFor(entry.size);
    this.#add(key, entry);
    this.#persistSoon();
  }

  revise(entry: CacheEntry, change: Partial<CacheEntry>): void {
    // Changes the object itself, so the map and whoever holds the entry see the same values.
    Object.assign(entry, change);
    this.#persistSoon();
  }

  drop(key: string): void {
    const entry = this.#entries.get(key);
    if (!entry) return;
    this.#entries.delete(key);
    this.#totalBytes -= entry.size;
    this.deleteFile(entry.file);
    this.#persistSoon();
  }

  /** What cannot be deleted now is swept up at the next start. */
  deleteFile(file: string): void {
    attempt(() => rmSync(this.pathOf(file)));
  }

  flush(): void {
    clearTimeout(this.#pendingWrite);
    // Clearing the field lets `#persistSoon` schedule again; a leftover value would block later
    // writes.
    this.#pendingWrite = undefined;
    const index = JSON.stringify(Object.fromEntries(this.#entries));
    attempt(() => writeAtomically(this.#indexFile, index));
  }

  #add(key: string, entry: CacheEntry): void {
    this.#entries.set(key, entry);
    this.#totalBytes += entry.size;
  }

  /** Before the newcomer is added, so that even a huge one is still there to be answered. */
  #evictFor(newBytes: number): void {
    if (this.#totalBytes + newBytes <= this.#limitBytes) return;
    // Sorts a copy, so dropping entries inside the loop does not disturb it.
    const oldestFirst = [...this.#entries].sort(([, a], [, b]) => a.lastAccess - b.lastAccess);
    for (const [key] of oldestFirst) {
      // With a limit of 100, 80 stored and 40 new, eviction starts because 120 is too much, and
      // stops at 90 or less: dropping one file of 40 gives 80.
      if (this.#totalBytes + newBytes <= this.#limitBytes * SHARE_AFTER_EVICTION) return;
      this.drop(key);
    }
  }

  #sweep(): void {
    mkdirSync(this.#filesDirectory, { recursive: true });
    const known = new Set([...this.#entries.values()].map(({ file }) => file));
    for (const file of readdirSync(this.#filesDirectory)) {
      if (!known.has(file)) this.deleteFile(file);
    }
  }

  #persistSoon(): void {
    // A timer that is already running is kept, so steady changes cannot put off the write beyond a
    // second.
    this.#pendingWrite ??= setTimeout(() => this.flush(), WRITE_DELAY_MS);
  }
}
