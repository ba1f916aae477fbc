/*
 * Counts a seat's unread messages: all later ones in the timeline, less the person's own.
 */
import type { CompanyContext } from '#service/frame/context.ts';
import { messagesOf, type Seat } from './chat-records.ts';

/** What others have written since. */
export function unreadCountOf(
  company: CompanyContext,
  { conversationId, personId, unreadAfter }: Seat,
): number {
  const later = {
    conversationId,
    sentAt: { above: unreadAfter },
    inTimeline: true,
    deletedAt: null,
  };
  const count = messagesOf(company).count(later);
  // Zero skips the second count. Five later ones, two of them one's own, give 3.
  return count && count - messagesOf(company).count({ ...later, senderId: personId });
}
