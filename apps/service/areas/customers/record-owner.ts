/*
 * Guards changes to records that have an owner, for customers and deals alike. changeOwned checks
 * a newly chosen owner, then whether anything would change, and only then hands the change to the
 * record kind. ownerNameOf gives the name to show beside such a record.
 */
import { isDeepStrictEqual } from 'node:util';
import type { CompanyRecord } from '#contracts/records/records.ts';
import { accountsIn } from '#service/directory/accounts.ts';
import { findMember } from '#service/directory/members.ts';
import type { ActorContext, CompanyContext } from '#service/frame/context.ts';
import { conflict } from '#service/frame/refusals.ts';
import type { RecordKind } from '#service/records/record-kind.ts';

interface Owned {
  owner_user_id?: string | null;
}

export function demandChange<Item>(record: Item, changes: Partial<Item>): void {
  const fields = Object.keys(changes) as (keyof Item)[];
  // A field the record lacks counts as null, so setting it to null is no change. Lists are
  // compared by content, as two equal tag lists are different objects.
  if (fields.every((field) => isDeepStrictEqual(record[field] ?? null, changes[field]))) {
    throw conflict('NOTHING_TO_CHANGE', 'The record is like this already.');
  }
}

/** An owner who has left the company may stay, but not be chosen. */
export function changeOwned<Item extends CompanyRecord & Owned>(
  actor: ActorContext,
  kind: RecordKind<Item>,
  record: Item,
  { version, verb, changes }: { version: number; verb: string; changes: Partial<Item> },
): Item {
  const owner = changes.owner_user_id;
  // An unchanged owner skips the lookup, so a record whose owner has left can still be edited.
  if (owner && owner !== record.owner_user_id && !findMember(actor, owner)) {
    throw conflict('INVALID_OWNER', 'The owner must be an active member.');
  }
  // A stale version is told first: the colleague may have made the very same change.
  if (version === record.version) demandChange(record, changes);
  return kind.change(actor, { id: record.id, version }, verb, changes);
}

export function ownerNameOf(company: CompanyContext, { owner_user_id }: Owned): string | null {
  return (owner_user_id && accountsIn(company).find(owner_user_id)?.name) || null;
}
