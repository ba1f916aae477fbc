/*
 * Derives from a ticket's status which actions and statuses are offered, whose turn it is and
 * which deadline comes next. Nothing is changed here; the functions only read what they are given.
 */
import {
  type SupportTicket,
  TICKET_STATUSES,
  type TicketStatus,
} from '#contracts/support/tickets.ts';

export const TICKET_ACTION_STATUS = {
  resolve: 'resolved',
  reopen: 'open',
  waiting: 'waiting',
  resume: 'in_progress',
  close: 'closed',
} as const satisfies Record<string, TicketStatus>;

export type TicketAction = keyof typeof TICKET_ACTION_STATUS;

/** The main one first. */
export function ticketActions(status: string, canManage: boolean): TicketAction[] {
  const closing: TicketAction[] = canManage ? ['close'] : [];
  if (status === 'open' || status === 'in_progress') return ['resolve', 'waiting', ...closing];
  if (status === 'waiting') return ['resolve', 'resume', ...closing];
  // A resolved ticket can be closed without `canManage`, as `allowedTicketStatuses` also permits.
  // A closed or unknown status offers nothing.
  return status === 'resolved' ? ['reopen', 'close'] : [];
}

export function allowedTicketStatuses(
  ticket: Pick<SupportTicket, 'status'>,
  canManage: boolean,
): TicketStatus[] {
  // Filtering keeps the order of `TICKET_STATUSES`.
  return TICKET_STATUSES.filter((status) => status !== 'closed' || canManage || isFinished(ticket));
}

/** Of a ticket or a conversation. */
export function isFinished({ status }: { status: string }): boolean {
  return status === 'resolved' || status === 'closed';
}

/** Finished, or waiting for the customer: nobody looks at it until they write. */
export function isCustomersTurn(ticket: { status: string }): boolean {
  return isFinished(ticket) || ticket.status === 'waiting';
}

export function nextSlaDue({
  sla,
}: Pick<SupportTicket, 'sla'>): { kind: 'response' | 'resolution'; at: string } | null {
  // The first response counts until it is given. Without a due time for it, the resolution is
  // next, even if nobody has answered.
  if (!sla.firstResponseAt && sla.firstResponseDueAt)
    return { kind: 'response', at: sla.firstResponseDueAt };
  return sla.resolutionDueAt ? { kind: 'resolution', at: sla.resolutionDueAt } : null;
}
