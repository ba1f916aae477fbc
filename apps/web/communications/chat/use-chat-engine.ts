/*
 * Ties a chat engine to a component and returns its state, operations and derived values as one
 * object. A change of transport only makes the engine follow another one, while its state and
 * drafts stay.
 */
import { useEffect, useMemo, useRef } from 'react';
import { useStore } from 'zustand';
import type { ChatEngine, ChatEngineOptions } from './chat-engine.ts';
import { createChatEngine } from './engine/create-chat-engine.ts';
import { chatTransport } from './engine/transports.ts';
import { unreadTotal } from './message-list.ts';

/** The engine lives as long as its host, and begins afresh for another company or member. */
export function useChatEngine({
  org,
  userId,
  onIncoming,
  surface = 'panel',
  liveSocket = false,
  isReadOnly = false,
}: ChatEngineOptions): ChatEngine {
  // The engine calls through this ref, so a new callback on each render reaches it without
  // building another engine.
  const incoming = useRef(onIncoming);
  useEffect(() => {
    incoming.current = onIncoming;
  });
  const engine = useMemo(
    () => createChatEngine({ org, userId, surface }, (news) => incoming.current?.(news)),
    [org, userId, surface],
  );
  const transport = chatTransport(surface, liveSocket, 'ReadableStream' in globalThis);
  // Effects run in order, so the engine has started before it follows a transport.
  useEffect(() => engine.start(), [engine]);
  useEffect(() => engine.follow(transport), [engine, transport]);

  const state = useStore(engine.store);
  return useMemo(
    () => ({
      ...state,
      ...engine.operations,
      isReadOnly,
      unread: unreadTotal(state.conversations),
      selected: state.conversations.find(({ id }) => id === state.selectedId) ?? null,
    }),
    [state, engine, isReadOnly],
  );
}
