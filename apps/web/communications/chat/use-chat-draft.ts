/*
 * Subscribes the calling component to one draft, so that typing need not render the engine's host.
 */
import { useSyncExternalStore } from 'react';
import type { ChatEngine } from './chat-engine.ts';

export function useChatDraft(
  engine: Pick<ChatEngine, 'draftFor' | 'watchDrafts'>,
  conversationId: string,
): string {
  return useSyncExternalStore(engine.watchDrafts, () => engine.draftFor(conversationId));
}
