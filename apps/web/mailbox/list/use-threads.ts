import { useMemo, useRef } from 'react';
import type { MailThread, MailThreadPage } from '#contracts/mailbox/mail.ts';
import { THREADS_PER_PAGE } from '#contracts/mailbox/mailbox-limits.ts';
import { useAction } from '#core/async/use-action.ts';
import { useSteadyCallback } from '#core/async/use-steady-callback.ts';
import { useOpened } from '#core/kit/lists/use-opened.ts';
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
  openId: string | undefined;
}

interface ThreadPages extends MailThreadPage {
  wanted: string;
  pages: number;
  /** A search that found more than it may answer: it has no further pages. */
  isCut?: boolean;
}

/** For one mailbox and scope: the list is made anew when either changes. */
export function useThreads({ mailboxId, scope, tab, query, refreshCount, openId }: Wanted) {
  const api = useMailboxApi();
  const wanted = `${tab} ${query}`;
  const opened = useOpened(wanted, openId);
  /** With its search, which would find it again, in the trash. Whoever looks for it anew does. */
  const thrownAway = useRef(new Map<string, string>());
  const fetchPage = (cursor?: string) =>
    api.threads(mailboxId, {
      ...scope,
      unread: tab === 'unread' ? '1' : undefined,
      hasAttachments: tab === 'attachments' ? '1' : undefined,
      cursor,
      limit: THREADS_PER_PAGE,
    });
  const list = useMailboxResource<ThreadPages>(async () => {
    if (query) {
      const { items } = await api.search(mailboxId, query, THREADS_PER_PAGE);
      const isCut = items.length === THREADS_PER_PAGE;
      const left = items.filter(({ id }) => thrownAway.current.get(id) !== query);
      return { items: left, nextCursor: null, wanted, pages: 1, isCut };
    }
    thrownAway.current.clear();
    let loaded: ThreadPages = { ...(await fetchPage()), wanted, pages: 1 };
    // A reload brings as many pages as are open, so that nobody loses their place.
    while (loaded.nextCursor && loaded.pages < countOpenPages(wanted))
      loaded = withPage(loaded, await fetchPage(loaded.nextCursor));
    return keepOpened(loaded);
  }, [api, query, tab]);
  useReloadOn(refreshCount, list);

  // Until the answer comes, `data` is the former tab's, and so is its cursor.
  const shown = list.data?.wanted === wanted ? list.data : null;
  const countOpenPages = useSteadyCallback((of: string) =>
    list.data?.wanted === of ? list.data.pages : 1,
  );
  const keepOpened = useSteadyCallback(
    (next: ThreadPages): ThreadPages =>
      tab === 'unread' && list.data?.wanted === next.wanted
        ? withRows(next, list.data.items, opened)
        : next,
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
    if (first) list.set((was) => (was === shown ? keepOpened(withNewest(was, first)) : was));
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
    const isShown = (thread: MailThread) => passesTab(thread, tab) || opened.includes(thread.id);
    return query ? once.filter(isShown) : once;
  }, [list.data, query, tab, opened]);

  function leave(ids: readonly string[]) {
    if (query) for (const id of ids) thrownAway.current.set(id, query);
    list.set((was) => ({ ...was, items: was.items.filter(({ id }) => !ids.includes(id)) }));
  }

  return {
    list,
    threads,
    leave,
    cutAt: !!shown?.isCut && THREADS_PER_PAGE,
    hasMore: !!shown?.nextCursor,
    isLoadingMore: loading.busy,
    loadMore,
  };
}

/** With those of the former rows that a new answer lacks. */
function withRows(list: ThreadPages, former: MailThread[], kept: readonly string[]): ThreadPages {
  const missing = former.filter(
    ({ id }) => kept.includes(id) && !list.items.some((one) => one.id === id),
  );
  if (missing.length === 0) return list;
  const timeOf = ({ lastMessageAt }: MailThread) => lastMessageAt ?? '';
  // Of mails that came at the same moment, each keeps its row too.
  const placeOf = ({ id }: MailThread) => former.findIndex((one) => one.id === id);
  const items = [...list.items, ...missing].sort(
    (one, other) => timeOf(other).localeCompare(timeOf(one)) || placeOf(one) - placeOf(other),
  );
  return { ...list, items };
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
