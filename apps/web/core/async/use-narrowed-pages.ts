import { useResource } from '#core/resources/use-resource.ts';
import type { Pager } from './use-cursor-pages.ts';
import { useSteadyCallback } from './use-steady-callback.ts';

const ENOUGH = 25;

/**
 * The items that a filter of the page leaves of a list, where the service knows no such filter. As
 * long as they are too few, further pages are loaded: "nothing matches" is known only after the last
 * one, and until then the resource is loading.
 */
export function useNarrowedPages<Item>(
  pager: Pager<Item>,
  isWanted: (item: Item) => boolean,
): Pager<Item> & { items: readonly Item[]; isSearching: boolean } {
  const items = [...pager.items].filter(isWanted);
  // Of the newest filter, which may change while pages are coming.
  const countOf = useSteadyCallback((loaded: readonly Item[]) => loaded.filter(isWanted).length);
  const more = useSteadyCallback(() => {
    const goal = items.length + ENOUGH;
    return pager.more((loaded) => countOf(loaded) >= goal);
  });

  const isShort = items.length < ENOUGH && pager.nextCursor !== null;
  const { state, data } = pager.resource;
  const search = useResource(async () => {
    if (isShort) await more();
  }, [data, state, isShort]);
  const hasFailed = search.state !== 'ready' && search.state !== 'loading';

  const isUndecided = isShort && items.length === 0 && state === 'ready';
  const undecided = hasFailed
    ? { ...search, data: null, set: pager.resource.set }
    : { ...pager.resource, state: 'loading' as const, isStale: false };
  return {
    ...pager,
    items,
    more,
    isSearching: isShort && !hasFailed,
    resource: isUndecided ? undecided : pager.resource,
  };
}
