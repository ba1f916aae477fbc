import { useEffect, useEffectEvent, useState } from 'react';
import { useAddressFilters } from '#core/routes/use-address-filters.ts';
import { useWorkViewSetting } from '#work/model/work-hooks.ts';
import { type ChangeFilters, EMPTY_ADDRESS, NO_FILTERS, readFilters } from './task-filters.ts';

const SEARCH_DELAY_MS = 300;

export type TasksAddress = ReturnType<typeof useTasksAddress>;

/** A project keeps its view in the address too; elsewhere the view is the member's own setting. */
export function useTasksAddress(projectId: string | undefined, views: readonly string[]) {
  const [address, setAddress] = useAddressFilters(EMPTY_ADDRESS);
  const [storedView, storeView] = useWorkViewSetting('tasks-view', 'list');
  const change: ChangeFilters = (changes) => setAddress({ offset: '', ...changes });
  const [search, setSearch] = useSearchText(address.q, (q) => change({ q }));
  const view = projectId ? address.view : storedView;
  return {
    filters: readFilters(address, projectId),
    change,
    search,
    setSearch,
    view: views.includes(view) ? view : 'list',
    setView(next: string) {
      if (projectId) setAddress({ view: next === 'list' ? '' : next });
      else storeView(next);
    },
    clearFilters() {
      setSearch('');
      change(NO_FILTERS);
    },
  };
}

function useSearchText(q: string, onSettled: (text: string) => void) {
  const [typed, setTyped] = useState({ over: q, text: q });
  if (typed.over !== q) setTyped({ over: q, text: q });
  const { text } = typed;
  const settle = useEffectEvent(onSettled);
  useEffect(() => {
    if (text === q) return;
    const timer = setTimeout(() => settle(text), SEARCH_DELAY_MS);
    return () => clearTimeout(timer);
  }, [text, q]);
  return [text, (text: string) => setTyped({ over: q, text })] as const;
}
