/*
 * Answers requests for public content from the disk and turns to the network when a copy is
 * absent, damaged or no longer fresh. `get` reads and checks the copy, then starts a download or
 * joins a running one, which yields either a stored entry or an answer passed through unstored.
 * The index owns the entries and their files; this class adds the running downloads and the memory
 * of checked digests. Entries are shared objects that are revised in place, so comparisons by
 * identity are meaningful.
 */
import { createHash, randomUUID } from 'node:crypto';
import { readFile } from 'node:fs/promises';
import type { Log } from '#desktop/main/log.ts';
import { type CacheEntry, CacheIndex } from './cache-index.ts';
import { freshness, NOT_TO_BE_STORED } from './freshness.ts';
import { plainAnswer } from './plain-answer.ts';
import { saveDownload } from './save-download.ts';

const DEFAULT_LIMIT_BYTES = 2 * 1024 ** 3;
const DOWNLOAD_TIMEOUT_MS = 120_000;
/**
 * The least time a copy rests after a 304. With no caching headers on that answer it would
 * otherwise be stale again at once.
 */
const FRESH_AFTER_REVALIDATION_MS = 60_000;

type Source = 'hit' | 'stale' | 'miss' | 'revalidated';
type Download = { entry: CacheEntry; source: Source } | { passedThrough: Response };
type Bytes = Buffer<ArrayBuffer>;

interface Options {
  directory: string;
  fetchPublic(key: string, headers: Headers, signal: AbortSignal): Promise<Response>;
  log: Log;
  limitBytes?: number;
}

/** Public content on the disk: fresh files need no network, stale ones stand in when it fails. */
export class AssetCache {
  readonly #index: CacheIndex;
  readonly #fetchPublic: Options['fetchPublic'];
  /**
   * Holds a key from the start of its download until that settles, whether it succeeds or fails.
   */
  readonly #downloads = new Map<string, Promise<Download>>();
  /** Entries whose digest has been found right in this run. */
  readonly #checked = new WeakSet<CacheEntry>();

  constructor({ directory, fetchPublic, log, limitBytes = DEFAULT_LIMIT_BYTES }: Options) {
    this.#index = new CacheIndex(directory, limitBytes, log);
    this.#fetchPublic = fetchPublic;
  }

  /** Never rejects. The key is a path with its query. */
  async get(key: string): Promise<Response> {
    const known = this.#index.find(key);
    const bytes = known && (await this.#readIntact(key, known));
    // A damaged copy counts as none, so the request below goes out without conditions: a 304 would
    // be useless with no bytes to serve.
    const copy = known && bytes ? { entry: known, bytes } : null;
    if (copy && copy.entry.freshUntil > Date.now()) return this.#respond(copy, 'hit');

    // A refused connection, a timeout and a failed save all become null here, and lead to the
    // stale copy or the 504.
    const download = await this.#sharedDownload(key, copy?.entry).catch(() => null);
    if (!download) {
      if (copy) return this.#respond(copy, 'stale');
      return plainAnswer(504, 'Velkari could not reach the network for this file.');
    }
    if ('passedThrough' in download) return download.passedThrough;
    const { entry, source } = download;
    // After a 304 the entry is the same object as before, and its bytes are already in memory. A
    // new entry is read from the disk, and gives a 404 if its file is gone or damaged by then.
    const latest = entry === copy?.entry ? copy.bytes : await this.#readIntact(key, entry);
    return latest ? this.#respond({ entry, bytes: latest }, source) : plainAnswer(404, 'Not found');
  }

  flush(): void {
    this.#index.flush();
  }

  /** Whole, because a streamed body is far slower through the app protocol. Drops what is damaged. */
  async #readIntact(key: string, entry: CacheEntry): Promise<Bytes | null> {
    const bytes = await readFile(this.#index.pathOf(entry.file)).catch(() => null);
    // The size is compared on each read, the digest only until it has matched once for this entry.
    const isIntact =
      bytes?.length === entry.size &&
      (this.#checked.has(entry) ||
        createHash('sha256').update(bytes).digest('hex') === entry.sha256);
    // The entry is dropped only while the key still leads to it, because another download may have
    // replaced it during the read.
    if (isIntact) this.#checked.add(entry);
    else if (this.#index.find(key) === entry) this.#index.drop(key);
    return isIntact ? bytes : null;
  }

  #respond({ entry, bytes }: { entry: CacheEntry; bytes: Bytes }, source: Source): Response {
    // Moves the entry to the back of the eviction order, even when a stale copy is served.
    this.#index.revise(entry, { lastAccess: Date.now() });
    return new Response(bytes, {
      headers: {
        'content-type': entry.contentType,
        'content-length': String(entry.size),
        'cache-control': 'no-cache',
        'x-velkari-cache': source,
      },
    });
  }

  async #sharedDownload(key: string, current: CacheEntry | undefined): Promise<Download> {
    // Nothing is awaited between this lookup and the `set` below, so two requests cannot both
    // start a download for one key.
    const running = this.#downloads.get(key);
    if (!running) {
      const download = this.#download(key, current).finally(() => this.#downloads.delete(key));
      this.#downloads.set(key, download);
      return download;
    }
    const shared = await running;
    // An answer that was not stored can be read once only, by the request that asked for it.
    if ('passedThrough' in shared) return { passedThrough: plainAnswer(404, 'Not found') };
    return { entry: shared.entry, source: 'revalidated' };
  }

  async #download(key: string, current: CacheEntry | undefined): Promise<Download> {
    const signal = AbortSignal.timeout(DOWNLOAD_TIMEOUT_MS);
    const answer = await this.#fetchPublic(key, conditionsFor(current), signal);
    const freshForMs = freshness(answer.headers, Date.now());
    // A 304 without a current entry has nothing to renew; it is not `ok` and is passed through
    // below.
    if (answer.status === 304 && current) {
      this.#index.revise(current, {
        freshUntil: Date.now() + Math.max(freshForMs, FRESH_AFTER_REVALIDATION_MS),
        etag: answer.headers.get('etag') ?? current.etag,
      });
      return { entry: current, source: 'revalidated' };
    }
    if (!answer.ok || !answer.body || freshForMs === NOT_TO_BE_STORED) {
      return { passedThrough: answer };
    }
    return { entry: await this.#store(key, answer, freshForMs), source: 'miss' };
  }

  async #store(key: string, answer: Response, freshForMs: number): Promise<CacheEntry> {
    // A new name for each download leaves the old file readable until `put` swaps the entries.
    const file = randomUUID();
    const saved = await saveDownload(key, answer, this.#index.pathOf(file)).catch((failure) => {
      // Removes what was written so far, then fails again so that `get` can fall back to the old
      // copy.
      this.#index.deleteFile(file);
      throw failure;
    });
    const now = Date.now();
    const entry: CacheEntry = {
      file,
      ...saved,
      etag: answer.headers.get('etag'),
      lastModified: answer.headers.get('last-modified'),
      contentType: answer.headers.get('content-type') ?? 'application/octet-stream',
      storedAt: now,
      freshUntil: now + freshForMs,
      lastAccess: now,
    };
    // The digest was just taken from the download, so the first read compares only the size.
    this.#checked.add(entry);
    this.#index.put(key, entry);
    return entry;
  }
}

function conditionsFor(entry: CacheEntry | undefined): Headers {
  // The etag is preferred; the modification date is used only without one. With neither, the
  // request is unconditional.
  if (entry?.etag) return new Headers({ 'if-none-match': entry.etag });
  return new Headers(entry?.lastModified ? { 'if-modified-since': entry.lastModified } : {});
}
