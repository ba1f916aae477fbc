import { useEffect, useRef, useState } from 'react';
import { useNavigate, useParams, useSearchParams } from 'react-router';
import { threadLink } from '#assistant/assistant-links.ts';
import { useAssistantBase } from '#assistant/use-assistant-base.ts';
import type { AskPage } from '#contracts/assistant/assistant.ts';

/** Which thread is open and what it is about: in the address, unless the chat is embedded. */
export function useChatPlace(compact: boolean) {
  const base = useAssistantBase();
  const navigate = useNavigate();
  const [query] = useSearchParams();
  const routed = useParams().threadId;
  const [own, setOwn] = useState<string>();
  const read = (name: string) => query.get(name) || undefined;

  // A question goes on when its view is left, but must not pull the member back.
  const isShown = useRef(false);
  useEffect(() => {
    isShown.current = true;
    return () => {
      isShown.current = false;
    };
  }, []);

  function showCreated(threadId: string) {
    if (compact) return setOwn(threadId);
    const rest = new URLSearchParams(query);
    rest.delete('q');
    if (isShown.current)
      navigate({ pathname: threadLink(base, threadId), search: String(rest) }, { replace: true });
  }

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
