import { createHash } from 'node:crypto';
import { conflict, type Refusal } from './refusals.ts';

/** The record with its changes and the next version, if the caller saw the present one. */
export function revise<Item extends { version: number }>(
  item: Item,
  seenVersion: number,
  changes: Partial<NoInfer<Item>>,
): Item {
  refuseUnseen({ version: item.version }, { version: seenVersion });
  return { ...item, ...changes, version: item.version + 1 };
}

/** For a record that is kept without a version: whatever changes in it gives it another one. */
export function withVersion<Item extends object>(item: Item): Item & { version: number } {
  const digest = createHash('sha256').update(JSON.stringify(item)).digest();
  // Zero is the version of what is yet to be made.
  return { ...item, version: 1 + digest.readUIntBE(0, 6) };
}

type Seen<Present> = { [Name in keyof Present]?: Present[Name] | undefined };

/**
 * For what a press takes along beside its record: a design, the newest message, what is still open.
 * Only what the caller names is compared, so that callers without it go on working.
 */
export function refuseUnseen<Present extends object>(
  present: Present,
  seen: Seen<NoInfer<Present>> = {},
): void {
  const names = Object.keys(present) as (keyof Present)[];
  if (names.every((name) => seen[name] === undefined || seen[name] === present[name])) return;
  throw changedMeanwhile();
}

export function changedMeanwhile(): Refusal {
  return conflict('VERSION_CONFLICT', 'Somebody else changed this meanwhile. Load it again.');
}
