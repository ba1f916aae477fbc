import { useCallback, useMemo } from 'react';
import type { Conversation } from '#contracts/communications/chat.ts';
import { useMarksOfNamesakes } from '#core/kit/forms/use-namesakes.ts';
import { otherParticipant } from './conversation-rules.ts';

/** Tells chats with members of one name apart, on a line of its own, where nothing cuts it short. */
export function usePartnerMark(conversations: readonly Conversation[], userId: string) {
  const partners = useMemo(
    () => conversations.filter(({ kind }) => kind === 'direct').map(({ name }) => name),
    [conversations],
  );
  const markOf = useMarksOfNamesakes(partners);
  return useCallback(
    (conversation: Conversation) =>
      conversation.kind === 'direct'
        ? markOf(otherParticipant(conversation, userId)?.userId ?? '', conversation.name)
        : undefined,
    [markOf, userId],
  );
}
