/*
 * Picks out tickets for the desk's list and for the CSV export, reading the store without writing
 * to it. The list is filtered and ranked in memory by what the member asked for, but not by what
 * they may read: the caller of findTickets must add that test. The export applies it itself, and
 * turns the remaining tickets into rows.
 */
import { addDays } from '#contracts/calendar-days.ts';
import type { Period } from '#contracts/support/analytics.ts';
import type { TicketFilter } from '#contracts/support/ticket-calls.ts';
import { type SupportTicket, TICKET_PRIORITIES } from '#contracts/support/tickets.ts';
import { isFinished, nextSlaDue } from '#rules/support/ticket-status-rules.ts';
import { ticketsOf } from '#service/areas/support/desk-records.ts';
import { ticketTest } from '#service/areas/support/inbox-readers.ts';
import { queuesOf } from '#service/areas/support/setup-records.ts';
import { type CsvCell, writeCsv } from '#service/bytes/csv.ts';
import type { CompanyContext, MemberContext } from '#service/frame/context.ts';
import { matchesQuery } from '#service/records/listing.ts';

/** The lowest comes first. */
const RANKS: Record<TicketFilter['sort'], (ticket: SupportTicket) => number> = {
  // Negated, so that the latest time is the lowest rank. Priorities are negated too: those later
  // in TICKET_PRIORITIES come first.
  updated: ({ updatedAt }) => -Date.parse(updatedAt),
  created: ({ createdAt }) => -Date.parse(createdAt),
  priority: ({ priority }) => -TICKET_PRIORITIES.indexOf(priority),
  // Finished tickets and those with nothing due share the highest rank and so come last.
  due(ticket) {
    const due = isFinished(ticket) ? null : nextSlaDue(ticket);
    return due ? Date.parse(due.at) : Number.MAX_SAFE_INTEGER;
  },
};

/**
 * Equal ranks fall back to the number, highest first: 1005 comes before 1003.
 */
export function findTickets(company: CompanyContext, filter: TicketFilter): SupportTicket[] {
  const rankOf = RANKS[filter.sort];
  return ticketsOf(company)
    .all()
    .filter((ticket) => matches(ticket, filter))
    .sort((one, other) => rankOf(one) - rankOf(other) || other.number - one.number);
}

function matches(ticket: SupportTicket, filter: TicketFilter): boolean {
  // Pairs of what is asked and what the ticket has. A falsy wish sets no condition, so open: false
  // lists finished tickets too.
  const wanted = [
    [filter.status, ticket.status],
    [filter.open, !isFinished(ticket)],
    [filter.priority, ticket.priority],
    [filter.queueId, ticket.queueId],
    [filter.assigneeId, ticket.assignee?.userId],
    [filter.unassigned, !ticket.assignee],
    [filter.sla, ticket.sla.state],
    [filter.channel, ticket.channelType],
  ];
  // A number must match in full, with or without one leading #: "#1001" and "1001" find ticket
  // 1001, "100" does not find it by number.
  const words = filter.q?.trim() ?? '';
  return (
    wanted.every(([asked, actual]) => !asked || asked === actual) &&
    (!filter.tag || ticket.tags.includes(filter.tag)) &&
    (matchesQuery([ticket.subject], words) || String(ticket.number) === words.replace(/^#/, ''))
  );
}

/** The tickets created on these days, which are UTC days. */
export function exportTickets(reader: MemberContext, { from, to }: Period): string {
  const queueNames = new Map(
    queuesOf(reader)
      .all()
      .map(({ id, name }) => [id, name]),
  );
  // The keys become the header and their order the column order, so a column is added or moved
  // here alone.
  const columns: Record<string, (ticket: SupportTicket) => CsvCell> = {
    number: (ticket) => ticket.number,
    subject: (ticket) => ticket.subject,
    status: (ticket) => ticket.status,
    priority: (ticket) => ticket.priority,
    channel: (ticket) => ticket.channelType,
    customer: (ticket) => ticket.customerName,
    queue: (ticket) => queueNames.get(ticket.queueId ?? ''),
    assignee: (ticket) => ticket.assignee?.name,
    tags: (ticket) => ticket.tags.join(' '),
    sla: (ticket) => ticket.sla.state,
    created_at: (ticket) => ticket.createdAt,
    first_response_at: (ticket) => ticket.sla.firstResponseAt,
    resolved_at: (ticket) => ticket.resolvedAt,
    closed_at: (ticket) => ticket.closedAt,
    reopened: (ticket) => ticket.reopenedCount,
    rating: (ticket) => ticket.csat?.score,
  };
  // The last day is included by stopping below the day after it, so equal from and to cover one
  // whole day. Tickets this member may not read are then dropped.
  const rows = ticketsOf(reader)
    .where({ createdAt: { from, below: addDays(to, 1) } }, { orderBy: 'number' })
    .filter(ticketTest(reader, reader.account.id))
    .map((ticket) => Object.values(columns).map((read) => read(ticket)));
  return writeCsv([Object.keys(columns), ...rows], reader.company.timezone);
}
