/*
 * Opens and changes tickets, and keeps their history, conversations and SLA in step with them. A
 * change is first compared with the ticket as it was; the differences become events, then the
 * conversations follow, agents are told and the ticket is saved. Opening and changing both end in
 * saveTicket, which announces the ticket and works out its SLA. The functions take the stored
 * ticket and return the new one, so callers must go on with the returned value.
 */
import { randomUUID } from 'node:crypto';
import type { ConversationStatus } from '#contracts/support/conversations.ts';
import type { SupportActor, SupportHandler } from '#contracts/support/support.ts';
import type {
  SupportTicket,
  TicketEventPayload,
  TicketEventType,
  TicketStatus,
} from '#contracts/support/tickets.ts';
import { agentKey, isAiAgent } from '#rules/support/agent-rules.ts';
import { isCustomersTurn, isFinished } from '#rules/support/ticket-status-rules.ts';
import { timestamp } from '#service/frame/clock.ts';
import type { ActorContext } from '#service/frame/context.ts';
import {
  conversationsOf,
  type StoredConversation,
  THE_SYSTEM,
  ticketEventsOf,
  ticketsOf,
} from './desk-records.ts';
import { agentsOf, tellAgents } from './notices/desk-notices.ts';
import { announceChange } from './notices/desk-stream.ts';
import { tellInThread } from './notices/thread-events.ts';
import { asksForRatings } from './settings/support-settings.ts';
import { firstPolicy, policyAfter } from './sla/choosing-policy.ts';
import { withSla } from './sla/due-and-breached.ts';

const FIRST_NUMBER = 1001;

/**
 * Two ticket statuses share 'open', so the mapping cannot be read backwards, and none leads to
 * 'new'; moveConversations keeps that one by hand.
 */
const CONVERSATION_STATUS: Record<TicketStatus, ConversationStatus> = {
  open: 'open',
  in_progress: 'open',
  waiting: 'waiting_customer',
  resolved: 'resolved',
  closed: 'closed',
};

export type DeskContext = ActorContext & {
  /** For a customer or an AI Employee, who have no account. */
  author?: SupportActor;
  /** The sample's past, of which nobody is notified. */
  isReplay?: boolean;
};

/**
 * What a caller may set. Version, times and the reopened count are missing because changeTicket
 * derives them.
 */
export type TicketChanges = Partial<
  Pick<SupportTicket, 'status' | 'priority' | 'subject' | 'queueId' | 'assignee' | 'slaId' | 'tags'>
>;

/**
 * An explicit author wins over the account; with neither, the system is the actor.
 */
export function actorOf({ author, account }: DeskContext): SupportActor {
  if (author) return author;
  if (!account) return THE_SYSTEM;
  return { kind: 'agent', name: account.name, userId: account.id };
}

/**
 * The account's id goes into userId, where alerts and the check for a conversation's holder look
 * for it.
 */
export function asHandler({ id, name }: { id: string; name: string }): SupportHandler {
  return { kind: 'human', id: null, userId: id, name };
}

export function recordEvent(
  desk: DeskContext,
  ticketId: string,
  type: TicketEventType,
  payload: TicketEventPayload = {},
): void {
  const at = timestamp(desk.clock);
  ticketEventsOf(desk).save({
    id: randomUUID(),
    ticketId,
    type,
    at,
    actor: actorOf(desk),
    payload,
  });
}

/**
 * The details are spread last, so they can replace the defaults, except slaId, for which
 * firstPolicy has the final word.
 */
export function openTicket(
  desk: DeskContext,
  details: Pick<SupportTicket, 'subject' | 'channelType'> & Partial<SupportTicket>,
): SupportTicket {
  const now = timestamp(desk.clock);
  // The next number is one above the highest in store: 1041 gives 1042, and an empty desk starts
  // at 1001.
  const [last] = ticketsOf(desk).where({}, { orderBy: 'number', descending: true, limit: 1 });
  const ticket: SupportTicket = {
    id: randomUUID(),
    number: last ? last.number + 1 : FIRST_NUMBER,
    status: 'open',
    priority: 'normal',
    queueId: null,
    assignee: null,
    slaId: null,
    tags: [],
    conversationId: null,
    customerName: null,
    customerId: null,
    mergedIntoId: null,
    sla: { state: 'none', firstResponseDueAt: null, firstResponseAt: null, resolutionDueAt: null },
    csat: null,
    reopenedCount: 0,
    createdAt: now,
    updatedAt: now,
    resolvedAt: null,
    closedAt: null,
    version: 1,
    ...details,
  };
  recordEvent(desk, ticket.id, 'created', { number: ticket.number, channel: ticket.channelType });
  return saveTicket(desk, { ...ticket, slaId: firstPolicy(desk, ticket) });
}

/**
 * Changes a ticket and its conversations, and writes its history; `note` joins each event.
 * Rights, versions and allowed transitions are the caller's to check.
 */
export function changeTicket(
  desk: DeskContext,
  before: SupportTicket,
  changes: TicketChanges,
  note: TicketEventPayload = {},
): SupportTicket {
  const now = timestamp(desk.clock);
  const changed = { ...before, ...changes, updatedAt: now, version: before.version + 1 };
  const events = eventsBetween(before, changed);
  // Without a difference the ticket comes back as it was: the raised version is dropped, and
  // nothing is saved or announced.
  if (events.length === 0) return before;

  // The note is spread last and wins over a payload field of the same name.
  for (const [type, payload] of events) recordEvent(desk, before.id, type, { ...payload, ...note });
  const slaId = policyAfter(desk, before, changed);
  // The policy and the times replace whatever the spread brought along, so they must come after
  // it.
  const ticket = { ...changed, slaId, ...statusTimes(before, changed.status, now) };
  moveConversations(desk, before, ticket);
  tellOfMove(desk, before, ticket);
  // A new assignee outranks a new status as the reason, because an alert goes out with
  // 'assignment' alone.
  if (keyOf(before) !== keyOf(ticket)) return saveTicket(desk, ticket, 'assignment');
  return saveTicket(desk, ticket, before.status === ticket.status ? 'ticket' : 'status');
}

