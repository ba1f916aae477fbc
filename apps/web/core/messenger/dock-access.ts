import type { Membership } from '#contracts/accounts/session.ts';
import type { Conversation } from '#contracts/communications/chat.ts';
import { requestCallInPanel } from '#world/state/communications-panel-store.ts';

export function messengerRights({ permissions, modules = [] }: Membership) {
  const hasCalls = modules.includes('module.communications');
  const hasChat = hasCalls || modules.includes('module.chat');
  return {
    enabled: hasChat && permissions.includes('communications.read'),
    canCall: hasCalls && permissions.includes('communications.create'),
    isReadOnly: !permissions.includes('communications.create'),
    canExport: permissions.includes('communications.admin'),
  };
}

/** False when nobody but visitors is there to be called. */
export function callOtherMember({ participants }: Conversation, ownId: string): boolean {
  const other = participants.find(({ userId }) => userId && userId !== ownId);
  if (!other?.userId) return false;
  requestCallInPanel({ kind: 'member', id: other.userId, name: other.name });
  return true;
}
