import { forgetQuotesOf } from '#service/areas/assistant/threads.ts';
import { notificationsOf } from '#service/areas/notifications/notifications.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import {
  conversationsOf,
  type StoredConversation,
  ticketEventsOf,
  ticketsOf,
} from './desk-records.ts';
import { forgetGapsOf } from './knowledge/gaps.ts';
import { linkTo } from './notices/desk-notices.ts';

/**
 * All that repeats what a customer wrote outside the thread itself. Erasing somebody and the keeping
 * times go through here: whatever else copies a customer's words joins this list.
 */
export function forgetCopies(company: CompanyContext, conversation: StoredConversation): void {
  forgetGapsOf(company, conversation.id);
  forgetQuotesOf(company, { type: 'ticket', id: conversation.ticketId });
  // Their own only: the ticket that theirs was merged into may be somebody else's.
  for (const ticket of ticketsOf(company).where({ conversationId: conversation.id })) {
    for (const { id } of notificationsOf(company).where({ link: linkTo(ticket) }))
      notificationsOf(company).remove(id);
    if (isNamedByAgent(company, ticket.id)) continue;
    ticketsOf(company).update(ticket.id, { subject: '' });
    for (const { id } of conversationsOf(company).where({ ticketId: ticket.id }))
      conversationsOf(company).update(id, { subject: '' });
  }
}

/** Until then a title is the customer's first line. */
function isNamedByAgent(company: CompanyContext, ticketId: string): boolean {
  return ticketEventsOf(company)
    .where({ ticketId, type: 'updated' })
    .some(({ payload }) => payload.fields?.includes('subject'));
}
