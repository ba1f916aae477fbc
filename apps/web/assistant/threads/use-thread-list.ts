/*
 * Keeps the searchable, paged list of conversations and the actions that change it. Typing sets
 * query, the settled form of it becomes q, and a new q loads a first page; loadMore appends to
 * that page. Every change goes through set with a function, so it works on the newest list and not
 * on the one a slow request started from.
 */
import { useState } from 'react';
import type { AssistantText } from '#assistant/assistant-texts.ts';
import type { AssistantThread } from '#contracts/assistant/assistant.ts';
import { useDebouncedValue } from '#core/async/use-debounced-value.ts';
import { useResource } from '#core/resources/use-resource.ts';
import type { AssistantApi } from '#core/service/apis/assistant-api.ts';

const PAGE_SIZE = 50;

export type ThreadList = ReturnType<typeof useThreadList>;

/**
 * The briefing's thread has a fixed title in the reader's language, whatever is stored; an
 * untitled thread is called a new chat.
 */
export function threadTitle({ slot, title }: AssistantThread, z: AssistantText): string {
  return slot === 'daily_briefing' ? z('dailyBriefingThread') : title || z('newChat');
}

export function useThreadList(api: AssistantApi) {
  const [query, setQuery] = useState('');
  const wanted = query.trim();
  // While someone types, q stays at the last settled text, so not every key sends a request.
  const settled = useDebouncedValue(wanted);
  // An emptied search does not wait.
  const q = wanted && settled;

  const { data, state, reload, set } = useResource(async () => {
    // With 50 asked for, one pinned thread leaves 49 others, and these already count as a full
    // page. That can promise more than there is; the next press then gets a short page and clears
    // hasMore.
    const threads = await api.threads({ q, limit: PAGE_SIZE });
    // The pinned thread takes one place of the first page.
    const hasMore = threads.filter(({ slot }) => !slot).length >= PAGE_SIZE - 1;
    return { q, threads, hasMore, failed: false };
  }, [api, q]);
  const list = data ?? { q, threads: [], hasMore: false, failed: false };

  async function loadMore() {
    // The date of the oldest unpinned thread marks where the next page starts. Without one there
    // is nothing to continue from.
    const before = oldestOf(list.threads);
    if (!before) return;
    const older = await api.threads({ q, before, limit: PAGE_SIZE }).catch(() => null);
    set((now) => {
      // Loaded anew meanwhile: what is older than that comes with the next press.
      if (now.q !== q || oldestOf(now.threads) !== before) return now;
      if (!older) return { ...now, failed: true };
      // Drops threads that are already listed, as the rows use the id as their key.
      const added = older.filter((one) => !now.threads.some(({ id }) => id === one.id));
      const hasMore = older.length === PAGE_SIZE;
      return { q, threads: [...now.threads, ...added], hasMore, failed: false };
    });
  }

  async function remove(threadId: string): Promise<void> {
    await api.archive(threadId);
    // Reached only once the service has archived it, so a failure leaves the row in place.
    set((now) => ({ ...now, threads: now.threads.filter(({ id }) => id !== threadId) }));
  }

  async function rename(threadId: string, name: string): Promise<string> {
    // The title the service returns is the one shown, and it may differ from the name sent.
    const { title } = await api.rename(threadId, name);
    const renamed = (thread: AssistantThread) =>
      thread.id === threadId ? { ...thread, title } : thread;
    set((now) => ({ ...now, threads: now.threads.map(renamed) }));
    return title;
  }

  const failed = list.failed || (state !== 'ready' && state !== 'loading');
  return { ...list, failed, query, setQuery, reload, loadMore, remove, rename };
}

function oldestOf(threads: readonly AssistantThread[]): string | undefined {
  // Relies on the newest standing first. The pinned thread is skipped because its place says
  // nothing about its date.
  return threads.findLast(({ slot }) => !slot)?.lastMessageAt;
}
