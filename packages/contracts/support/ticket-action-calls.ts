/*
 * Describes four calls that read or act on a single support ticket, as a table keyed by HTTP
 * method and path. The schemas above the table check what a caller sends, and the type given to
 * gives is the answer's. Such a type exists at compile time only, so it checks nothing at run
 * time.
 */
import { z } from 'zod';
import { gives, takes } from '#contracts/calls.ts';
import { PRIORITIES, type SupportTicket, TICKET_STATUSES } from './tickets.ts';

/**
 * Strict, so a field that is not listed is refused instead of dropped: { version: 3, subject: 'x'
 * } fails. The version must come along even when only the status changes.
 */
const TicketChange = z.strictObject({
  version: z.int(),
  status: z.enum(TICKET_STATUSES).optional(),
  priority: z.enum(PRIORITIES).optional(),
});

/**
 * The reason is measured after trimming, so one of blanks passes as empty text and not as
 * undefined.
 */
const Merge = z.object({
  targetTicketId: z.string(),
  reason: z.string().trim().max(300).optional(),
});

const TicketTask = z.object({
  name: z.string().trim().min(1).max(180),
  description: z.string().max(5000).default(''),
  dueOn: z.iso.date().optional(),
});

/** What is done to one ticket. */
export const TICKET_ACTION_CALLS = {
  'GET support/tickets/by-number/:number': gives<SupportTicket>(),
  'PATCH support/tickets/:id': takes(TicketChange).gives<SupportTicket>(),
  'POST support/tickets/:id/merge': takes(Merge).gives<SupportTicket>(),
  'POST support/tickets/:id/tasks': takes(TicketTask).gives<{ taskId: string }>(),
};

export type TicketActionCalls = typeof TICKET_ACTION_CALLS;
