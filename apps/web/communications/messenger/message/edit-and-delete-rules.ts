/*
 * Decides whether a reader may edit or delete a message, from its age, its author and the right to
 * manage. A manager may delete at any age, but editing stays with the author.
 */
import type { ChatMessage } from '#contracts/communications/chat.ts';
import { DELETABLE_FOR_MS, EDITABLE_FOR_MS } from '#contracts/communications/chat-limits.ts';
import { isMine } from './message-rules.ts';

export function allowedChanges(
  message: ChatMessage,
  { userId, canManage, now }: { userId: string; canManage: boolean; now: number },
) {
  // In milliseconds; at exactly the limit the right has already ended.
  const age = now - Date.parse(message.sentAt);
  const mine = isMine(message, userId);
  const stands = !message.deletedAt;
  return {
    canEdit: stands && mine && age < EDITABLE_FOR_MS && !message.poll && message.body !== '',
    canDelete: stands && (canManage || (mine && age < DELETABLE_FOR_MS)),
  };
}
