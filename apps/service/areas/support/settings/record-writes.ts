import { randomUUID } from 'node:crypto';
import type { CompanyContext, MemberContext } from '#service/frame/context.ts';
import { notFound, Refusal } from '#service/frame/refusals.ts';
import { revise } from '#service/frame/versions.ts';
import { logAudit } from '#service/records/audit.ts';
import type { Collection } from '#service/store/collection.ts';

export interface SetupRecord {
  id: string;
  version: number;
  archived: boolean;
}

type NamedRecord = SetupRecord & { name?: string; title?: string };
export type Fields<Item> = Omit<Item, keyof SetupRecord>;

interface WriteRules<Item extends SetupRecord> {
  /** Names the record in the audit log. */
  kind: string;
  recordsOf(company: CompanyContext): Collection<Item>;
  /** Refuses what must not be stored, and gives the record as it is to be stored. */
  prepare?(company: CompanyContext, record: Item, before?: Item): Item;
  afterUpdate?(company: CompanyContext, record: Item): void;
  /** Refuses while something still needs the record. */
  beforeArchive?(company: CompanyContext, record: Item): void;
}

/** Making, changing and archiving the records of one kind. Rights are the route's to check. */
export function recordWrites<Item extends NamedRecord>(rules: WriteRules<Item>) {
  const { kind, recordsOf, prepare = (_company, record) => record } = rules;

  function store(caller: MemberContext, change: string, record: Item): Item {
    logAudit(
      caller,
      `support_setup.${change}`,
      `${kind}:${record.id}`,
      record.name ?? record.title,
    );
    return recordsOf(caller).save(record);
  }

  function getInUse(company: CompanyContext, id: string): Item {
    const record = recordsOf(company).get(id);
    if (record.archived) throw notFound();
    return record;
  }

  return {
    create(caller: MemberContext, fields: Fields<Item>): Item {
      const record = { ...fields, id: randomUUID(), version: 1, archived: false } as Item;
      return store(caller, 'created', prepare(caller, record));
    },

    update(caller: MemberContext, id: string, sent: Fields<Item> & { version: number }): Item {
      const before = getInUse(caller, id);
      const record = revise(before, sent.version, { ...before, ...sent });
      const stored = store(caller, 'updated', prepare(caller, record, before));
      rules.afterUpdate?.(caller, stored);
      return stored;
    },

    archive(caller: MemberContext, id: string): Item {
      const record = getInUse(caller, id);
      rules.beforeArchive?.(caller, record);
      return store(caller, 'archived', { ...record, archived: true, version: record.version + 1 });
    },
  };
}

/** A reference that was there `before` may stay, even if its record has been archived since. */
export function demandReference(
  records: { find(id: string): { archived: boolean } | undefined },
  id: string | null | undefined,
  before?: string | null,
): void {
  if (id && id !== before && records.find(id)?.archived !== false) throw invalidReference();
}

export function invalidReference(): Refusal {
  return new Refusal(400, 'INVALID_REFERENCE', 'A referenced item no longer exists.');
}
