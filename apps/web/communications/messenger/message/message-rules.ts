import type { ChatAttachment, ChatMessage, MessagePoll } from '#contracts/communications/chat.ts';

export const QUICK_REACTIONS = ['👍', '❤️', '😂', '😮', '😢', '🙏'] as const;

const MEBIBYTE = 1024 * 1024;

export function isMine({ senderUserId }: ChatMessage, userId: string): boolean {
  return userId !== '' && senderUserId === userId;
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
