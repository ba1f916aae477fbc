import type { Store } from '#service/store/store.ts';
import type { ServiceContext } from './context.ts';
import { Refusal } from './refusals.ts';

/** Counts in memory: a refused request is undone in the store, and its try must still count. */
export function defineTryLimit(rule: { tries: number; withinMs: number }) {
  const triesByService = new WeakMap<Store, Map<string, number[]>>();

  /** Counts one more try for the key, or refuses it when there were too many of late. */
  function count({ store, clock }: ServiceContext, key: string): void {
    const triedAt = triesByService.get(store) ?? new Map<string, number[]>();
    triesByService.set(store, triedAt);
    const isRecent = (time: number) => clock.now() - time < rule.withinMs;
    for (const [other, times] of triedAt) {
      if (!times.some(isRecent)) triedAt.delete(other);
    }
    const recent = triedAt.get(key)?.filter(isRecent) ?? [];
    if (recent.length >= rule.tries) {
      throw new Refusal(429, 'RATE_LIMITED', 'Too many tries. Wait a while and try again.');
    }
    triedAt.set(key, [...recent, clock.now()]);
  }

  function forget({ store }: ServiceContext, key: string): void {
    triesByService.get(store)?.delete(key);
  }

  return { count, forget };
}
