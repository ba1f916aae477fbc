/*
 * Turns named records into select options, in the order given.
 */
import type { Named } from '#contracts/work/work.ts';

export function optionsOf(items: readonly Named[]) {
  return items.map(({ id, name }) => ({ value: id, label: name }));
}
