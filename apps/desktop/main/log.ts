/*
 * Builds one writer per level, each of which redacts its message and data, makes one JSON line of
 * them and appends it to a file. Writing is synchronous, so lines keep the order of the calls.
 * Failures are swallowed at two depths, which keeps a full disk from silencing the console.
 */
import { appendFileSync, mkdirSync, renameSync, statSync } from 'node:fs';
import { join } from 'node:path';
import { attempt } from './files.ts';

type Level = 'info' | 'warn' | 'error';

/** Never fails its caller, and lets no credential reach the disk. */
export type Log = Record<Level, (scope: string, message: string, data?: unknown) => void>;

const MAX_BYTES = 2 * 1024 * 1024;
const MAX_DEPTH = 4;
const MAX_ITEMS = 20;
const MAX_ENTRIES = 40;

const REDACTED = '[redacted]';
const BEARER = /\b(Bearer|Basic)\s+[\w.~+/=-]+/g;
const QUERY_SECRET =
  /([?&](?:code|state|token|access_token|refresh_token|signature|X-Amz-[a-z-]+)=)[^&#\s]*/gi;
// No word boundaries: a secret may begin or end with "-", and would then be counted too short.
const LONG_OPAQUE = /[\w-]{40,}/g;
/**
 * Must stay without the "g" flag, with which `test` would remember its position between keys.
 * Unanchored, it also hits names such as `errorCode`.
 */
const SECRET_KEYS =
  /authorization|cookie|token|refresh|access|secret|password|verifier|code|otp|signature|x-amz-[a-z-]/i;

export function createLog(userData: string, { echoes }: { echoes: boolean }): Log {
  const directory = join(userData, 'logs');
  const file = join(directory, 'main.log');

  function append(line: string): void {
    mkdirSync(directory, { recursive: true });
    const size = statSync(file, { throwIfNoEntry: false })?.size ?? 0;
    // Replaces the previous ".1" file, so one older log is kept. The size is taken before
    // appending, so a file may exceed the limit by its last line.
    if (size > MAX_BYTES) renameSync(file, `${file}.1`);
    appendFileSync(file, `${line}\n`);
  }

  const writer = (level: Level) => (scope: string, message: string, data?: unknown) => {
    attempt(() => {
      const t = new Date().toISOString();
      const line = JSON.stringify({
        t,
        level,
        scope,
        message: redact(message),
        data: redact(data),
      });
      attempt(() => append(line));
      if (echoes) (level === 'error' ? console.error : console.log)(line);
    });
  };
  return { info: writer('info'), warn: writer('warn'), error: writer('error') };
}

export function redact(value: unknown, depth = 0): unknown {
  if (depth > MAX_DEPTH) return '[depth]';
  if (typeof value === 'string') {
    // The order matters: were long runs replaced first, "Bearer" would be followed by a bracket,
    // no longer match, and leave the token's remainder readable.
    return value
      .replace(BEARER, `$1 ${REDACTED}`)
      .replace(QUERY_SECRET, `$1${REDACTED}`)
      .replace(LONG_OPAQUE, REDACTED);
  }
  const deeper = (inner: unknown) => redact(inner, depth + 1);
  // An error's message is not enumerable, so the general branch below would lose it.
  if (value instanceof Error) return { name: value.name, message: deeper(value.message) };
  if (Array.isArray(value)) return value.slice(0, MAX_ITEMS).map(deeper);
  if (typeof value !== 'object' || value === null) return value;
  return Object.fromEntries(
    Object.entries(value)
      .slice(0, MAX_ENTRIES)
      .map(([key, inner]) => [key, SECRET_KEYS.test(key) ? REDACTED : deeper(inner)]),
  );
}
