import { useMemo } from 'react';
import type { MailThread, MailThreadPage } from '#contracts/mailbox/mail.ts';
import { THREADS_PER_PAGE } from '#contracts/mailbox/mailbox-limits.ts';
import { useAction } from '#core/async/use-action.ts';
import { useSteadyCallback } from '#core/async/use-steady-callback.ts';
import { useNews } from '#core/live/use-news.ts';
import { useReloadOn } from '#core/resources/use-reload-on.ts';
import { useMailboxResource } from '#mailbox/kit/use-mailbox-resource.ts';
import { useMailboxApi } from '#mailbox/mailbox-api.ts';
import type { MailScope } from '#mailbox/page/scope-rules.ts';
import { type FilterTab, passesTab } from './list-rules.ts';

interface Wanted {
  mailboxId: string;
  scope: MailScope;
  tab: FilterTab;
  query: string;
  refreshCount: number;
}

interface ThreadPages extends MailThreadPage {
  wanted: string;
  pages: number;
}

/** For one mailbox and scope: the list is made anew when either changes. */
export function useThreads({ mailboxId, scope, tab, query, refreshCount }: Wanted) {
  const api = useMailboxApi();
  const wanted = `${tab} ${query}`;
  const fetchPage = (cursor?: string) =>
    api.threads(mailboxId, {
      ...scope,
      unread: tab === 'unread' ? '1' : undefined,
      hasAttachments: tab === 'attachments' ? '1' : undefined,
      cursor,
      limit: THREADS_PER_PAGE,
    });
  const list = useMailboxResource<ThreadPages>(async () => {
    if (query)
      return {
        ...(await api.search(mailboxId, query, THREADS_PER_PAGE)),
        nextCursor: null,
        wanted,
        pages: 1,
      };
    let loaded: ThreadPages = { ...(await fetchPage()), wanted, pages: 1 };
    // A reload brings as many pages as are open, so that nobody loses their place.
    while (loaded.nextCursor && loaded.pages < countOpenPages(wanted))
      loaded = withPage(loaded, await fetchPage(loaded.nextCursor));
    return loaded;
  }, [api, query, tab]);
  useReloadOn(refreshCount, list);

  // Until the answer comes, `data` is the former tab's, and so is its cursor.
  const shown = list.data?.wanted === wanted ? list.data : null;
  const countOpenPages = useSteadyCallback((of: string) =>
    list.data?.wanted === of ? list.data.pages : 1,
  );
  const loading = useAction();
  const looking = useAction();
  useNews(() => {
    if (list.state !== 'loading' && shown && !loading.busy && !query) void look();
  });

  /** All pages of a long list would take many requests, and new mail is in the first. */
  async function look() {
    if (shown?.pages === 1) return list.reload();
    const first = await looking.run(() => fetchPage());
    // What has changed meanwhile is newer than this answer.
    if (first) list.set((was) => (was === shown ? withNewest(was, first) : was));
  }

  async function loadMore() {
    const cursor = shown?.nextCursor;
    const page = cursor && (await loading.run(() => fetchPage(cursor)));
    if (!page) return;
    list.set((was) =>
      was.wanted === wanted && was.nextCursor === cursor ? withPage(was, page) : was,
    );
    return page;
  }

  const threads = useMemo(() => {
    const all = list.data?.items ?? [];
    const once = [...new Map(all.map((thread) => [thread.id, thread])).values()];
    // A search takes no filters.
    return query ? once.filter((thread) => passesTab(thread, tab)) : once;
  }, [list.data, query, tab]);

  // A search has no further pages.
  const isCut = !!query && shown?.items.length === THREADS_PER_PAGE;
  return {
    list,
    threads,
    cutAt: isCut && THREADS_PER_PAGE,
    hasMore: !!shown?.nextCursor,
    isLoadingMore: loading.busy,
    loadMore,
  };
}

function withPage(list: ThreadPages, { items, nextCursor }: MailThreadPage): ThreadPages {
  return { ...list, items: [...list.items, ...items], nextCursor, pages: list.pages + 1 };
}

/** What lies further down stays, so that nobody loses their place. */
function withNewest(list: ThreadPages, { items, nextCursor }: MailThreadPage): ThreadPages {
  if (!nextCursor) return { ...list, items, nextCursor, pages: 1 };
  const oldest = items.at(-1)?.lastMessageAt ?? '';
  const isFurtherDown = ({ id, lastMessageAt }: MailThread) =>
    (lastMessageAt ?? '') <= oldest && !items.some((one) => one.id === id);
  return { ...list, items: [...items, ...list.items.filter(isFurtherDown)] };
}
