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

/** What the caller may not read is refused like what does not exist. */
export function openRecord<Item extends CompanyRecord>(
  caller: MemberContext,
  kind: RecordKind<Item> | undefined,
  id: string,
): Item {
  const record = kind?.find(caller, id);
  if (!kind || !record || !mayRead(caller, kind, record)) throw notFound();
  return record;
}

/**
 * Of the records that `q` finds, the page that `limit` and `cursor` ask for. Pages load long lists
 * a hundred at a time, so no more than that is read unless each record has to be looked at.
 */
export function readablePage(
  caller: MemberContext,
  kind: RecordKind,
  query: Record<string, string>,
): CursorPage<CompanyRecord> {
  if (query.q || kind.isVisibleTo) return pageOf(readableRecords(caller, kind, query.q), query);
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

/** Leaves out what the caller may not read: a name can give much away. */
export function readableLinks(
  caller: MemberContext,
  kind: RecordKind,
  record: CompanyRecord,
): RecordReference[] {
  return (kind.links?.(record) ?? []).flatMap(({ collection, id }) => {
    const linkedKind = findKind(caller, collection);
    const linked = id ? linkedKind?.find(caller, id) : undefined;
    const isShown = linkedKind && linked && mayRead(caller, linkedKind, linked);
    return isShown ? [referenceTo(linkedKind, linked)] : [];
  });
}

export function allKinds(context: ServiceContext): RecordKind[] {
  return context.areas.flatMap((area) => area.recordKinds ?? []);
}

export function referenceTo(kind: RecordKind, { id, name }: CompanyRecord): RecordReference {
  return { id, name, entity_type: kind.collection };
}
