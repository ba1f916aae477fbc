import { useCallback, useEffect, useRef } from 'react';
import type { PresenceState } from '#contracts/support/support.ts';
import { useSteadyCallback } from '#core/async/use-steady-callback.ts';
import { logger } from '#core/kit/logger.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { useSupportPresenceEvents } from '#support/live/stream-hooks.ts';
import {
  AGENT_TYPING_STOP_MS,
  IDLE_AGENT_TYPING,
  nextAgentTyping,
} from '#support/model/typing-rules.ts';
import { useSupportApi } from '#support/support-api.ts';

const VIEWING_EVERY_MS = 30_000;
const TYPING_EVERY_MS = 10_000;

/** Tells colleagues that the member has the conversation open, or is replying. */
export function useConversationPresence(
  conversationId: string,
  replyText: string,
  enabled: boolean,
): void {
  const api = useSupportApi();
  const me = useWorkspace().me.user.id;
  const last = useRef({ text: replyText, typingAt: 0 }).current;
  const colleagues = useRef(new Set<string>()).current;
  const tell = useCallback(
    (state: PresenceState) => void api.presence(conversationId, state).catch(noteFailure),
    [api, conversationId],
  );

  useEffect(() => {
    if (!enabled) return;
    tell('viewing');
    // Not while they type, which it would contradict.
    const timer = setInterval(
      () => Date.now() - last.typingAt < TYPING_EVERY_MS || tell('viewing'),
      VIEWING_EVERY_MS,
    );
    return () => {
      clearInterval(timer);
      tell('left');
    };
  }, [tell, enabled, last]);

  // Who comes later has not heard of this member, and is answered once.
  useSupportPresenceEvents(({ conversationId: id, userId, state }) => {
    if (id !== conversationId || userId === me) return;
    if (state === 'left') colleagues.delete(userId);
    else if (!colleagues.has(userId)) {
      colleagues.add(userId);
      tell(Date.now() - last.typingAt < TYPING_EVERY_MS ? 'typing' : 'viewing');
    }
  }, enabled);

  useEffect(() => {
    if (last.text === replyText) return;
    last.text = replyText;
    if (!enabled) return;
    // Sent, or given up: colleagues need not wait for it, and hear of the next reply at once.
    if (!replyText.trim()) {
      last.typingAt = 0;
      return tell('viewing');
    }
    if (Date.now() - last.typingAt < TYPING_EVERY_MS) return;
    last.typingAt = Date.now();
    tell('typing');
  }, [tell, enabled, replyText, last]);
}

/** Tells the website visitor that an agent is typing. */
export function useAgentTyping(conversationId: string, isAllowed: boolean) {
  const api = useSupportApi();
  const typing = useRef({ state: IDLE_AGENT_TYPING, timer: 0 }).current;

  const feed: (signal: 'keystroke' | 'stop') => void = useSteadyCallback((signal) => {
    if (signal === 'keystroke' && !isAllowed) return;
    clearTimeout(typing.timer);
    if (signal === 'keystroke')
      typing.timer = window.setTimeout(() => feed('stop'), AGENT_TYPING_STOP_MS);
    const { state, send } = nextAgentTyping(typing.state, signal, Date.now());
    typing.state = state;
    if (send !== null) api.typing(conversationId, send).catch(noteFailure);
  });

  useEffect(() => () => feed('stop'), [feed]);
  return feed;
}

function noteFailure(failure: unknown): void {
  logger.debug('A signal of the composer was lost', failure);
}
