import type { Collection, RecordsByCollection } from '#contracts/records/record-lists.ts';
import { isolateText } from '#rules/texts/bidi.ts';
import { fetchRecord, recordPages } from './company-records.ts';

const OFFERED_AT_ONCE = 50;

/** Where a choice finds its records. It stays the same object, or all would be loaded anew. */
export interface RecordSource<Item> {
  /** For an empty text, those that are most likely meant. */
  search(organizationId: string, text: string): Promise<{ items: Item[]; hasMore: boolean }>;
  find(organizationId: string, id: string): Promise<{ name: string }>;
  /** Tells apart what has the same name. */
  noteOf?(item: Item): string | null;
}

interface Offer<Item> extends Pick<RecordSource<Item>, 'noteOf'> {
  isOffered?(item: Item): boolean;
  /** Only what is attached to this record. */
  linkedTo?: string;
}

/** All of one kind but the archived ones. */
export function recordsOf<Name extends Collection>(
  collection: Name,
  { isOffered = () => true, linkedTo, noteOf }: Offer<RecordsByCollection[Name]> = {},
): RecordSource<RecordsByCollection[Name]> {
  return {
    noteOf,
    async search(organizationId, q) {
      const fetchPage = recordPages(organizationId, collection, { q, linkedTo });
      const items: RecordsByCollection[Name][] = [];
      let cursor: string | null | undefined;
      do {
        const page = await fetchPage(cursor);
        items.push(...page.items.filter((one) => one.status !== 'archived' && isOffered(one)));
        cursor = page.nextCursor;
      } while (cursor && items.length < OFFERED_AT_ONCE);
      return { items, hasMore: !!cursor };
    },
    find: (organizationId, id) => fetchRecord(organizationId, collection, id),
  };
}

export function customerNote({ email, phone }: RecordsByCollection['customers']): string | null {
  const reached = email || phone;
  return reached && isolateText(reached);
}

export const CUSTOMERS = recordsOf('customers', { noteOf: customerNote });
