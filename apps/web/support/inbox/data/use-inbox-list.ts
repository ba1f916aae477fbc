/*
 * Loads the inbox list page by page for a query and joins the rows with the counts, buckets and
 * sidebar of the same resource, which stay empty or null until there is data.
 */
import { useSupportAction } from '#support/live/support-actions.ts';
import { useShownPages } from '#support/live/use-shown-pages.ts';
import { useSupportApi } from '#support/support-api.ts';
import { type InboxQuery, inboxRequestQuery } from './inbox-query.ts';

const PAGE_ROWS = 30;

export type InboxListState = ReturnType<typeof useInboxList>;

export function useInboxList(query: InboxQuery) {
  const api = useSupportApi();
  // A new object on each render, which is why the dependencies hold its JSON text and not the
  // object.
  const request = inboxRequestQuery(query);
  const { resource, items, nextCursor, more } = useShownPages({
    fetchPage: (page) => api.inbox({ ...request, ...page }),
    dependencies: [api, JSON.stringify(request)],
    pageSize: PAGE_ROWS,
    concerns: () => true,
  });
  const { state, error, data, reload } = resource;
  const loading = useSupportAction();
  return {
    state,
    error,
    items,
    counts: data?.counts ?? {},
    buckets: data?.buckets ?? null,
    sidebar: data?.sidebar ?? null,
    nextCursor,
    loadMore: () => loading.run(() => more().then(() => true)),
    loadingMore: loading.busy,
    moreError: loading.error,
    reload,
  };
}
