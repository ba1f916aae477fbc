import type { ChatMessage } from '#contracts/communications/chat.ts';
import { isMine } from './message-rules.ts';

const EDIT_WINDOW_MS = 86_400_000;

const DELETE_WINDOW_MS = 900_000;

export function allowedChanges(
  message: ChatMessage,
  { userId, canManage, now }: { userId: string; canManage: boolean; now: number },
) {
  const age = now - Date.parse(message.sentAt);
  const mine = isMine(message, userId);
  const stands = !message.deletedAt;
  return {
    canEdit: stands && mine && age < EDIT_WINDOW_MS && !message.poll && message.body !== '',
    canDelete: stands && (canManage || (mine && age < DELETE_WINDOW_MS)),
  };
}
