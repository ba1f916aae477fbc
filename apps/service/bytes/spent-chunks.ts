import { setFlagsFromString } from 'node:v8';
import { runInNewContext } from 'node:vm';

const FREE_EVERY_BYTES = 4 * 1024 * 1024;

let collect: ((options: { type: 'minor' }) => void) | undefined;
let spentBytes = 0;

/**
 * Every chunk of a body is a fresh buffer, and left to itself the engine lets more than 30 MB of
 * spent ones pile up. Collecting only the young objects takes about a millisecond.
 */
export function noteSpentChunk(chunk: Uint8Array): void {
  spentBytes += chunk.length;
  if (spentBytes < FREE_EVERY_BYTES) return;
  spentBytes = 0;
  if (!collect) setFlagsFromString('--expose-gc');
  collect ??= runInNewContext('gc');
  collect?.({ type: 'minor' });
}
