import { useState } from 'react';
import type { SupportConversation } from '#contracts/support/conversations.ts';
import { useSteadyCallback } from '#core/async/use-steady-callback.ts';
import { useSupportAction } from '#support/live/support-actions.ts';
import { useSupportResource } from '#support/live/use-support-resource.ts';
import { useSupportApi } from '#support/support-api.ts';
import { type InboxQuery, inboxRequestQuery } from './inbox-query.ts';

const PAGE_ROWS = 30;
const MOST_ROWS = 100;

interface ExtraRows {
  key: string;
  items: SupportConversation[];
  nextCursor: string | null;
  /** How many rows were on screen with them. */
  shown: number;
}

export type InboxListState = ReturnType<typeof useInboxList>;

export function useInboxList(query: InboxQuery, enabled = true) {
  const api = useSupportApi();
  const request = inboxRequestQuery(query);
  const key = JSON.stringify(request);
  const [extra, setExtra] = useState<ExtraRows | null>(null);
  const more = useSupportAction();
  const loaded = extra?.key === key ? extra : null;

  const limit = useSteadyCallback(() =>
    Math.min(MOST_ROWS, Math.max(PAGE_ROWS, loaded?.shown ?? 0)),
  );
  const { state, error, data, reload } = useSupportResource(
    async () => (enabled ? api.inbox({ ...request, limit: limit() }) : null),
    [api, key, enabled],
    enabled ? () => true : undefined,
  );

  // Further pages stand only until a reload has brought back as many rows as were shown.
  const firstRows = data?.items ?? [];
  const applying = loaded && data?.nextCursor && firstRows.length < loaded.shown ? loaded : null;
  const items = withoutRepeats([...firstRows, ...(applying?.items ?? [])]);
  const nextCursor = applying ? applying.nextCursor : (data?.nextCursor ?? null);

  const keep = useSteadyCallback((rows: ExtraRows) => rows.key === key && setExtra(rows));

  async function loadMore() {
    if (!nextCursor || more.busy) return;
    return more.run(
      () => api.inbox({ ...request, cursor: nextCursor, limit: PAGE_ROWS }),
      (page) =>
        keep({
          key,
          items: [...(applying?.items ?? []), ...page.items],
          nextCursor: page.nextCursor,
          shown: items.length + page.items.length,
        }),
    );
  }

  return {
    state,
    error,
    items,
    counts: data?.counts ?? {},
    buckets: data?.buckets ?? null,
    sidebar: data?.sidebar ?? null,
    nextCursor,
    loadMore,
    loadingMore: more.busy,
    moreError: more.error,
    reload,
  };
}

function withoutRepeats(rows: SupportConversation[]): SupportConversation[] {
  const seen = new Set<string>();
  return rows.filter(({ id }) => !seen.has(id) && seen.add(id));
}
