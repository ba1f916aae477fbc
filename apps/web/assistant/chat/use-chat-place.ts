/*
 * Works out which thread a chat view shows and what its next question is about. A full view takes
 * the thread from the route, while a compact one keeps it in local state; both read the query. The
 * effect ties the view to the conversation, so that a newly created thread is followed.
 */
import { useLayoutEffect, useRef, useState } from 'react';
import { useNavigate, useParams, useSearchParams } from 'react-router';
import { threadLink } from '#assistant/assistant-links.ts';
import { useAssistantBase } from '#assistant/use-assistant-base.ts';
import type { AskPage } from '#contracts/assistant/assistant.ts';
import { useSteadyCallback } from '#core/async/use-steady-callback.ts';
import type { Conversation } from './conversation.ts';

/** Which thread is open and what it is about: in the address, unless the chat is embedded. */
export function useChatPlace(chat: Conversation, compact: boolean) {
  const base = useAssistantBase();
  const navigate = useNavigate();
  const [query] = useSearchParams();
  const routed = useParams().threadId;
  const [own, setOwn] = useState(() => chat.store.getState().openId);
  // Kept from the first render: a compact view, a thread in the route or any query parameter stops
  // the effect from going back to the conversation's earlier thread.
  const isNamed = useRef(compact || Boolean(routed) || query.size > 0);
  const read = (name: string) => query.get(name) || undefined;

  const showCreated = useSteadyCallback((threadId: string) => {
    if (compact) return setOwn(threadId);
    const rest = new URLSearchParams(query);
    // Only the prepared question goes; the agent and the page stay. Replacing the entry keeps the
    // address without a thread out of the history.
    rest.delete('q');
    navigate({ pathname: threadLink(base, threadId), search: String(rest) }, { replace: true });
  });

  // Whoever comes back to a question that went on without them finds it, unless they bring another.
  useLayoutEffect(() => {
    const { openId } = chat.store.getState();
    if (openId && !isNamed.current) showCreated(openId);
    chat.onCreated = showCreated;
    return () => {
      // An answer may go on after the view is left, and must not navigate then.
      chat.onCreated = undefined;
    };
  }, [chat, showCreated]);

  const page: AskPage = {
    entityType: read('entityType'),
    entityId: read('entityId'),
    route: read('from'),
  };
  return {
    threadId: compact ? own : routed,
    prepared: read('q'),
    agentId: read('agent'),
    page: page.entityType || page.route ? page : undefined,
    showCreated,
    showNew: () => (compact ? setOwn(undefined) : navigate(base)),
  };
}
