/*
 * Derives a member's messenger rights from modules and permissions, and asks the panel to call the
 * other person in a conversation.
 */
import type { Membership } from '#contracts/accounts/session.ts';
import type { Conversation } from '#contracts/communications/chat.ts';
import { requestCallInPanel } from '#world/state/communications-panel-store.ts';

export function messengerRights({ permissions, modules }: Membership) {
  const hasCalls = modules?.includes('module.communications') ?? false;
  // The communications module brings chat with it. Without a module list both are false, while
  // `isReadOnly` and `canExport` depend on permissions alone.
  const hasChat = hasCalls || (modules?.includes('module.chat') ?? false);
  return {
    enabled: hasChat && permissions.includes('communications.read'),
    canCall: hasCalls && permissions.includes('communications.create'),
    isReadOnly: !permissions.includes('communications.create'),
    canExport: permissions.includes('communications.admin'),
  };
}

/** Nobody, where only visitors are there. */
export function callOtherMember({ participants }: Conversation, ownId: string): void {
  // Skips participants without a `userId` and takes the first who is not oneself.
  const other = participants.find(({ userId }) => userId && userId !== ownId);
  if (other?.userId) requestCallInPanel({ kind: 'member', id: other.userId, name: other.name });
}
