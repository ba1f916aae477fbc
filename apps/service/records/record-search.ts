/*
 * Gathers the readable matches of several kinds into one list and orders it twice, by date and
 * then by how well the name fits.
 */
import type { RecordReference } from '#contracts/records/records.ts';
import { bestFirst, nameFit } from '#rules/texts/search-matching.ts';
import type { MemberContext } from '#service/frame/context.ts';
import { newestFirst } from './listing.ts';
import { allKinds, readableRecords, referenceTo } from './readable-records.ts';

/** Across all kinds, the best name first, then the last changed, without archived ones. */
export function searchRecords(caller: MemberContext, query: string): RecordReference[] {
  const kinds = allKinds(caller).filter((kind) => kind.isSearched ?? true);
  // Related texts are left out, so a customer's name does not bring up each invoice of theirs.
  const found = kinds.flatMap((kind) =>
    readableRecords(caller, kind, query, { byOwnTexts: true }).map((record) => ({ kind, record })),
  );
  // Needed because readableRecords sorts within one kind, and by creation.
  const current = newestFirst(found, ({ record }) => record.updated_at).filter(
    ({ record }) => record.status !== 'archived',
  );
  return bestFirst(current, ({ record }) => nameFit(record.name ?? '', query)).map(
    ({ kind, record }) => referenceTo(kind, record),
  );
}
