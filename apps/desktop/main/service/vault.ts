import { readFileSync, rmSync } from 'node:fs';
import { join } from 'node:path';
import { z } from 'zod';
import { isMissingFile, writeAtomically } from '#desktop/main/files.ts';
import type { Log } from '#desktop/main/log.ts';
import type { Cipher } from '#desktop/runtime/runtime.ts';
import { RefreshToken } from './tokens.ts';

const OWNER_ONLY = 0o600;

const StoredSession = z.object({ refreshToken: RefreshToken, remote: z.string() });

/** Keeps the refresh token between runs. Without the system's encryption it keeps nothing. */
export class Vault {
  readonly #file: string;
  readonly #cipher: Cipher;
  readonly #log: Log;
  /** Encrypting takes a while: a save that was overtaken must not bring an old session back. */
  #latestChange = 0;

  constructor(userData: string, cipher: Cipher, log: Log) {
    this.#file = join(userData, 'session.bin');
    this.#cipher = cipher;
    this.#log = log;
  }

  /** A token is never given to another service than the one that issued it. */
  async load(remote: string): Promise<string | null> {
    try {
      if (!(await this.#cipher.isAvailable())) return null;
      const text = await this.#cipher.decrypt(readFileSync(this.#file));
      const stored = StoredSession.safeParse(parseQuietly(text)).data;
      return stored?.remote === remote ? stored.refreshToken : null;
    } catch (failure) {
      if (!isMissingFile(failure)) {
        this.#log.warn('vault', 'stored session unreadable; starting signed out', failure);
      }
      return null;
    }
  }

  async save(refreshToken: string, remote: string): Promise<void> {
    const change = ++this.#latestChange;
    try {
      if (!(await this.#cipher.isAvailable())) return;
      const session = { refreshToken, remote, savedAt: new Date().toISOString() };
      const bytes = await this.#cipher.encrypt(JSON.stringify(session));
      if (change === this.#latestChange) writeAtomically(this.#file, bytes, OWNER_ONLY);
    } catch (failure) {
      this.#log.error('vault', 'could not save the session', failure);
    }
  }

  clear(): void {
    this.#latestChange++;
    try {
      rmSync(this.#file, { force: true });
    } catch (failure) {
      this.#log.warn('vault', 'could not remove the session file', failure);
    }
  }
}

/** The parser's own message quotes the text, in pieces too short for the log to recognise. */
function parseQuietly(text: string): unknown {
  try {
    return JSON.parse(text);
  } catch (cause) {
    throw new SyntaxError('The decrypted content is no JSON.', { cause });
  }
}
