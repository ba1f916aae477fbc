import type { retryKeys } from '#core/async/retry-keys.ts';
import { useRetryKeys } from '#core/async/use-retry-keys.ts';
import { useKeptPlace } from './use-kept-state.ts';

const kept = new Map<string, ReturnType<typeof retryKeys>>();

/**
 * For text that `useKeptState` keeps under the same key: whoever looks elsewhere after a lost answer
 * and sends the text then does not send it a second time.
 */
export function useKeptRetryKeys(key: string | undefined) {
  const own = useRetryKeys();
  const place = useKeptPlace(key);
  if (!place) return own;
  const keys = kept.get(place) ?? own;
  kept.set(place, keys);
  return keys;
}
