import type { Collection, RecordsByCollection } from '#contracts/records/record-lists.ts';
import { repeatedIn } from '#core/kit/forms/use-namesakes.ts';
import { isolateText } from '#rules/texts/bidi.ts';
import { bestFirst, nameFit } from '#rules/texts/search-matching.ts';
import { fetchRecord, recordPages } from './company-records.ts';

const OFFERED_AT_ONCE = 50;

/** Where a choice finds its records. It stays the same object, or all would be loaded anew. */
export interface RecordSource<Item> {
  /** For an empty text, those that are most likely meant. */
  search(organizationId: string, text: string): Promise<{ items: Item[]; hasMore: boolean }>;
  find(organizationId: string, id: string): Promise<{ name: string }>;
  /** Tells apart what has the same name. */
  noteOf?(item: Item, among: readonly Item[]): string | null;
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
      // Customers are also found by their people: who is named so comes first.
      return { items: bestFirst(items, ({ name }) => nameFit(name, q)), hasMore: !!cursor };
    },
    find: (organizationId, id) => fetchRecord(organizationId, collection, id),
  };
}

type Reached = Pick<RecordsByCollection['customers'], 'name' | 'email' | 'phone'>;

/** The mail, or the phone where another one of these has both name and mail in common. */
export function customerNote(
  { name, email, phone }: Reached,
  among: readonly (Reached | null)[],
): string | null {
  const alike = among.filter((one) => one?.name === name && one.email === email);
  const reached = (alike.length > 1 && phone) || email || phone;
  return reached && isolateText(reached);
}

/** With what tells apart those of one name, wherever only their names are known. */
export async function tellCustomersApart<Customer extends { id: string; name?: string | null }>(
  organizationId: string,
  customers: readonly Customer[],
): Promise<(Customer & { note?: string | null })[]> {
  const repeated = repeatedIn(customers.map(({ name }) => name));
  const wholes = await Promise.all(
    customers.map(({ id, name }) =>
      // One that has gone meanwhile, or is closed to this member, must not hide the others.
      repeated.has(name) ? fetchRecord(organizationId, 'customers', id).catch(() => null) : null,
    ),
  );
  return customers.map((customer, index) => {
    const whole = wholes[index];
    return whole ? { ...customer, note: customerNote(whole, wholes) } : customer;
  });
}

export const CUSTOMERS = recordsOf('customers', { noteOf: customerNote });