/** The one way in which a ticket is written. */
export function saveTicket(
  desk: DeskContext,
  ticket: SupportTicket,
  reason: 'ticket' | 'status' | 'assignment' = 'ticket',
): SupportTicket {
  const { id, conversationId, assignee } = ticket;
  announceChange(desk, {
    conversationId,
    ticketId: id,
    reason,
    ...(reason === 'assignment' && { alert: alertFor(desk, assignee, { inbound: false }) }),
  });
  // The SLA is worked out again at each write, so the result can differ from the ticket passed in.
  return ticketsOf(desk).save(withSla(desk, ticket));
}

export function alertFor(
  desk: DeskContext,
  assignee: SupportHandler | null,
  { inbound }: { inbound: boolean },
) {
  const ai = assignee?.kind === 'ai_agent';
  return { inbound, ai, actorId: actorOf(desk).userId, assigneeId: assignee?.userId ?? null };
}

/**
 * At most one notice per change: moving a ticket to another queue and assigning it at once sends
 * 'assigned' and no 'transfer'. Taking the assignee away tells nobody unless the queue changes
 * too.
 */
function tellOfMove(desk: DeskContext, before: SupportTicket, ticket: SupportTicket): void {
  if (ticket.assignee && keyOf(before) !== keyOf(ticket)) {
    tellAgents(desk, 'assigned', ticket, agentsOf(desk, ticket));
  } else if (before.queueId !== ticket.queueId) {
    tellAgents(desk, 'transfer', ticket, agentsOf(desk, ticket));
  }
}

/**
 * Assignees are compared by key, since two objects for the same agent are not equal by identity.
 */
function keyOf({ assignee }: SupportTicket): string | null {
  return assignee && agentKey(assignee);
}

function eventsBetween(before: SupportTicket, after: SupportTicket) {
  const events: [TicketEventType, TicketEventPayload][] = [];
  if (before.queueId !== after.queueId) events.push(['transferred', { toQueue: after.queueId }]);
  if (keyOf(before) !== keyOf(after)) {
    const from = { from: keyOf(before), fromKind: before.assignee?.kind };
    const to = { to: keyOf(after), toKind: after.assignee?.kind };
    events.push([after.assignee ? 'assigned' : 'unassigned', { ...from, ...to }]);
  }
  if (before.status !== after.status) {
    events.push(['status_changed', { from: before.status, to: after.status }]);
  }
  // Compared as text, which lets tag arrays be compared by content: ['a', 'b'] becomes "a,b". The
  // order counts, so the same tags rearranged are a change.
  const fields = (['subject', 'priority', 'slaId', 'tags'] as const).filter(
    (field) => String(before[field]) !== String(after[field]),
  );
  const priority = fields.includes('priority') ? after.priority : undefined;
  const tags = fields.includes('tags') ? after.tags : undefined;
  if (fields.length > 0) events.push(['updated', { fields, priority, tags }]);
  return events;
}

/**
 * The first finish sets resolvedAt, and a move to another finished status keeps it. Closing an
 * open ticket directly sets both times to now; reopening clears both and adds one to the count.
 */
function statusTimes(before: SupportTicket, status: TicketStatus, now: string) {
  const isReopened = isFinished(before) && !isFinished({ status });
  return {
    resolvedAt: isFinished({ status }) ? (before.resolvedAt ?? now) : null,
    closedAt: status === 'closed' ? (before.closedAt ?? now) : null,
    reopenedCount: before.reopenedCount + Number(isReopened),
  };
}

function moveConversations(desk: DeskContext, before: SupportTicket, ticket: SupportTicket): void {
  for (const conversation of conversationsOf(desk).where({ ticketId: ticket.id })) {
    // An untouched conversation stays 'new' while the ticket has no assignee and keeps its status,
    // for instance when just the priority changes. Without this, following would make it 'open'.
    const staysNew =
      conversation.status === 'new' && !ticket.assignee && ticket.status === before.status;
    conversationsOf(desk).save({
      ...following(conversation, ticket),
      ...(staysNew && { status: 'new' }),
    });
    // Asks for a rating when the ticket becomes finished, not when it moves between finished
    // statuses, and not if it has one already.
    const isAsked = !isFinished(before) && isFinished(ticket) && !ticket.csat;
    if (isAsked && asksForRatings(desk, conversation.channelId))
      tellInThread(desk, conversation.id, 'csat_requested');
  }
}

/**
 * Returns a copy that takes over the ticket's assignee, queue, subject and status; saving it is
 * left to the caller.
 */
export function following(
  conversation: StoredConversation,
  ticket: SupportTicket,
): StoredConversation {
  const { id: ticketId, assignee, queueId, subject, status } = ticket;
  // A conversation no AI agent has held keeps its null aiState; otherwise a human or absent
  // assignee makes it 'handed_off'. On the customer's turn the inbound messages so far count as
  // settled: with 4 received and 2 settled, settledCount becomes 4.
  return {
    ...conversation,
    ticketId,
    assignee,
    aiState: isAiAgent(assignee) ? 'active' : conversation.aiState && 'handed_off',
    queueId,
    subject,
    status: CONVERSATION_STATUS[status],
    ...(isCustomersTurn(ticket) && { waitingSince: null, settledCount: conversation.inboundCount }),
    ...(isFinished(ticket) && { snoozedUntil: null }),
  };
}
