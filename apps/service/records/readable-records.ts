import type { ListQuery } from '#contracts/records/record-calls.ts';
import type { CompanyRecord, RecordReference } from '#contracts/records/records.ts';
import type { MemberContext, ServiceContext } from '#service/frame/context.ts';
import { type CursorPage, pageOf } from '#service/frame/cursor-pages.ts';
import { notFound } from '#service/frame/refusals.ts';
import { may } from '#service/frame/route.ts';
import { companyCollection } from '#service/store/collection.ts';
import { matchesQuery, newestFirst } from './listing.ts';
import type { RecordKind } from './record-kind.ts';

export function findKind(context: ServiceContext, collection: string): RecordKind | undefined {
  return allKinds(context).find((kind) => kind.collection === collection);
}

export function mayRead(caller: MemberContext, kind: RecordKind, record: CompanyRecord): boolean {
  return may(caller, kind.toRead) && (kind.isVisibleTo?.(caller, record) ?? true);
}

/** Nothing for what the caller may not read, as for what does not exist. */
export function findReadable<Item extends CompanyRecord>(
  caller: MemberContext,
  kind: RecordKind<Item> | undefined,
  id: string | null,
): Item | undefined {
  const record = id ? kind?.find(caller, id) : undefined;
  return kind && record && mayRead(caller, kind, record) ? record : undefined;
}

/**
 * What hangs on one thing is named to readers of that thing by this alone, since a name can give
 * much away. `type` is a kind's word in paths or in events, or one of an area's `names`.
 */
export function namedFor(
  caller: MemberContext,
  type: string,
  id: string | null,
): { id: string; name: string } | null {
  if (!id) return null;
  const kind = allKinds(caller).find(({ collection, noun }) => [collection, noun].includes(type));
  const nameOf = caller.areas.find(({ names }) => names?.[type])?.names?.[type];
  const name = kind ? findReadable(caller, kind, id)?.name : nameOf?.(caller, id);
  return name === undefined ? null : { id, name };
}

/** What the caller may not read is refused like what does not exist. */
export function openRecord<Item extends CompanyRecord>(
  caller: MemberContext,
  kind: RecordKind<Item> | undefined,
  id: string,
): Item {
  const record = findReadable(caller, kind, id);
  if (!record) throw notFound();
  return record;
}

/**
 * Of the records that `q` finds and that are `linkedTo` another, the page that `limit` and `cursor`
 * ask for. Lists are long, so no more than the page is read unless each record has to be looked at.
 */
export function readablePage(
  caller: MemberContext,
  kind: RecordKind,
  query: ListQuery,
): CursorPage<CompanyRecord> {
  const { q, linkedTo } = query;
  if (q || linkedTo || kind.isVisibleTo) {
    const isWanted = (record: CompanyRecord) =>
      !linkedTo || !!kind.links?.(record).some(({ id }) => id === linkedTo);
    return pageOf(readableRecords(caller, kind, q).filter(isWanted), query);
  }
  const recordsOf = companyCollection<CompanyRecord>(kind.collection, {
    indexes: [['created_at']],
  });
  return recordsOf(caller).page({}, { orderBy: 'created_at', descending: true }, query);
}

/** Newest first, archived ones included. */
export function readableRecords(
  caller: MemberContext,
  kind: RecordKind,
  query = '',
  { byOwnTexts = false } = {},
): CompanyRecord[] {
  const related = (record: CompanyRecord) =>
    (!byOwnTexts && kind.relatedTexts?.(record, caller)) || [];
  const matches = (record: CompanyRecord) =>
    !query ||
    matchesQuery([record.name, ...(kind.searchTexts?.(record) ?? []), ...related(record)], query);
  const records = kind
    .all(caller)
    .filter((record) => mayRead(caller, kind, record) && matches(record));
  return newestFirst(records, (record) => record.created_at);
}

export function readableLinks(
  caller: MemberContext,
  kind: RecordKind,
  record: CompanyRecord,
): RecordReference[] {
  return (kind.links?.(record) ?? []).flatMap(({ collection, id }) => {
    const linked = namedFor(caller, collection, id);
    return linked ? [{ ...linked, entity_type: collection }] : [];
  });
}

export function allKinds(context: ServiceContext): RecordKind[] {
  return context.areas.flatMap((area) => area.recordKinds ?? []);
}

export function referenceTo(kind: RecordKind, { id, name }: CompanyRecord): RecordReference {
  return { id, name, entity_type: kind.collection };
}
