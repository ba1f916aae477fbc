import { type DependencyList, useMemo, useRef, useState } from 'react';
import { useNews } from '#core/live/use-news.ts';
import { useResource } from '#core/resources/use-resource.ts';

export interface CursorPage<Item> {
  items: Item[];
  nextCursor?: string | null;
  /** Of the whole list, where the service counts it. */
  total?: number;
}

/**
 * What has come of a list so far. One can show it, but not ask it: a first page without an item does
 * not say that there is none. `useNarrowedPages` answers for the whole list.
 */
export type LoadedPart<Item> = Omit<
  readonly Item[],
  'filter' | 'find' | 'findIndex' | 'some' | 'every' | 'includes' | 'reduce'
>;

export type Pager<Item> = ReturnType<typeof useCursorPages<Item>>;

/**
 * A list that grows page by page, and starts again when a dependency changes. Late and double
 * answers are dropped. `more` rejects when it fails; what is loaded stays. Whoever shows only some
 * of the items takes `useNarrowedPages`, or a first page without them passes for "nothing found".
 */
export function useCursorPages<Item>(
  fetchPage: (cursor?: string, isLongSearch?: boolean) => Promise<CursorPage<Item>>,
  dependencies: DependencyList,
) {
  const reached = useMemo(() => ({ count: 0 }), dependencies);
  /** A reload brings as many items as are shown, so that nobody loses their place. */
  async function fetchAsFar(): Promise<CursorPage<Item>> {
    let list = await fetchPage();
    while (list.nextCursor && list.items.length < reached.count)
      list = extended(list, await fetchPage(list.nextCursor, true));
    return list;
  }
  const resource = useResource(fetchAsFar, dependencies);
  const first = resource.data;

  // Later pages belong to the answer that they continue: a newer answer has none, late or not.
  const [grown, setGrown] = useState<{ from: CursorPage<Item>; list: CursorPage<Item> }>();
  const loaded = grown?.from === first ? grown.list : first;
  const { items = [], nextCursor = null } = loaded ?? {};
  const continuing = useRef<CursorPage<Item> | null>(null);

  /** One page, or as many as it takes until the list `isEnough` or at its end. */
  async function more(isEnough?: (items: readonly Item[]) => boolean): Promise<void> {
    if (resource.state === 'loading' || !first || !loaded || continuing.current === first) return;
    continuing.current = first;
    try {
      let list = loaded;
      while (list.nextCursor) {
        const page = await fetchPage(list.nextCursor, !!isEnough);
        if (continuing.current !== first) return;
        list = extended(list, page);
        reached.count = list.items.length;
        setGrown({ from: first, list });
        if (!isEnough || isEnough(list.items)) return;
      }
    } finally {
      if (continuing.current === first) continuing.current = null;
    }
  }

  /** Unless later pages are open, which would all be fetched anew, or on their way. */
  function refresh(): void {
    if (reached.count === 0 && !continuing.current) resource.reload();
  }

  return { resource, items: items as LoadedPart<Item>, nextCursor, more, refresh };
}

function extended<Item>(list: CursorPage<Item>, page: CursorPage<Item>): CursorPage<Item> {
  return { ...page, items: [...list.items, ...page.items] };
}

/** Shows what colleagues change. */
export function useNewsOfPages<Item>({ refresh }: Pager<Item>): void {
  useNews(refresh);
}
