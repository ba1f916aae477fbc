import { TICKET_LENGTHS } from '#contracts/support/support-limits.ts';
import type { SupportTicket } from '#contracts/support/tickets.ts';
import { forgetQuotesOf, renameInTitles } from '#service/areas/assistant/threads.ts';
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
 * A task begins with the title that its ticket had then. As the task's name it spreads on, into
 * daily updates, channels and what waits for approval.
 */
function forgetInTasks(
  company: CompanyContext,
  { id: ticketId, number }: SupportTicket,
  opening: string,
): void {
  const events = ticketEventsOf(company);
  const made = { ticketId, type: 'task_created' } as const;
  if (events.count(made) === 0) return;
  const title = `#${number} ${opening}`.slice(0, TICKET_LENGTHS.taskName);
  company.store.replaceText(company.organizationId, title, `#${number}`);
  renameInTitles(company, title, `#${number}`);
  for (const { id, payload } of events.where(made)) {
    if (payload.target) {
      forgetInTaskName(company, payload.target, opening);
      forgetQuotesOf(company, { type: 'task', id: payload.target });
    }
    events.update(id, { payload: { ...payload, name: payload.name?.replace(opening, '') } });
  }
}
