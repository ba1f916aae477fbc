import type { ListQuery, RecordCalls } from '#contracts/records/record-calls.ts';
import type { Collection, RecordsByCollection } from '#contracts/records/record-lists.ts';
import { type CursorPage, useCursorPages, useNewsOfPages } from '#core/async/use-cursor-pages.ts';
import { useDebouncedValue } from '#core/async/use-debounced-value.ts';
import type { DisplayableError } from '#core/errors/errors.tsx';
import { productApi } from '#core/service/product-api.ts';
import { useResource } from './use-resource.ts';

const PAGE_SIZE = 25;
/** Where few of them are wanted, or all. */
const LARGE_PAGE_SIZE = 100;

/**
 * Not every service narrows its answer by `linkedTo`, so whoever asks for what is attached to a
 * record still looks at each.
 */
type RecordQuery = Partial<Pick<ListQuery, 'q' | 'linkedTo'>>;

/** A page of the company's records of one kind, newest first and archived ones included. */
export function fetchRecords<Name extends Collection>(
  organizationId: string,
  collection: Name,
  query: RecordQuery & { limit: number; cursor?: string | null },
) {
  const call = productApi.calls<RecordCalls>(organizationId);
  const page: Promise<object> = call('GET company/records/:collection')(collection, query);
  return page as Promise<CursorPage<RecordsByCollection[Name]>>;
}

export function recordPages<Name extends Collection>(
  organizationId: string,
  collection: Name,
  query: RecordQuery = {},
) {
  return (cursor?: string | null, isLarge = true) => {
    const limit = isLarge ? LARGE_PAGE_SIZE : PAGE_SIZE;
    return fetchRecords(organizationId, collection, { limit, cursor, ...query });
  };
}

/** The records page by page. A search is asked for once the typing pauses. */
export function useCompanyRecords<Name extends Collection>(
  organizationId: string,
  collection: Name,
  search = '',
  linkedTo?: string,
) {
  const q = useDebouncedValue(search.trim());
  const fetchPage = recordPages(organizationId, collection, { q, linkedTo });
  const pager = useCursorPages(
    (cursor, isLongSearch = false) => fetchPage(cursor, isLongSearch),
    [organizationId, collection, q, linkedTo],
  );
  useNewsOfPages(pager);
  return pager;
}

/** One that a link names, for where the page's own list does not hold it. None without an id. */
export function useCompanyRecord<Name extends Collection>(
  organizationId: string,
  collection: Name,
  id: string | null,
): { record: RecordsByCollection[Name] | undefined; error: DisplayableError | null } {
  const { data, error } = useResource(
    async () => (id ? fetchRecord(organizationId, collection, id) : null),
    [organizationId, collection, id],
  );
  // While another one loads, the former is still there.
  return { record: data && data.id === id ? data : undefined, error };
}

export function fetchRecord<Name extends Collection>(
  organizationId: string,
  collection: Name,
  id: string,
): Promise<RecordsByCollection[Name]> {
  const call = productApi.calls<RecordCalls>(organizationId);
  const record: Promise<object> = call('GET company/records/:collection/:id')(collection, id);
  return record as Promise<RecordsByCollection[Name]>;
}
