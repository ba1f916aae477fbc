import { copyFileSync, existsSync, readFileSync, writeFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { decrypt, encrypt, randomSecret } from '#service/frame/secrets.ts';
import { IN_MEMORY } from './store.ts';

const FILE_NAME = 'data.key';

/**
 * For secrets that the service must use again, so that a digest will not do. It lies beside the
 * data file, readable by its owner only: a copy of the data file alone gives none of them away.
 */
export class DataKey {
  readonly #file: string | null;
  readonly #key: string;

  constructor(dataFile: string) {
    this.#file = dataFile === IN_MEMORY ? null : join(dirname(dataFile), FILE_NAME);
    const kept = this.#file && existsSync(this.#file) && readFileSync(this.#file, 'utf8');
    this.#key = kept || randomSecret();
    if (this.#file && !kept) writeFileSync(this.#file, this.#key, { mode: 0o600, flush: true });
  }

  lock(secret: string): string {
    return encrypt(secret, this.#key);
  }

  /** Null when it was locked with another key: the data file was moved without its own. */
  unlock(locked: string): string | null {
    try {
      return decrypt(locked, this.#key);
    } catch {
      return null;
    }
  }

  /** For a data file that was moved to `directory`. */
  copyTo(directory: string): void {
    if (this.#file) copyFileSync(this.#file, join(directory, FILE_NAME));
  }
}
