import { type DependencyList, useRef, useState } from 'react';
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
  const resource = useResource(() => fetchPage(), dependencies);
  const first = resource.data;

  // Later pages belong to the first page they continue: a new first page has none, late or not.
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
        list = { ...page, items: [...list.items, ...page.items] };
        setGrown({ from: first, list });
        if (!isEnough || isEnough(list.items)) return;
      }
    } finally {
      if (continuing.current === first) continuing.current = null;
    }
  }

  /** Unless that would take away later pages that are open, or on their way. */
  function refresh(): void {
    const hasLaterPages = grown !== undefined && grown.from === first;
    if (!hasLaterPages && !continuing.current) resource.reload();
  }

  return { resource, items: items as LoadedPart<Item>, nextCursor, more, refresh };
}

/** Shows what colleagues change. */
export function useNewsOfPages<Item>({ refresh }: Pager<Item>): void {
  useNews(refresh);
}
