import type { Conversation } from '#contracts/communications/chat.ts';

/** Conversations are listed by it, the latest first. */
export function activeAt({ lastMessage, createdAt }: Conversation): string {
  return lastMessage?.sentAt ?? createdAt;
}
