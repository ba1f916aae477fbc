/*
 * Follows a visitor's typing: an event only tells that there is something to see, and the text
 * itself is fetched, with starts spaced by a minimum gap. Fetches are numbered so that late
 * answers can be dropped, and the result goes when it expires or is reset.
 */
import { useCallback, useEffect, useRef, useState } from 'react';
import { logger } from '#core/kit/logger.ts';
import { useSupportTypingEvents } from '#support/live/stream-hooks.ts';
import { mergeVisitorDraft, type ShownDraft } from '#support/model/typing-rules.ts';
import { useSupportApi } from '#support/support-api.ts';

const FETCH_EVERY_MS = 300;

/** What the visitor is typing. Their next message clears it. */
export function useVisitorDraft(
  conversationId: string,
  lastInboundId: string | null,
  enabled = true,
): string | null {
  const api = useSupportApi();
  // Stored with the draft, so that one from before the newest inbound message is hidden at once,
  // even before the reset runs.
  const key = `${conversationId}|${lastInboundId ?? ''}`;
  const [shown, setShown] = useState<{ key: string; draft: ShownDraft | null } | null>(null);
  const fetches = useRef({ timer: 0, startedAt: 0, asked: 0, answered: 0 }).current;

  const reset = useCallback(() => {
    clearTimeout(fetches.timer);
    fetches.timer = 0;
    // Whatever is still under way counts as overtaken.
    fetches.answered = fetches.asked;
    setShown(null);
  }, [fetches]);

  // Runs as a cleanup: when the key or `enabled` changes, and on unmount.
  useEffect(() => reset, [reset, key, enabled]);

  async function fetchDraft(): Promise<void> {
    fetches.timer = 0;
    fetches.startedAt = Date.now();
    const ask = ++fetches.asked;
    const { draft } = await api.visitorDraft(conversationId);
    // If fetch 2 answers before fetch 1, `answered` is 2 and the older text is dropped.
    if (ask <= fetches.answered) return;
    fetches.answered = ask;
    setShown((was) => ({ key, draft: mergeVisitorDraft(was?.draft ?? null, draft, Date.now()) }));
  }

  useSupportTypingEvents((event) => {
    if (event.conversationId !== conversationId || event.actor !== 'visitor') return;
    if (!event.active || !event.preview) return reset();
    // A waiting timer is kept, not restarted, or steady typing would postpone the fetch forever.
    // 100 ms after the last start it waits 200 ms more.
    fetches.timer ||= window.setTimeout(
      () => fetchDraft().catch((failure) => logger.debug('The draft was not fetched', failure)),
      Math.max(0, fetches.startedAt + FETCH_EVERY_MS - Date.now()),
    );
  }, enabled);

  const draft = shown?.key === key ? shown.draft : null;
  useEffect(() => {
    if (!draft) return;
    const timer = setTimeout(() => setShown(null), draft.expiresAt - Date.now());
    return () => clearTimeout(timer);
  }, [draft]);

  return draft?.body ?? null;
}
