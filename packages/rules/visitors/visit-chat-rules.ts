/*
 * Small helpers for visit chats: finding a meeting id in text, making random client ids and
 * telling a visitor's own messages from others.
 */
import type { ChatMessage } from '#contracts/communications/chat.ts';

const MEETING_ID = /\bmeetings?(?:[/#=:]|\s+id\s*:?)\s*([\da-f]{8}(?:-[\da-f]{4}){3}-[\da-f]{12})/i;

export function meetingIdFromText(text: string | null | undefined): string | null {
  return MEETING_ID.exec(text ?? '')?.[1]?.toLowerCase() ?? null;
}

export function newClientId(): string {
  const bytes = crypto.getRandomValues(new Uint8Array(12));
  // Padding keeps 24 digits: byte 5 becomes "05".
  return Array.from(bytes, (byte) => byte.toString(16).padStart(2, '0')).join('');
}

export function isOwnMessage({ senderUserId }: ChatMessage, visitId: string): boolean {
  // A message without a sender counts as the visitor's own.
  return !senderUserId || senderUserId === visitId;
}
