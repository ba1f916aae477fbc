import type { SupportTicket } from '#contracts/support/tickets.ts';
import { forgetQuotesOf } from '#service/areas/assistant/threads.ts';
import { notificationsOf } from '#service/areas/notifications/notifications.ts';
import { forgetInTaskName } from '#service/areas/work/work-on-behalf.ts';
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
    forgetQuotesOf(company, { type: 'ticket', id: ticket.id });
    for (const { id } of notificationsOf(company).where({ link: linkTo(ticket) }))
      notificationsOf(company).remove(id);
    if (isNamedByAgent(company, ticket.id)) continue;
    forgetInTasks(company, ticket);
    ticketsOf(company).update(ticket.id, { subject: '' });
    for (const { id } of conversationsOf(company).where({ ticketId: ticket.id }))
      conversationsOf(company).update(id, { subject: '' });
  }
}

/** A task that was made from a ticket begins with its title. */
function forgetInTasks(company: CompanyContext, { id: ticketId, subject }: SupportTicket): void {
  const events = ticketEventsOf(company);
  for (const { id, payload } of events.where({ ticketId, type: 'task_created' })) {
    if (payload.target) {
      forgetInTaskName(company, payload.target, subject);
      forgetQuotesOf(company, { type: 'task', id: payload.target });
    }
    events.update(id, { payload: { ...payload, name: payload.name?.replace(subject, '') } });
  }
}

/** Otherwise a title is the customer's first line. */
function isNamedByAgent(company: CompanyContext, ticketId: string): boolean {
  return ticketEventsOf(company)
    .where({ ticketId })
    .some(
      ({ type, actor, payload }) =>
        (type === 'created' && actor.kind === 'agent') || payload.fields?.includes('subject'),
    );
}
