import { useCallback, useEffect, useRef, useState } from 'react';
import { type AssistantText, useAssistantText } from '#assistant/assistant-texts.ts';
import type { AssistantThread } from '#contracts/assistant/assistant.ts';
import { useLatest } from '#core/async/use-latest.ts';
import { useSteadyCallback } from '#core/async/use-steady-callback.ts';
import type { AssistantApi } from '#core/service/apis/assistant-api.ts';

const PAGE_SIZE = 50;
const SEARCH_AFTER_MS = 250;

export type ThreadList = ReturnType<typeof useThreadList>;

export function threadTitle({ slot, title }: AssistantThread, z: AssistantText): string {
  return slot === 'daily_briefing' ? z('dailyBriefingThread') : title || z('newChat');
}

export function useThreadList(api: AssistantApi) {
  const { z } = useAssistantText();
  const [list, setList] = useState({
    threads: [] as AssistantThread[],
    hasMore: false,
    failed: false,
  });
  const [query, setQuery] = useState('');
  const latest = useLatest();
  /** Of the newest load. Older threads belong to it, and are dropped with it. */
  const loading = useRef<AbortSignal>(null);
  const q = query.trim();
  const change = (edit: (threads: AssistantThread[]) => AssistantThread[]) =>
    setList((was) => ({ ...was, threads: edit(was.threads) }));

  const load = useCallback(async () => {
    const signal = latest.begin();
    loading.current = signal;
    try {
      const threads = await api.threads({ q, limit: PAGE_SIZE });
      // The pinned thread takes one place of the first page.
      const hasMore = threads.filter(({ slot }) => !slot).length >= PAGE_SIZE - 1;
      if (!signal.aborted) setList({ threads, hasMore, failed: false });
    } catch {
      if (!signal.aborted) setList((was) => ({ ...was, failed: true }));
    }
  }, [api, q, latest]);

  useEffect(() => {
    const timer = setTimeout(load, q ? SEARCH_AFTER_MS : 0);
    return () => clearTimeout(timer);
  }, [load, q]);

  async function loadMore() {
    const before = list.threads.findLast(({ slot }) => !slot)?.lastMessageAt;
    const signal = loading.current;
    if (!before) return;
    try {
      const older = await api.threads({ q, before, limit: PAGE_SIZE });
      if (signal?.aborted) return;
      setList(({ threads }) => ({
        threads: [...threads, ...older.filter((one) => !threads.some(({ id }) => id === one.id))],
        hasMore: older.length === PAGE_SIZE,
        failed: false,
      }));
    } catch {
      if (!signal?.aborted) setList((was) => ({ ...was, failed: true }));
    }
  }

  /** False when the member declines. */
  async function remove(threadId: string): Promise<boolean> {
    if (!confirm(z('deleteConfirm'))) return false;
    await api.archive(threadId);
    change((threads) => threads.filter(({ id }) => id !== threadId));
    return true;
  }

  async function rename(threadId: string, wanted: string): Promise<string> {
    const { title } = await api.rename(threadId, wanted);
    change((threads) =>
      threads.map((thread) => (thread.id === threadId ? { ...thread, title } : thread)),
    );
    return title;
  }

  return { ...list, query, setQuery, reload: useSteadyCallback(load), loadMore, remove, rename };
}
