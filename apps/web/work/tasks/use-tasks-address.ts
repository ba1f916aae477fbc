/*
 * Joins the page address, the search text and the chosen view into the one object that the
 * toolbar, the filter row and the list share. Reading goes through readFilters, writing through
 * change.
 */
import { useAddressFilters } from '#core/routes/use-address-filters.ts';
import { useSearchText } from '#core/routes/use-search-text.ts';
import { useWorkViewSetting } from '#work/model/work-hooks.ts';
import { type ChangeFilters, EMPTY_ADDRESS, NO_FILTERS, readFilters } from './task-filters.ts';

export type TasksAddress = ReturnType<typeof useTasksAddress>;

/** A project keeps its view in the address too; elsewhere the view is the member's own setting. */
export function useTasksAddress(projectId: string | undefined, views: readonly string[]) {
  const [address, setAddress] = useAddressFilters(EMPTY_ADDRESS);
  const [storedView, storeView] = useWorkViewSetting('tasks-view', 'list');
  // The blank offset comes first, so any change returns to the first page unless it names an
  // offset itself, as turning a page does.
  const change: ChangeFilters = (changes) => setAddress({ offset: '', ...changes });
  const search = useSearchText(address.q, (q) => change({ q }));
  const view = projectId ? address.view : storedView;
  return {
    filters: readFilters(address, projectId),
    change,
    search,
    view: views.includes(view) ? view : 'list',
    setView(next: string) {
      // The list is written as an empty string, which views does not contain, so reading it gives
      // 'list' again.
      if (projectId) setAddress({ view: next === 'list' ? '' : next });
      else storeView(next);
    },
    clearFilters() {
      search.setText('');
      // Leaves scope, sort, grouping and view as they are.
      change(NO_FILTERS);
    },
  };
}
