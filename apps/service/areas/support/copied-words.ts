import { TICKET_LENGTHS } from '#contracts/support/support-limits.ts';
import type { SupportTicket } from '#contracts/support/tickets.ts';
import { forgetQuotesOf, renameInTitles } from '#service/areas/assistant/threads.ts';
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
  const { opening } = conversation;
  forgetGapsOf(company, conversation.id);
  forgetQuotesOf(company, { type: 'ticket', id: conversation.ticketId });
  // Their own only: the ticket that theirs was merged into may be somebody else's.
  for (const ticket of ticketsOf(company).where({ conversationId: conversation.id })) {
    forgetQuotesOf(company, { type: 'ticket', id: ticket.id });
    for (const { id } of notificationsOf(company).where({ link: linkTo(ticket) }))
      notificationsOf(company).remove(id);
    if (opening) forgetInTasks(company, ticket, opening);
    // Otherwise it is an agent's.
    if (ticket.subject !== opening) continue;
    ticketsOf(company).update(ticket.id, { subject: '' });
    for (const { id } of conversationsOf(company).where({ ticketId: ticket.id }))
      conversationsOf(company).update(id, { subject: '' });
  }
  conversationsOf(company).update(conversation.id, { opening: undefined });
}

/**
 * A task is called by the number and title that its ticket had then, unless its maker wrote another
 * name. As the task's name they spread on, into daily updates, channels and what waits for approval.
 */
function forgetInTasks(
  company: CompanyContext,
  { id: ticketId, number }: SupportTicket,
  opening: string,
): void {
  const title = `#${number} ${opening}`.slice(0, TICKET_LENGTHS.taskName);
  const made = ticketEventsOf(company)
    .where({ ticketId, type: 'task_created' })
    .filter(({ payload }) => payload.name?.includes(title));
  if (made.length === 0) return;
  company.store.replaceWords(company.organizationId, title, `#${number}`);
  renameInTitles(company, title, `#${number}`);
  for (const { payload } of made)
    if (payload.target) forgetQuotesOf(company, { type: 'task', id: payload.target });
}
