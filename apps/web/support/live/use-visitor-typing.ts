/*
 * Tells whether the visitor of a conversation is typing, from stream events that each hold for at
 * most six seconds.
 */
import { useEffect, useState } from 'react';
import { useSupportTypingEvents } from './stream-hooks.ts';

const VISITOR_TYPING_MS = 6000;

/** A new message from the visitor ends the indication at once. */
export function useVisitorTyping(
  conversationId: string | null,
  lastInboundId: string | null = null,
) {
  // The indication counts only under the key it was stored with: saved as 'c1|m4', it is void in
  // the very render that brings message m5.
  const key = `${conversationId ?? ''}|${lastInboundId ?? ''}`;
  const [typing, setTyping] = useState<{ key: string; preview: boolean } | null>(null);

  useSupportTypingEvents((event) => {
    if (event.conversationId !== conversationId || event.actor !== 'visitor') return;
    setTyping(event.active ? { key, preview: event.preview } : null);
  }, Boolean(conversationId));

  useEffect(() => {
    if (!typing) return;
    // Each active event stores a new object, which restarts these six seconds; without the timer,
    // a lost stop event would leave the indication standing.
    const timer = setTimeout(() => setTyping(null), VISITOR_TYPING_MS);
    return () => clearTimeout(timer);
  }, [typing]);

  const visitorTyping = typing?.key === key;
  return { visitorTyping, preview: visitorTyping && typing.preview };
}
