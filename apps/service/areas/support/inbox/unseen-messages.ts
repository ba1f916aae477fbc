import { mergeSupportMessages } from '#rules/support/timeline-rules.ts';
import {
  messagesOf,
  type StoredConversation,
  ticketEventsOf,
} from '#service/areas/support/desk-records.ts';
import type { CompanyContext, MemberContext } from '#service/frame/context.ts';
import { conflict } from '#service/frame/refusals.ts';

/** The customer's newest message on the screen; null where they have not written. */
export interface Seen {
  newestInbound?: string | null | undefined;
}

/** How many of the customer's messages have come since the one that was the newest on the screen. */
export function countUnseen(
  company: CompanyContext,
  conversationId: string,
  { newestInbound }: Seen,
): number {
  if (newestInbound === undefined) return 0;
  const inbound = messagesOf(company).where({ conversationId, direction: 'inbound' });
  // In the page's order, which differs from ours where two came in the same moment.
  const shown = mergeSupportMessages(inbound, []);
  return shown.length - 1 - shown.findIndex(({ id }) => id === newestInbound);
}

/**
 * Who resolves a ticket or puts a conversation to sleep has read what its customers wrote last: on
 * the screen, or in its other conversations whenever they opened them. A list shows nothing of it, so
 * from there nobody closes a question that they have read and passed on.
 */
export function refuseUnseenMessages(
  reader: MemberContext,
  conversations: readonly StoredConversation[],
  { newestInbound }: Seen,
): void {
  const shown = newestInbound ? messagesOf(reader).find(newestInbound) : undefined;
  const { id } = reader.account;
  const isFromList = newestInbound === undefined;
  const waitsUnread = (one: StoredConversation) =>
    one.waitingSince !== null &&
    (one.inboundCount > (one.readCounts[id] ?? 0) || (isFromList && hasPassedOn(reader, one)));
  const isUnseen = conversations.some((one) =>
    one.id === shown?.conversationId
      ? countUnseen(reader, one.id, { newestInbound }) > 0
      : waitsUnread(one),
  );
  if (isUnseen || (newestInbound && !shown))
    throw conflict('CUSTOMER_WROTE', 'The customer has written meanwhile.');
}

/** They held it while its customer waited, and a colleague does now. */
function hasPassedOn(
  { account: { id }, ...company }: MemberContext,
  { ticketId, waitingSince, assignee }: StoredConversation,
): boolean {
  const since = { ticketId, at: { from: waitingSince ?? undefined } };
  const wasTheirs = ticketEventsOf(company)
    .where(since)
    .some(({ payload }) => payload.from === id);
  return wasTheirs && assignee?.userId !== id;
}
