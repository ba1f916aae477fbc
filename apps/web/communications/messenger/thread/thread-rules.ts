/*
 * Small rules for the conversation view: which message can be edited last, and what stands below
 * the name.
 */
import { otherParticipant, statusOf } from '#communications/messenger/conversation-rules.ts';
import type { MessengerText } from '#communications/messenger/messenger-texts.ts';
import type { ChatMessage, Conversation } from '#contracts/communications/chat.ts';

export function lastEditable(messages: readonly ChatMessage[], userId: string) {
  // Searches from the end. A message without text, a poll, or one that is deleted, unsent or
  // failed is passed over for an older one.
  return messages.findLast(
    ({ senderUserId, deletedAt, body, poll, pending, failed }) =>
      senderUserId === userId && body && !deletedAt && !poll && !pending && !failed,
  );
}

/** Below the conversation's name, while nobody types. */
export function statusLine(conversation: Conversation, userId: string, t: MessengerText): string {
  const { kind, topic, participants } = conversation;
  if (kind === 'direct') {
    const other = otherParticipant(conversation, userId);
    // The other person's status comes first, then their presence, then the plain word for a direct
    // chat if nobody else is found.
    return (other && statusOf(other)) || t(other?.presence ?? 'direct');
  }
  return (kind === 'channel' && topic) || t('members', { n: participants.length });
}
