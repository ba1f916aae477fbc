/*
 * Describes the calls of the ticket desk: listing, creating, changing one or many, merging and
 * adding tasks. Query and body schemas turn what is sent into the types exported below them, and
 * TICKET_CALLS ties each schema to a method, a path and an answer. Two of the changing calls are
 * also wrapped in seeing, which names what the caller had on the screen. Lengths and lists of
 * values come from the neighbouring modules, so a limit or a status is changed there.
 */
import { z } from 'zod';
import { gives, seeing, takes, type Unread } from '#contracts/calls.ts';
import { TICKET_LENGTHS } from './support-limits.ts';
import {
  SLA_STATES,
  type SupportTicket,
  TICKET_CHANNELS,
  TICKET_PRIORITIES,
  TICKET_SORTS,
  TICKET_STATUSES,
  type TicketAnswer,
  USUAL_TICKET_PRIORITY,
} from './tickets.ts';

/**
 * Trimming comes before the length checks, so a subject of blanks only is refused and outer blanks
 * do not count towards the maximum. Creating and changing share this rule.
 */
const Subject = z.string().trim().min(1).max(TICKET_LENGTHS.subject);
/**
 * The limit counts per list: one change may add 20 tags and remove 20 others.
 */
const Tags = z.array(z.string()).max(20);

/**
 * Query values arrive as text. stringbool reads "false" as false, where a plain coercion to
 * boolean would make true of any text that is not empty. The limit "50" becomes 50, and "abc" is
 * refused because it coerces to NaN.
 */
const TicketQuery = z.object({
  sort: z.enum(TICKET_SORTS).default('updated'),
  status: z.enum(TICKET_STATUSES).optional(),
  open: z.stringbool().optional(),
  priority: z.enum(TICKET_PRIORITIES).optional(),
  queueId: z.string().optional(),
  assigneeId: z.string().optional(),
  unassigned: z.stringbool().optional(),
  sla: z.enum(SLA_STATES).optional(),
  tag: z.string().optional(),
  channel: z.enum(TICKET_CHANNELS).optional(),
  q: z.string().optional(),
  limit: z.coerce.number().optional(),
  cursor: z.string().optional(),
});

const NewTicket = z.object({
  subject: Subject,
  body: z.string().trim().max(TICKET_LENGTHS.body).default(''),
  priority: z.enum(TICKET_PRIORITIES).default(USUAL_TICKET_PRIORITY),
  /** Without it, the default queue. */
  queueId: z.string().optional(),
  /** Without it, whoever creates the ticket. */
  assigneeId: z.string().optional(),
});

/**
 * Every field may be left out, and an empty change passes. For queueId, assigneeId and slaId, null
 * is a value of its own and stays distinct from a missing field, so code that reads a change must
 * not treat the two alike. Unknown fields are refused. The version is added to the PATCH call
 * after partial(), which is why it stays required there.
 */
const Change = z
  .strictObject({
    status: z.enum(TICKET_STATUSES),
    priority: z.enum(TICKET_PRIORITIES),
    subject: Subject,
    queueId: z.string().nullable(),
    assigneeId: z.string().nullable(),
    slaId: z.string().nullable(),
    addTags: Tags,
    removeTags: Tags,
  })
  .partial();

/**
 * The change stays strict inside this looser object, and it has no version: sending one within
 * change is refused.
 */
const Bulk = z.object({ ticketIds: z.array(z.string()).min(1).max(1000), change: Change });

const Merge = z.object({
  targetTicketId: z.string(),
  reason: z.string().trim().max(TICKET_LENGTHS.reason).optional(),
});

const TicketTask = z.object({
  name: z.string().trim().min(1).max(TICKET_LENGTHS.taskName),
  description: z.string().max(TICKET_LENGTHS.taskDescription).default(''),
  dueOn: z.iso.date().optional(),
});

/** The customer's newest message on the screen, by its id; null where they have not written. */
export const NewestInbound = { newestInbound: z.string().nullable() };

/** When the ticket on the screen that changed last has changed. */
const NewestChange = { updatedAt: z.string() };

/**
 * The output side of the schema: sort is always there, and open and unassigned are booleans, not
 * the text of the query.
 */
export type TicketFilter = z.output<typeof TicketQuery>;
export type NewTicketBody = z.output<typeof NewTicket>;
export type TicketChange = z.output<typeof Change>;

export interface BulkResult {
  id: string;
  ok: boolean;
  code?: string;
}

export const TICKET_CALLS = {
  'GET support/tickets': takes(TicketQuery).gives<{
    items: SupportTicket[];
    /**
     * Null has no counterpart in the query: its cursor is a string or missing, so a caller leaves
     * it out instead of sending null.
     */
    nextCursor: string | null;
  }>(),
  'POST support/tickets': takes(NewTicket).gives<SupportTicket>(),
  'POST support/tickets/bulk': seeing(NewestChange, takes(Bulk).gives<{ results: BulkResult[] }>()),
  'GET support/tickets/by-number/:number': gives<SupportTicket>(),
  'GET support/tickets/:id': gives<TicketAnswer>(),
  'PATCH support/tickets/:id': seeing(
    NewestInbound,
    takes(Change.extend({ version: z.int() })).gives<Unread>(),
  ),
  'POST support/tickets/:id/merge': takes(Merge).gives<Unread>(),
  'POST support/tickets/:id/tasks': takes(TicketTask).gives<{ taskId: string }>(),
};

export type TicketCalls = typeof TICKET_CALLS;
