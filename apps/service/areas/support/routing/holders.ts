import type { SupportHandler } from '#contracts/support/support.ts';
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
import { fallbackFor } from './placement.ts';

/** One of the queue's agents gets it, or all of them hear that a customer waits. */
export function passToTeam(
  desk: DeskContext,
  { id, ticketId, waitingSince }: StoredConversation,
): void {
  if (assignAutomatically(desk, id) === 'assigned' || !waitingSince) return;
  const ticket = ticketsOf(desk).get(ticketId);
  tellAgents(desk, 'new', ticket, agentsOf(desk, ticket));
}

/** Since the customer last wrote, its holder may have left and its queue may have been archived. */
export function renewPlace(
  company: CompanyContext,
  { id, ticketId, channelId }: StoredConversation,
): void {
  const desk = { ...company, author: THE_SYSTEM };
  const ticket = ticketsOf(desk).get(ticketId);
  const isQueueGone = ticket.queueId !== null && queuesOf(desk).get(ticket.queueId).archived;
  const renewed = changeTicket(desk, ticket, {
    queueId: isQueueGone ? fallbackFor(desk, { channelId }).queueId : ticket.queueId,
    assignee: isThere(desk, ticket.assignee) ? ticket.assignee : null,
  });
  if (renewed !== ticket && !renewed.assignee) assignAutomatically(desk, id);
}

/** Members leave or lose the right, and AI Employees are paused or off duty. */
export function isThere(company: CompanyContext, holder: SupportHandler | null): boolean {
  if (holder?.userId) return mayOpenDesk(company, holder.userId);
  const employee = holder?.id ? aiEmployeesOf(company).find(holder.id) : undefined;
  return employee !== undefined && presenceOf(company, employee).status === 'online';
}
