import { conflict } from './refusals.ts';

/** The record with its changes and the next version, if the caller saw the present one. */
export function revise<Item extends { version: number }>(
  item: Item,
  seenVersion: number,
  changes: Partial<NoInfer<Item>>,
): Item {
  if (item.version !== seenVersion) {
    throw conflict('VERSION_CONFLICT', 'Somebody else changed this meanwhile. Load it again.');
  }
  return { ...item, ...changes, version: item.version + 1 };
}
