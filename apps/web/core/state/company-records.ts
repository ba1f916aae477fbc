import { useRef, useState } from 'react';
import { cleanQuery } from '#core/service/api-paths.ts';
import { productApi } from '#core/service/product-api.ts';
import { useResource } from './use-resource.ts';

const PAGE_SIZE = 25;

interface RecordsPage<Item> {
  items: Item[];
  nextCursor?: string | null;
}

export function companyApi(organizationId: string) {
  return productApi.company(organizationId);
}

/** The company's records of one kind. `more` rejects when it fails; what is loaded stays. */
export function useCompanyRecords<Item>(organizationId: string, kind: string, query = '') {
  const fetchPage = (cursor?: string) =>
    companyApi(organizationId).request<RecordsPage<Item>>(
      `records/${kind}${cleanQuery({ limit: PAGE_SIZE, cursor, q: query })}`,
    );
  const resource = useResource(() => fetchPage(), [organizationId, kind, query]);
  const first = resource.data;

  // Later pages belong to the first page they continue: a new first page has none, late or not.
  const [grown, setGrown] = useState<{ from: RecordsPage<Item>; list: RecordsPage<Item> }>();
  const { items = [], nextCursor = null } = (grown?.from === first ? grown.list : first) ?? {};
  const continuing = useRef<RecordsPage<Item> | null>(null);

  async function more(): Promise<void> {
    if (resource.state !== 'ready' || !first || !nextCursor || continuing.current === first) return;
    continuing.current = first;
    try {
      const page = await fetchPage(nextCursor);
      if (continuing.current !== first) return;
      setGrown({ from: first, list: { ...page, items: [...items, ...page.items] } });
    } finally {
      if (continuing.current === first) continuing.current = null;
    }
  }

  return { resource, items, nextCursor, more };
}
