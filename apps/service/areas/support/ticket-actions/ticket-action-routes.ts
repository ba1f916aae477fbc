/*
 * Mounts the calls that look up a ticket by its number, change it, merge it into another or add a
 * task to it. Each route names the permission it needs, loads its tickets and hands the change on
 * to the shared ticket functions. Merging is done by `mergeTicket`, which moves the conversations
 * before it closes the source.
 */
import type { Hono } from 'hono';
import { TICKET_ACTION_CALLS } from '#contracts/support/ticket-action-calls.ts';
import type { SupportTicket } from '#contracts/support/tickets.ts';
import { conversationsOf, ticketsOf } from '#service/areas/support/desk-records.ts';
import { announceChange } from '#service/areas/support/desk-stream.ts';
import {
  changeTicket,
  following,
  recordEvent,
  saveTicket,
} from '#service/areas/support/tickets.ts';
import { createOwnTask } from '#service/areas/work/work-on-behalf.ts';
import type { MemberContext } from '#service/frame/context.ts';
import { conflict, notFound } from '#service/frame/refusals.ts';
import { may, requires, type ServiceEnv } from '#service/frame/route.ts';
import { serving } from '#service/frame/serving.ts';
import { revise } from '#service/frame/versions.ts';
import { allowedTicketStatuses } from '#support/model/desk-rules.ts';

const MANAGING = ['support.approve', 'support.admin'] as const;

export function mountTicketActions(company: Hono<ServiceEnv>): void {
  const serve = serving(company, TICKET_ACTION_CALLS);
  const isAgent = requires('support.update');

  serve('GET support/tickets/by-number/:number', requires('support.read'), (c, { number }) => {
    // A number that cannot be read becomes 0: "abc" gives NaN, and then the search is for ticket
    // 0.
    const [ticket] = ticketsOf(c.var).where({ number: Number(number) || 0 });
    if (!ticket) throw notFound();
    return ticket;
  });

  serve('PATCH support/tickets/:id', isAgent, (c, { id, input: { version, ...changes } }) => {
    // The version is split off from the input: it serves the comparison in `revise`, and only the
    // other fields are passed on as changes.
    const ticket = ticketsOf(c.var).get(id);
    const { status } = revise(ticket, version, changes);
    const isAllowed = allowedTicketStatuses(ticket, may(c.var, ...MANAGING)).includes(status);
    // Only a new message opens a closed ticket again.
    if (ticket.status === 'closed' || !isAllowed) throw invalidTransition();
    return changeTicket(c.var, ticket, changes);
  });

  serve('POST support/tickets/:id/merge', requires(...MANAGING), (c, { id, input }) =>
    mergeTicket(
      c.var,
      ticketsOf(c.var).get(id),
      ticketsOf(c.var).get(input.targetTicketId),
      input.reason,
    ),
  );

  serve('POST support/tickets/:id/tasks', isAgent, (c, { id, input }) => {
    const ticket = ticketsOf(c.var).get(id);
    const task = createOwnTask(c.var, input);
    // The event keeps the task's name as well as its id, so the ticket's history can be read
    // without the task.
    recordEvent(c.var, id, 'task_created', { name: task.name, target: task.id });
    saveTicket(c.var, ticket);
    return { taskId: task.id };
  });
}

/** The source is closed, and its conversations follow the target from now on. */
function mergeTicket(
  manager: MemberContext,
  source: SupportTicket,
  target: SupportTicket,
  reason?: string,
): SupportTicket {
  // Asking again for the same merge changes nothing and records no second event. This has to come
  // before the next check, which refuses a source that is already merged.
  if (source.mergedIntoId === target.id) return target;
  // Refuses a merge into itself, a source that went into another ticket, and a closed target.
  if (source.id === target.id || source.mergedIntoId || target.status === 'closed')
    throw invalidTransition();

  const ticketId = target.id;
  // Looked up by the source's id before anything is saved, as the conversations lose that id in
  // the loop.
  const moved = conversationsOf(manager).where({ ticketId: source.id });
  for (const conversation of moved) {
    conversationsOf(manager).save(following(conversation, target));
    announceChange(manager, { conversationId: conversation.id, ticketId, reason: 'ticket' });
  }
  recordEvent(manager, source.id, 'merged_into', {
    number: target.number,
    target: ticketId,
    reason,
  });
  recordEvent(manager, ticketId, 'merged_from', {
    number: source.number,
    source: source.id,
    reason,
  });
  const closed = changeTicket(manager, source, { status: 'closed' });
  // Builds on what `changeTicket` returned. Spreading `source` instead would write the old status
  // back.
  saveTicket(manager, { ...closed, mergedIntoId: ticketId });
  // The target keeps its own conversation; one that had none takes over the source's.
  return saveTicket(manager, {
    ...target,
    conversationId: target.conversationId ?? source.conversationId,
  });
}

function invalidTransition() {
  return conflict('INVALID_TRANSITION', 'This is not possible from the ticket’s state.');
}
