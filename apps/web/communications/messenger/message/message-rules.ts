import type { ChatAttachment, ChatMessage, MessagePoll } from '#contracts/communications/chat.ts';
import { richTextToPlain } from '#rules/communications/rich-text/parse-rich-text.ts';

const MEBIBYTE = 1024 * 1024;
const SPOKEN_LETTERS = 60;

export function isMine({ senderUserId }: ChatMessage, userId: string): boolean {
  return userId !== '' && senderUserId === userId;
}

/** Who wrote it, and how it begins: what a control says whose message it belongs to. */
export function spokenMessage({ name, body, poll, attachments }: ChatMessage): string {
  const text = poll?.question || richTextToPlain(body) || attachments[0]?.name || '';
  return `${name}: ${[...text].slice(0, SPOKEN_LETTERS).join('')}`;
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
