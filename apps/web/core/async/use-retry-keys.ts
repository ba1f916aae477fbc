import { useState } from 'react';

/**
 * Idempotency keys for what must not be made twice when an answer is lost and the person tries
 * again: the same input gets the same key, until `forget` is called after a success.
 */
export function useRetryKeys() {
  const [keys] = useState(() => new Map<string, string>());

  function keyFor(...input: unknown[]): string {
    const identity = JSON.stringify(input);
    const key = keys.get(identity) ?? crypto.randomUUID();
    keys.set(identity, key);
    return key;
  }

  return { keyFor, forget: () => keys.clear() };
}
