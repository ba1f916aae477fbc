import type { ChatAttachment, ChatMessage, MessagePoll } from '#contracts/communications/chat.ts';

export const QUICK_REACTIONS = ['👍', '❤️', '😂', '😮', '😢', '🙏'] as const;

const EDIT_WINDOW_MS = 86_400_000;
const DELETE_WINDOW_MS = 900_000;
const MEBIBYTE = 1024 * 1024;

export function isMine({ senderUserId }: ChatMessage, userId: string): boolean {
  return userId !== '' && senderUserId === userId;
}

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

/** The member's options once `pressed` was pressed. */
export function choiceAfter(
  chosen: readonly number[],
  pressed: number,
  { multiple }: Pick<MessagePoll, 'multiple'>,
): readonly number[] {
  if (!multiple) return chosen[0] === pressed ? [] : [pressed];
  return chosen.includes(pressed) ? chosen.filter((one) => one !== pressed) : [...chosen, pressed];
}

/** An SVG can hold a script, so it is only ever downloaded. */
export function isShownAsImage({ kind, mimeType, voice }: ChatAttachment): boolean {
  return kind === 'image' && !voice && !/svg/i.test(mimeType);
}

export function formatAttachmentSize(bytes: number): string {
  if (bytes < MEBIBYTE) return `${Math.max(1, Math.round(bytes / 1024))} KB`;
  return `${(bytes / MEBIBYTE).toFixed(1)} MB`;
}
