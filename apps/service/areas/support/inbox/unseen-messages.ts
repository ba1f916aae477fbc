import { messagesOf, type StoredConversation } from '#service/areas/support/desk-records.ts';
import type { MemberContext } from '#service/frame/context.ts';
import { conflict } from '#service/frame/refusals.ts';

/** The customer's newest message on the screen; null where they have not written. */
export interface Seen {
  newestInbound?: string | null | undefined;
}

/**
 * Who resolves a ticket or puts a conversation to sleep has read what its customers wrote last: on
 * the screen, or in its other conversations whenever they opened them.
 */
export function refuseUnseenMessages(
  reader: MemberContext,
  conversations: readonly StoredConversation[],
  { newestInbound }: Seen,
): void {
  const shown = newestInbound ? messagesOf(reader).find(newestInbound) : undefined;
  const hasComeSince = ({ id: conversationId }: StoredConversation) => {
    const last = { orderBy: 'sentAt', descending: true, limit: 1 } as const;
    const [newest] = messagesOf(reader).where({ conversationId, direction: 'inbound' }, last);
    return newest?.id !== newestInbound;
  };
  const waitsUnread = ({ waitingSince, inboundCount, readCounts }: StoredConversation) =>
    waitingSince !== null && inboundCount > (readCounts[reader.account.id] ?? 0);
  const isUnseen = conversations.some((one) =>
    one.id === shown?.conversationId ? hasComeSince(one) : waitsUnread(one),
  );
  if (isUnseen || (newestInbound && !shown))
    throw conflict('CUSTOMER_WROTE', 'The customer has written meanwhile.');
}
