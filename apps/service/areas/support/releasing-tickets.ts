/*
 * Finds the unfinished tickets held by somebody who can no longer answer and passes each to the
 * team. The holder is described by a test, so a caller can release one person's tickets or those
 * of a whole kind of handler.
 */
import type { SupportHandler } from '#contracts/support/support.ts';
import type { SupportTicket } from '#contracts/support/tickets.ts';
import { isFinished } from '#rules/support/ticket-status-rules.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { awaitAiAnswer } from './agents/ai-answer-or-handover.ts';
import { conversationsOf, THE_SYSTEM, ticketsOf } from './desk-records.ts';
import { mayOpenDesk } from './notices/desk-notices.ts';
import { passToTeam } from './routing/passing-to-team.ts';
import { changeTicket, type DeskContext } from './tickets.ts';

/** No customer is left with somebody who does not answer: a colleague gets what they held. */
export function releaseTickets(desk: DeskContext, isHolder: (holder: SupportHandler) => boolean) {
  // The list is complete before the loop starts, so reassigning tickets does not disturb it.
  for (const ticket of ticketsHeld(desk, isHolder)) {
    const [conversation] = conversationsOf(desk).where({ ticketId: ticket.id }, { limit: 1 });
    // Passing on needs a conversation; a ticket without one just loses its assignee.
    if (!conversation) {
      changeTicket(desk, ticket, { assignee: null });
      continue;
    }
    passToTeam(desk, conversation);
    awaitAiAnswer(desk, conversation.id);
  }
}

export function ticketsHeld(
  company: CompanyContext,
  isHolder: (holder: SupportHandler) => boolean,
): SupportTicket[] {
  const isHeld = (ticket: SupportTicket) =>
    !isFinished(ticket) && ticket.assignee !== null && isHolder(ticket.assignee);
  return ticketsOf(company).all().filter(isHeld);
}

export function releaseTicketsOfMember(company: CompanyContext, accountId: string): void {
  // Whoever may still open the desk keeps their tickets.
  if (mayOpenDesk(company, accountId)) return;
  releaseTickets({ ...company, author: THE_SYSTEM }, ({ userId }) => userId === accountId);
}
