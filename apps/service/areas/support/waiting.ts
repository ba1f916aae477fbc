import type { CompanyContext } from '#service/frame/context.ts';
import { messagesOf, type StoredConversation } from './desk-records.ts';

/** How many of the customer's messages were answered, or seen by whoever resolved the ticket. */
export function settledMessages(
  company: CompanyContext,
  { id: conversationId, settledCount = 0 }: StoredConversation,
): number {
  const replies = messagesOf(company).where({ conversationId, direction: 'outbound' });
  // What did not arrive is no answer, and a later one did not repeat it.
  const arriving = replies.filter(({ delivery }) => delivery.status !== 'failed');
  return arriving
    .flatMap(({ answers }) => answers ?? [])
    .sort((one, other) => one.from - other.from)
    .reduce(
      (settled, { from, upTo }) => (from > settled ? settled : Math.max(settled, upTo)),
      settledCount,
    );
}

/** When the customer wrote the first message that nobody has answered. */
export function waitingSinceOf(
  company: CompanyContext,
  conversation: StoredConversation,
): string | null {
  const { id: conversationId, inboundCount } = conversation;
  const limit = inboundCount - settledMessages(company, conversation);
  if (limit <= 0) return null;
  const newest = { orderBy: 'sentAt', descending: true, limit } as const;
  const open = messagesOf(company).where({ conversationId, direction: 'inbound' }, newest);
  return open.at(-1)?.sentAt ?? null;
}
