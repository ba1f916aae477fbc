import { useState } from 'react';
import { useKeptPlace } from '#core/kit/forms/use-kept-state.ts';
import { type RetryKeys, retryKeys } from './retry-keys.ts';

const kept = new Map<string, RetryKeys>();

/**
 * `retryKeys` for several requests that make one thing. With a name, as for `useKeptState`, they
 * outlast the component: whoever looks elsewhere after a failure and tries again goes on with it.
 */
export function useRetryKeys(keptAs?: string): RetryKeys {
  const [own] = useState(retryKeys);
  const place = useKeptPlace(keptAs);
  if (!place) return own;
  const keys = kept.get(place) ?? own;
  kept.set(place, keys);
  return keys;
}
