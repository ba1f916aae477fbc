import { keptInMemory } from '#service/store/memory.ts';
import type { ServiceContext } from './context.ts';
import { Refusal } from './refusals.ts';

/** Counts in memory: a refused request is undone in the store, and its try must still count. */
export function defineTryLimit(rule: { tries: number; withinMs: number }) {
  const triesIn = keptInMemory(() => new Map<string, number[]>());

  /** Counts one more try for the key, or refuses it when there were too many of late. */
  function count(context: ServiceContext, key: string): void {
    const now = context.clock.now();
    const isRecent = (time: number) => now - time < rule.withinMs;
    const triedAt = triesIn(context);
    for (const [other, times] of triedAt) {
      if (!times.some(isRecent)) triedAt.delete(other);
    }
    const recent = triedAt.get(key)?.filter(isRecent) ?? [];
    if (recent.length >= rule.tries) {
      throw new Refusal(429, 'RATE_LIMITED', 'Too many tries. Wait a while and try again.');
    }
    triedAt.set(key, [...recent, now]);
  }

  function forget(context: ServiceContext, key: string): void {
    triesIn(context).delete(key);
  }

  return { count, forget };
}
