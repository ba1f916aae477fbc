import { createHash, randomUUID } from 'node:crypto';
import fs from 'node:fs';
import { tmpdir } from 'node:os';
import { basename, dirname, join } from 'node:path';
import { sharedCollection } from '#service/store/collection.ts';
import { IN_MEMORY, type Store } from '#service/store/store.ts';

/** What a record holds in place of a file's content. Never take one from a request. */
export interface StoredBytes {
  id: string;
  size: number;
  /** In hexadecimal. */
  sha256: string;
}

const keptIn = sharedCollection<StoredBytes>('stored-bytes');

/**
 * The contents of all files, in a folder beside the data file. New ones wait in `pending/` and
 * move up when their transaction is saved, so that neither a refusal nor a crash leaves a record
 * without its bytes, or bytes without their record.
 */
export class ByteStore {
  readonly #store: Store;
  readonly #folder: string;
  readonly #isTemporary: boolean;
  /** Files that were found intact, as the disk dated them then. */
  readonly #intact = new Set<string>();

  constructor(store: Store, dataFile: string) {
    this.#store = store;
    this.#isTemporary = dataFile === IN_MEMORY;
    this.#folder = this.#isTemporary
      ? fs.mkdtempSync(join(tmpdir(), 'velkari-bytes-'))
      : join(dirname(dataFile), 'bytes');
    fs.mkdirSync(this.#pending(''), { recursive: true });
    for (const id of fs.readdirSync(this.#pending(''))) {
      if (keptIn({ store }).find(id)) this.#settle(id);
      else this.discard(id);
    }
  }

  /** Stays if the running transaction is saved. */
  keep(content: Uint8Array): StoredBytes {
    const id = randomUUID();
    fs.writeFileSync(this.#pending(id), content);
    return this.adopt({ id, size: content.length, sha256: sha256(content) });
  }

  /** For a second record, so that each can be removed without the other. Takes no room. */
  copy(stored: StoredBytes): StoredBytes {
    const id = randomUUID();
    fs.linkSync(this.#pathOf(stored), this.#pending(id));
    return this.adopt({ ...stored, id });
  }

  /** Gone once the running transaction is saved. */
  remove({ id }: StoredBytes): void {
    keptIn({ store: this.#store }).remove(id);
    this.#store.afterCommit(() => fs.rmSync(join(this.#folder, id), { force: true }));
  }

  /** Into memory: the whole, or its first `length` bytes. */
  read(stored: StoredBytes, length = stored.size): Buffer {
    const content = Buffer.alloc(Math.min(length, stored.size));
    const file = fs.openSync(this.#pathOf(stored), 'r');
    try {
      fs.readSync(file, content);
      return content;
    } finally {
      fs.closeSync(file);
    }
  }

  /** The whole, or null once the disk holds anything but what was kept. */
  readIntact(stored: StoredBytes): Buffer | null {
    if (!fs.existsSync(this.#pathOf(stored))) return null;
    const content = this.read(stored);
    return sha256(content) === stored.sha256 ? content : null;
  }

  /** For a look at its record: reads it again only once the disk has a new date for it. */
  isIntact(stored: StoredBytes): boolean {
    const date = fs.statSync(this.#pathOf(stored), { throwIfNoEntry: false })?.mtimeMs;
    const state = `${stored.id} ${stored.sha256} ${date}`;
    if (!this.#intact.has(state) && this.readIntact(stored)) this.#intact.add(state);
    return this.#intact.has(state);
  }

  /** `end` is the last byte that is read. */
  stream(stored: StoredBytes, range?: { start: number; end: number }): fs.ReadStream {
    return fs.createReadStream('', { fd: fs.openSync(this.#pathOf(stored), 'r'), ...range });
  }

  /** Slow, so outside any transaction. The caller then either adopts or discards it. */
  async receive(chunks: AsyncIterable<Uint8Array>): Promise<StoredBytes> {
    const id = randomUUID();
    const hash = createHash('sha256');
    const file = await fs.promises.open(this.#pending(id), 'wx');
    let size = 0;
    try {
      for await (const chunk of chunks) {
        hash.update(chunk);
        size += chunk.length;
        await file.appendFile(chunk);
      }
    } catch (failure) {
      this.discard(id);
      throw failure;
    } finally {
      await file.close();
    }
    return { id, size, sha256: hash.digest('hex') };
  }

  adopt(received: StoredBytes): StoredBytes {
    this.#store.afterUndo(() => this.discard(received.id));
    keptIn({ store: this.#store }).save(received);
    this.#store.afterCommit(() => this.#settle(received.id));
    return received;
  }

  /** Leaves alone what a saved transaction has adopted. */
  discard(id: string): void {
    fs.rmSync(this.#pending(id), { force: true });
  }

  /** For a data file that was moved to `directory`; this store is empty afterwards. */
  moveAllTo(directory: string): void {
    fs.renameSync(this.#folder, join(directory, basename(this.#folder)));
    fs.mkdirSync(this.#pending(''), { recursive: true });
  }

  dispose(): void {
    if (this.#isTemporary) fs.rmSync(this.#folder, { recursive: true, force: true });
  }

  #settle(id: string): void {
    fs.renameSync(this.#pending(id), join(this.#folder, id));
  }

  #pathOf({ id }: StoredBytes): string {
    return fs.existsSync(this.#pending(id)) ? this.#pending(id) : join(this.#folder, id);
  }

  #pending(id: string): string {
    return join(this.#folder, 'pending', id);
  }
}

function sha256(content: Uint8Array): string {
  return createHash('sha256').update(content).digest('hex');
}
