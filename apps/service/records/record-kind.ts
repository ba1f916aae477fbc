import { randomUUID } from 'node:crypto';
import type { Permission } from '#contracts/accounts/session.ts';
import type { CompanyRecord } from '#contracts/records/records.ts';
import { timestamp } from '#service/frame/clock.ts';
import type { ActorContext, CompanyContext, MemberContext } from '#service/frame/context.ts';
import { revise } from '#service/frame/versions.ts';
import { companyCollection } from '#service/store/collection.ts';
import { logActivity } from './activity.ts';

type Fields<Item> = Omit<Item, 'id' | 'version' | 'created_at' | 'updated_at'> & { id?: string };

interface KindRules<Item extends CompanyRecord> {
  /** Its word in paths, and the `entity_type` of search results: "customers". */
  collection: string;
  /** What its activity events begin with: "customer". */
  noun: string;
  toRead: Permission;
  /** Without it, the kind cannot be archived through the plane. */
  toArchive?: Permission;
  /** Throws a `Refusal` for a record that must stay. */
  checkArchiving?(company: CompanyContext, record: Item): void;
  /** Without it, the kind cannot be created through the plane. */
  creation?: { permission: Permission; fieldsFrom(body: unknown): Fields<Item> };
  /** Where `toRead` alone does not decide. */
  isVisibleTo?(caller: MemberContext, record: Item): boolean;
  /** What nobody is to do any more, and the assistant therefore does not list. */
  isCalledOff?(company: CompanyContext, record: Item): boolean;
  /** False keeps it out of the search across all kinds, whose results must lead to a page. */
  isSearched?: boolean;
  /** Searched beside the name. */
  searchTexts?(record: Item): (string | null)[];
  /** Searched in the kind's own list only, such as the name of an invoice's customer. */
  relatedTexts?(record: Item, caller: MemberContext): (string | null)[];
  /** The records that this one is attached to. */
  links?(record: Item): { collection: string; id: string | null }[];
}

export interface RecordKind<Item extends CompanyRecord = CompanyRecord> extends KindRules<Item> {
  all(company: CompanyContext): Item[];
  find(company: CompanyContext, id: string): Item | undefined;
  create(actor: ActorContext, fields: Fields<Item>): Item;
  /** Refuses a stale `seen.version`. `verb` names the activity event: "updated", "archived". */
  change(
    actor: ActorContext,
    seen: { id: string; version: number },
    verb: string,
    changes: Partial<Item>,
  ): Item;
  /** For good. What people remove is archived instead. */
  remove(company: CompanyContext, id: string): void;
}

/** Listed in an area's `recordKinds`, it gets lists, search, timeline and archiving. */
export function defineRecordKind<Item extends CompanyRecord>(
  rules: KindRules<Item>,
): RecordKind<Item> {
  const recordsOf = companyCollection<Item>(rules.collection);

  function saveAndLog(actor: ActorContext, verb: string, record: Item): Item {
    logActivity(actor, `${rules.noun}.${verb}`, record);
    return recordsOf(actor).save(record);
  }

  return {
    ...rules,
    all: (company) => recordsOf(company).all(),
    find: (company, id) => recordsOf(company).find(id),
    remove: (company, id) => recordsOf(company).remove(id),
    create(actor, fields) {
      const now = timestamp(actor.clock);
      const record = { id: randomUUID(), ...fields, version: 1, created_at: now, updated_at: now };
      return saveAndLog(actor, 'created', record as Item);
    },
    change(actor, { id, version }, verb, changes) {
      const changed = revise(recordsOf(actor).get(id), version, changes);
      return saveAndLog(actor, verb, { ...changed, updated_at: timestamp(actor.clock) });
    },
  };
}
