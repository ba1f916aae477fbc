/*
 * Brings ticket and conversation into line with what became of an answer. reopenUnanswered takes
 * back what a failed answer had settled and alerts the team, countAsAnswer lets one count, and
 * tellOfGoneVisitor alerts agents where the customer can be reached otherwise. The first two work
 * out waitingSince anew from the conversation and store it.
 */
import { isAiAgent } from '#rules/support/agent-rules.ts';
import { isCustomersTurn, isFinished } from '#rules/support/ticket-status-rules.ts';
import {
  conversationsOf,
  identitiesOf,
  type StoredMessage,
  THE_SYSTEM,
  ticketsOf,
} from '#service/areas/support/desk-records.ts';
import { agentsOf, tellAgents } from '#service/areas/support/notices/desk-notices.ts';
import { passToTeam } from '#service/areas/support/routing/passing-to-team.ts';
import { changeTicket, recordEvent, saveTicket } from '#service/areas/support/tickets.ts';
import { waitingSinceOf } from '#service/areas/support/waiting.ts';
import { timestamp } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';

/** The customer waits again, and whoever has them hears of it. */
export function reopenUnanswered(company: CompanyContext, message: StoredMessage): void {
  const { conversationId, answers, sentAt } = message;
  // Events and notices from here on carry the system as their author.
  const desk = { ...company, author: THE_SYSTEM };
  const { ticketId, settledCount = 0, readCounts } = conversationsOf(desk).get(conversationId);
  const { sla, ...before } = ticketsOf(desk).get(ticketId);
  // Cleared only if this very message set it; the time of another answer stands.
  const firstResponseAt = sla.firstResponseAt === sentAt ? null : sla.firstResponseAt;
  const ticket = saveTicket(desk, { ...before, sla: { ...sla, firstResponseAt } });
  // Goes by the status from before the reopening, so it has to precede any use of the changed
  // ticket.
  if (isFinished(ticket)) recordEvent(desk, ticketId, 'reopened');
  if (isCustomersTurn(ticket)) changeTicket(desk, ticket, { status: 'open' });

  // It was resolved because of this answer, and who has read the question may not know that it failed.
  const from = answers?.from ?? Infinity;
  // With from at 3, a count of 5 falls to 3 and a count of 2 stays. Without answers, from is
  // Infinity and nothing changes.
  const reread = Object.entries(readCounts).map(([id, count]) => [id, Math.min(count, from)]);
  const open = {
    settledCount: Math.min(settledCount, from),
    readCounts: Object.fromEntries(reread),
  };
  // The lowered counts are stored first, because waitingSinceOf works on the conversation that
  // this update returns.
  const waitingSince = waitingSinceOf(desk, conversationsOf(desk).update(conversationId, open));
  const conversation = conversationsOf(desk).update(conversationId, { waitingSince });
  // Read again, since the steps above may have changed the ticket.
  const here = { ...ticketsOf(desk).get(ticketId), conversationId };
  if (isAiAgent(here.assignee)) passToTeam(desk, conversation);
  else tellAgents(desk, 'undelivered', here, agentsOf(desk, here));
}

/** It is under way again. */
export function countAsAnswer(company: CompanyContext, { conversationId, answers }: StoredMessage) {
  const conversation = conversationsOf(company).get(conversationId);
  const waitingSince = waitingSinceOf(company, conversation);
  conversationsOf(company).update(conversationId, { waitingSince });
  const { sla, ...ticket } = ticketsOf(company).get(conversation.ticketId);
  // A time already set is kept. Otherwise only a message that answers something sets it, and to
  // the present moment, not to its sentAt.
  const firstResponseAt = sla.firstResponseAt ?? (answers ? timestamp(company.clock) : null);
  saveTicket(company, { ...ticket, sla: { ...sla, firstResponseAt } });
}

/** Who has left an address can be written to there. Without one, they read it when they come back. */
export function tellOfGoneVisitor(company: CompanyContext, { conversationId }: StoredMessage) {
  const { identityId, writerId, ticketId } = conversationsOf(company).get(conversationId);
  const { email, phone } = identitiesOf(company).get(writerId ?? identityId);
  if (!email && !phone) return;
  const { assignee, ...ticket } = { ...ticketsOf(company).get(ticketId), conversationId };
  // An AI assignee is treated as none, so agentsOf looks for recipients as for an unassigned
  // ticket.
  const here = { ...ticket, assignee: isAiAgent(assignee) ? null : assignee };
  tellAgents({ ...company, author: THE_SYSTEM }, 'undelivered', here, agentsOf(company, here));
}
