import type { Random } from '#content/shared/random.ts';
import { clamp, lerp } from '#content/shared/vector.ts';

export const times = <T>(count: number, make: (index: number) => T): T[] =>
  Array.from({ length: count }, (_, index) => make(index));

/** Calls `make` with shares from 0 to 1, both included: one more than there are steps. */
export const stepwise = <T>(steps: number, make: (share: number, index: number) => T): T[] =>
  times(steps + 1, (index) => make(index / steps, index));

/** The item at that place, counting round and round the list in either direction. */
export function cyclic<T>(items: readonly T[], index: number): T {
  const item = items[((index % items.length) + items.length) % items.length];
  if (item === undefined) throw new Error('An empty list has no items to go round');
  return item;
}

/** The item at that place, or the one at the nearer end. */
export const nearest = <T>(items: readonly T[], index: number): T =>
  cyclic(items, clamp(index, 0, items.length - 1));

export const neighbours = <T>(items: readonly T[]): [T, T][] =>
  items.slice(1).map((item, index) => [cyclic(items, index), item]);

export const pick = <T>(items: readonly T[], random: Random): T =>
  cyclic(items, Math.floor(random() * items.length));

export const between = (least: number, most: number, random: Random): number =>
  lerp(least, most, random());

export function remembered<K, V>(make: (key: K) => V): (key: K) => V {
  const known = new Map<K, V>();
  return (key) => {
    if (!known.has(key)) known.set(key, make(key));
    return known.get(key) as V;
  };
}
