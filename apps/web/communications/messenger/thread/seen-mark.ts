/*
 * Finds the member's latest sent message and the names of the others who have read up to it.
 */
import type { ChatMessage, Conversation } from '#contracts/communications/chat.ts';

export interface SeenMark {
  message: ChatMessage;
  names: string[];
}

/** Only the member's newest message says who has seen it. */
export function seenMarkOf(
  messages: readonly ChatMessage[],
  { receipts, participants }: Conversation,
  userId: string,
): SeenMark | null {
  const message = messages.findLast(
    ({ senderUserId, pending, deletedAt }) => senderUserId === userId && !pending && !deletedAt,
  );
  // A failed newest message gives no mark at all, rather than moving the mark to an older one.
  if (!message || message.failed || !receipts) return null;
  // Someone who has never read counts as the empty string, which sorts before a time.
  const readers = participants.filter(
    (person) => person.userId !== userId && (person.lastReadAt ?? '') >= message.sentAt,
  );
  return { message, names: readers.map(({ name }) => name) };
}
