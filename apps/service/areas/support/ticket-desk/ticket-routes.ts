/*
 * Connects the ticket endpoints to the code that does the work, with a check of rights in front of
 * each handler. Handlers fetch a ticket with the member's own context, then hand lists to
 * ticket-lists and changes to ticket-changes. Creating a task is put together here, from the task
 * itself, an event and a save of the ticket.
 */
import type { Hono } from 'hono';
import { PeriodQuery } from '#contracts/support/analytics-calls.ts';
import { TICKET_CALLS } from '#contracts/support/ticket-calls.ts';
import { ticketEventsOf, ticketsOf } from '#service/areas/support/desk-records.ts';
import { readTicket, ticketTest } from '#service/areas/support/inbox-readers.ts';
import { recordEvent, saveTicket } from '#service/areas/support/tickets.ts';
import { createOwnTask } from '#service/areas/work/work-on-behalf.ts';
import { download } from '#service/bytes/download.ts';
import { pageOf } from '#service/frame/cursor-pages.ts';
import { forbidden, notFound } from '#service/frame/refusals.ts';
import { requires, type ServiceEnv } from '#service/frame/route.ts';
import { serving } from '#service/frame/serving.ts';
import { revise } from '#service/frame/versions.ts';
import { logAudit } from '#service/records/audit.ts';
import {
  applyChange,
  changeMany,
  createTicket,
  MANAGING,
  mayChange,
  mergeTicket,
} from './ticket-changes.ts';
import { exportTickets, findTickets } from './ticket-lists.ts';

export function serveTickets(company: Hono<ServiceEnv>): void {
  const serve = serving(company, TICKET_CALLS);
  const reads = requires('support.read');
  const isAgent = requires('support.update');
  const manages = requires(...MANAGING);

  // The reading test runs before the page is cut; after it, pages would come out short.
  serve('GET support/tickets', reads, (c, { input }) =>
    pageOf(findTickets(c.var, input).filter(ticketTest(c.var, c.var.account.id)), c.req.query()),
  );

  serve('GET support/tickets/by-number/:number', reads, (c, { number }) => {
    // Text that is no number becomes 0, which finds nothing because numbering starts at 1001. The
    // ticket found is then read again by id, so it passes through the same reader as the route
    // below.
    const [ticket] = ticketsOf(c.var).where({ number: Number(number) || 0 });
    if (!ticket) throw notFound();
    return readTicket(c.var, ticket.id);
  });

  serve('GET support/tickets/:id', reads, (c, { id }) => ({
    ticket: readTicket(c.var, id),
    events: ticketEventsOf(c.var).where({ ticketId: id }, { orderBy: 'at' }),
  }));

  serve('POST support/tickets', requires('support.create'), (c, { input }) =>
    createTicket(c.var, input),
  );

  // The route asks just for the right to read, since the right needed depends on the fields being
  // changed; mayChange decides that.
  serve('PATCH support/tickets/:id', reads, (c, { id, input: { version, ...change }, seen }) => {
    const ticket = readTicket(c.var, id);
    if (!mayChange(c.var, ticket, change)) throw forbidden();
    // Called for its refusal of an outdated version; the result is not used.
    revise(ticket, version, {});
    return applyChange(c.var, ticket, change, { seen });
  });

  serve('POST support/tickets/bulk', manages, (c, { input, seen }) => ({
    results: changeMany(c.var, input.ticketIds, input.change, seen.updatedAt),
  }));

  serve('POST support/tickets/:id/merge', manages, (c, { id, input }) => {
    const into = readTicket(c.var, input.targetTicketId);
    return mergeTicket(c.var, readTicket(c.var, id), into, input.reason);
  });

  // The ticket is read first, so a failure there leaves no stray task behind. Saving it with no
  // new fields still announces the change and works out its SLA again, without raising the
  // version.
  serve('POST support/tickets/:id/tasks', isAgent, (c, { id, input }) => {
    const ticket = readTicket(c.var, id);
    const task = createOwnTask(c.var, input);
    recordEvent(c.var, id, 'task_created', { name: task.name, target: task.id });
    saveTicket(c.var, ticket);
    return { taskId: task.id };
  });

  company.get('/support/exports/tickets', requires('support.export'), manages, (c) => {
    // A period that fails to parse throws here, before the audit log records an export.
    const period = PeriodQuery.parse(c.req.query());
    const name = `tickets-${period.from}-${period.to}.csv`;
    logAudit(c.var, 'support.tickets_exported', `file:${name}`);
    return download(c, { name, type: 'text/csv', content: exportTickets(c.var, period) });
  });
}
