import type { ChatMessage } from '#contracts/communications/chat.ts';
import { DAY_MS, MINUTE_MS } from '#contracts/durations.ts';

/** So long after it was sent, its sender may change a message, and take it back. */
export const EDITABLE_FOR_MS = DAY_MS;
export const DELETABLE_FOR_MS = 15 * MINUTE_MS;

export function allowedChanges(
  message: ChatMessage,
  { isMine, canManage, now }: { isMine: boolean; canManage: boolean; now: number },
) {
  const age = now - Date.parse(message.sentAt);
  const stands = !message.deletedAt;
  return {
    canEdit: stands && isMine && age < EDITABLE_FOR_MS && !message.poll && message.body !== '',
    canDelete: stands && (canManage || (isMine && age < DELETABLE_FOR_MS)),
  };
}
