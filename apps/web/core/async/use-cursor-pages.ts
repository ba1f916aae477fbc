import { useEffect, useMemo, useSyncExternalStore } from 'react';
import { CursorPager, type FetchPage } from './cursor-pager.ts';

/**
 * A list that grows page by page. `fetchPage` is the list's identity: keep it with `useCallback`,
 * and a new one (another company, another search text) starts again from the first page.
 */
export function useCursorPages<Item>(fetchPage: FetchPage<Item>) {
  const pager = useMemo(() => new CursorPager(fetchPage), [fetchPage]);
  useEffect(() => {
    void pager.reload();
    return () => pager.cancel();
  }, [pager]);
  const state = useSyncExternalStore(pager.store.subscribe, pager.store.getState);
  return { ...state, more: pager.more, reload: pager.reload };
}
