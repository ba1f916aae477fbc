import { type DependencyList, useMemo, useState } from 'react';
import type { ChangeEvent } from '#contracts/support/support.ts';
import { useSupportResource } from './use-support-resource.ts';

/** The service gives no more at once. */
const MOST_ROWS = 100;

interface Rows<Row> {
  items: Row[];
  nextCursor: string | null;
}

interface ShownPages<Page> {
  /** What else the first page says stays as it came. */
  fetchPage(page: { limit: number; cursor?: string }): Promise<Page>;
  dependencies: DependencyList;
  pageSize: number;
  concerns(change: ChangeEvent): boolean;
}

/** A reload asks for as many rows as are shown: else a row could fall between two pages. */
export function useShownPages<Row extends { id: string }, Rest extends object>({
  fetchPage,
  dependencies,
  pageSize,
  concerns,
}: ShownPages<Rows<Row> & Rest>) {
  type Page = Rows<Row> & Rest;
  const wanted = useMemo(() => ({ count: pageSize }), [...dependencies, pageSize]);

  async function fetchRows(): Promise<Page> {
    let rows = await fetchPage({ limit: Math.min(wanted.count, MOST_ROWS) });
    while (rows.nextCursor && rows.items.length < wanted.count)
      rows = await extended(rows, wanted.count - rows.items.length);
    return rows;
  }

  async function extended(rows: Page, count: number): Promise<Page> {
    const limit = Math.min(count, MOST_ROWS);
    const page = await fetchPage({ limit, cursor: rows.nextCursor ?? undefined });
    const known = new Set(rows.items.map(({ id }) => id));
    const items = [...rows.items, ...page.items.filter(({ id }) => !known.has(id))];
    return { ...rows, items, nextCursor: page.nextCursor };
  }

  const resource = useSupportResource(fetchRows, [wanted], concerns);
  // Further pages belong to the answer that they continue; a newer answer has none.
  const [grown, setGrown] = useState<{ from: Page; rows: Page }>();
  const rows = grown?.from === resource.data ? grown.rows : resource.data;

  async function more(): Promise<void> {
    const from = resource.data;
    if (resource.state !== 'ready' || !from || !rows) return;
    wanted.count = rows.items.length + pageSize;
    setGrown({ from, rows: await extended(rows, pageSize) });
  }

  function startOver(): void {
    wanted.count = pageSize;
    resource.reload();
  }

  return {
    resource,
    items: rows?.items ?? [],
    nextCursor: rows?.nextCursor ?? null,
    more,
    startOver,
  };
}
