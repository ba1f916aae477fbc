/*
 * Keeps the default flag on at most one record of a kind, for any collection whose records carry
 * it. The flag can move between stored records, or be settled on a record that is about to be
 * stored. In the second case the old holder is updated here, while the new one is only returned
 * and is the caller's to save.
 */
import { IN_USE, THE_DEFAULT } from '#service/areas/support/setup-records.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { conflict } from '#service/frame/refusals.ts';
import type { Collection } from '#service/store/collection.ts';
import type { SetupRecord } from './record-writes.ts';
import { outdateSettings } from './support-settings.ts';

type Defaultable = SetupRecord & { isDefault: boolean };
type Records = Pick<Collection<Defaultable>, 'where' | 'count' | 'get'> & {
  update(id: string, changes: Partial<Defaultable>): unknown;
};

export function defaultIdIn(records: Records): string | null {
  return records.where(THE_DEFAULT)[0]?.id ?? null;
}

/** Takes the flag from whichever has it; null leaves the company without a default. */
export function moveDefault(records: Records, id: string | null): void {
  const present = defaultIdIn(records);
  // Choosing the present default again changes nothing, not even its version.
  if (present === id) return;
  // The old flag goes first, so there are never two defaults at once.
  if (present) flag(records, present, false);
  if (id) flag(records, id, true);
}

function flag(records: Records, id: string, isDefault: boolean): void {
  // The version rises with the flag, since the record has changed for whoever read it before.
  records.update(id, { isDefault, version: records.get(id).version + 1 });
}

/** The first of its kind is the default, and stays it until another takes its place. */
export function settleDefault<Item extends Defaultable>(
  company: CompanyContext,
  { records, code }: { records: Records; code: string },
  record: Item,
  before?: Item,
): Item {
  // A default can be edited but cannot drop its own flag; the flag leaves it only when another
  // record is chosen.
  if (before?.isDefault) {
    if (!record.isDefault) throw stillTheDefault(code);
    return record;
  }
  if (!record.isDefault && records.count(IN_USE) > 0) return record;
  moveDefault(records, null);
  outdateSettings(company);
  return { ...record, isDefault: true };
}

export function stillTheDefault(code: string) {
  return conflict(code, 'Choose another default first.');
}
