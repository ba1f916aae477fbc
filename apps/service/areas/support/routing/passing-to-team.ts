import type { SupportAgent, SupportHandler } from '#contracts/support/support.ts';
import { aiEmployeesOf, presenceOf } from '#service/areas/assistant/ai-employees.ts';
import {
  type StoredConversation,
  THE_SYSTEM,
  ticketsOf,
} from '#service/areas/support/desk-records.ts';
import { agentsOf, mayOpenDesk, tellAgents } from '#service/areas/support/notices/desk-notices.ts';
import { queuesOf } from '#service/areas/support/setup-records.ts';
import { changeTicket, type DeskContext } from '#service/areas/support/tickets.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { assignAutomatically } from './assignment.ts';
import { fallbackFor } from './choosing-queue.ts';

/**
 * Nobody holds it any more: one of its queue's agents gets it, or all of them hear that a customer
 * waits. Another queue's agents hear of it by the move.
 */
export function passToTeam(
  desk: DeskContext,
  { id, ticketId, waitingSince }: StoredConversation,
  { queueId, isWanted }: { queueId?: string | null; isWanted?(agent: SupportAgent): boolean } = {},
): void {
  const before = ticketsOf(desk).get(ticketId);
  const ticket = changeTicket(desk, before, {
    queueId: queueId === undefined ? before.queueId : queueId,
    assignee: null,
  });
  const isTold = assignAutomatically(desk, id, isWanted) === 'assigned' || !waitingSince;
  if (!isTold && ticket.queueId === before.queueId)
    tellAgents(desk, 'new', ticket, agentsOf(desk, ticket));
}

/** Since the customer last wrote, its holder may have left and its queue may have been archived. */
export function renewPlace(company: CompanyContext, conversation: StoredConversation): void {
  const desk = { ...company, author: THE_SYSTEM };
  const ticket = ticketsOf(desk).get(conversation.ticketId);
  const isQueueGone = ticket.queueId !== null && queuesOf(desk).get(ticket.queueId).archived;
  const { queueId } = isQueueGone ? fallbackFor(desk, conversation) : ticket;
  if (isThere(desk, ticket.assignee)) changeTicket(desk, ticket, { queueId });
  else if (ticket.assignee || isQueueGone) passToTeam(desk, conversation, { queueId });
}

/** Members leave or lose the right, and AI Employees are paused or off duty. */
export function isThere(company: CompanyContext, holder: SupportHandler | null): boolean {
  if (holder?.userId) return mayOpenDesk(company, holder.userId);
  const employee = holder?.id ? aiEmployeesOf(company).find(holder.id) : undefined;
  return employee !== undefined && presenceOf(company, employee).status === 'online';
}
