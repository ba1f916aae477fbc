import { useMemo, useState } from 'react';
import type { MailThreadPage } from '#contracts/mailbox/mail.ts';
import { useAction } from '#core/async/use-action.ts';
import { useMailboxResource, useReloadOnChange } from '#mailbox/kit/use-mailbox-resource.ts';
import { usePollWhileVisible } from '#mailbox/kit/use-poll-while-visible.ts';
import { useMailboxApi } from '#mailbox/mailbox-api.ts';
import type { MailScope } from '#mailbox/page/scope-rules.ts';
import { type FilterTab, passesTab } from './list-rules.ts';

const PAGE_SIZE = 50;
const POLL_MS = 60_000;

interface Wanted {
  mailboxId: string;
  scope: MailScope;
  tab: FilterTab;
  query: string;
  refreshCount: number;
}

/** For one mailbox and scope: the list is made anew when either changes. */
export function useThreads({ mailboxId, scope, tab, query, refreshCount }: Wanted) {
  const api = useMailboxApi();
  const fetchPage = (cursor?: string) =>
    api.threads(mailboxId, {
      ...scope,
      unread: tab === 'unread' ? '1' : undefined,
      hasAttachments: tab === 'attachments' ? '1' : undefined,
      cursor,
      limit: PAGE_SIZE,
    });
  const wanted = `${tab} ${query}`;
  /** A search has no `shows`, since it has no further pages. */
  const first = useMailboxResource<MailThreadPage & { shows?: string }>(
    async () =>
      query
        ? { ...(await api.search(mailboxId, query)), nextCursor: null }
        : { ...(await fetchPage()), shows: wanted },
    [api, query, tab],
  );
  useReloadOnChange(refreshCount, first.reload);

  // A silent run leaves the former tab's page standing, and its cursor belongs to that tab.
  const isShown = first.data?.shows === wanted;
  // Further pages count only beside the very first page that they continue.
  const [more, setMore] = useState<(MailThreadPage & { after: unknown }) | null>(null);
  const extra = isShown && more?.after === first.data ? more : null;
  const cursor = (isShown && (extra ?? first.data)?.nextCursor) || null;
  const loading = useAction();
  // New mail would take away the further pages that somebody reads.
  const isFirstPage = first.state === 'ready' && !extra && !loading.busy;
  usePollWhileVisible(() => first.reload(true), POLL_MS, isFirstPage && !query);

  async function loadMore() {
    const page = cursor && (await loading.run(() => fetchPage(cursor)));
    if (page)
      setMore({ ...page, items: [...(extra?.items ?? []), ...page.items], after: first.data });
  }

  const threads = useMemo(() => {
    const all = [...(first.data?.items ?? []), ...(extra?.items ?? [])];
    const once = [...new Map(all.map((thread) => [thread.id, thread])).values()];
    // A search takes no filters.
    return query ? once.filter((thread) => passesTab(thread, tab)) : once;
  }, [first.data, extra, query, tab]);

  return { first, threads, hasMore: !!cursor, isLoadingMore: loading.busy, loadMore };
}
