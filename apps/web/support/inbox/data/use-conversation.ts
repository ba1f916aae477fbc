import { useEffect, useEffectEvent, useMemo, useRef, useState } from 'react';
import type { ConversationDetail, SupportMessage } from '#contracts/support/conversations.ts';
import { useIsWindowSeen } from '#core/browser/use-is-window-seen.ts';
import { logger } from '#core/kit/logger.ts';
import { mergeSupportMessages, messageCursor } from '#rules/support/timeline-rules.ts';
import { useSupportAction } from '#support/live/support-actions.ts';
import { useSupportResource } from '#support/live/use-support-resource.ts';
import { useSupportApi } from '#support/support-api.ts';

const EARLIER_MESSAGES = 50;

interface History {
  /** The detail that it was last joined with. */
  detail: ConversationDetail;
  messages: SupportMessage[];
  hasEarlier: boolean;
}

export type ConversationState = ReturnType<typeof useConversation>;

/** Once the detail is there. */
export type LoadedConversation = ConversationState & { detail: ConversationDetail };

export function useConversation(id: string, onRead?: () => void) {
  const api = useSupportApi();
  const ticketId = useRef<string | undefined>(undefined);
  const { state, error, data, reload } = useSupportResource(
    () => api.conversation(id),
    [api, id],
    (change) =>
      change.conversationId === id ||
      (change.ticketId ? change.ticketId === ticketId.current : !change.conversationId),
  );
  const detail = data?.conversation.id === id ? data : null;

  useEffect(() => {
    ticketId.current = detail?.ticket?.id;
  }, [detail]);

  const isSeen = useIsWindowSeen();
  const afterRead = useEffectEvent(() => onRead?.());
  useEffect(() => {
    if (!isSeen || !detail?.conversation.unread) return;
    api.read(id).then(afterRead, (failure) => logger.debug('Not marked as read', failure));
  }, [api, id, detail, isSeen]);

  return { state, error, detail, reload, ...useMessages(detail) };
}

function useMessages(detail: ConversationDetail | null) {
  const api = useSupportApi();
  const earlier = useSupportAction();
  const [history, setHistory] = useState<History | null>(null);
  // From the first answer on: to whoever reads further up, new messages must not take away old ones.
  if ((history?.detail ?? null) !== detail)
    setHistory(detail && ((history && continued(history, detail)) ?? begun(detail)));

  const messages = useMemo(
    () => mergeSupportMessages(history?.messages ?? [], detail?.messages ?? []),
    [history, detail],
  );

  function loadEarlier(): void {
    const [first] = messages;
    if (!detail || !first || earlier.busy) return;
    const wanted = { before: messageCursor(first), limit: EARLIER_MESSAGES };
    void earlier.run(() => api.conversation(detail.conversation.id, wanted), {
      onDone: (page) =>
        setHistory({
          detail,
          messages: mergeSupportMessages(page.messages, messages),
          hasEarlier: page.hasEarlier,
        }),
    });
  }

  return {
    messages,
    hasEarlier: (history ?? detail)?.hasEarlier ?? false,
    loadEarlier,
    loadingEarlier: earlier.busy,
    earlierError: earlier.error,
  };
}

const begun = (detail: ConversationDetail): History => ({
  detail,
  messages: detail.messages,
  hasEarlier: detail.hasEarlier,
});

/**
 * A detail holds the latest messages only, so those that new ones push out of it are kept here.
 * A history that does not reach up to it would leave a gap, and one from before an erasure must go.
 */
function continued(history: History, detail: ConversationDetail): History | null {
  const meets = history.messages.some(({ id }) => id === detail.messages[0]?.id);
  if (!meets || history.detail.customer.erased !== detail.customer.erased) return null;
  return { ...history, detail, messages: mergeSupportMessages(history.messages, detail.messages) };
}
