/*
 * Holds the rules for opening, changing and merging tickets. `applyChange` checks a change against
 * the member's rights, the ticket's state and the messages seen, and then passes it to
 * `changeTicket`; `changeMany` runs it for a list and turns refusals into results. `mayChange` is
 * a separate question that `applyChange` does not ask, so a caller has to put it first.
 * `mergeTicket` moves conversations to another ticket and closes the one they came from.
 */
import type { BulkResult, NewTicketBody, TicketChange } from '#contracts/support/ticket-calls.ts';
import type { SupportTicket, TicketEventPayload } from '#contracts/support/tickets.ts';
import { normalizeTag, SUPPORT_TAG_PATTERN } from '#rules/support/tag-rules.ts';
import { allowedTicketStatuses, isCustomersTurn } from '#rules/support/ticket-status-rules.ts';
import { awaitAiAnswer } from '#service/areas/support/agents/ai-answer-or-handover.ts';
import { conversationsOf } from '#service/areas/support/desk-records.ts';
import { abilitiesOf } from '#service/areas/support/inbox/abilities.ts';
import { demandInUse, personFor } from '#service/areas/support/inbox/assign-and-snooze.ts';
import { refuseUnseenMessages, type Seen } from '#service/areas/support/inbox/unseen-messages.ts';
import { readTicket } from '#service/areas/support/inbox-readers.ts';
import { announceChange } from '#service/areas/support/notices/desk-stream.ts';
import { queuesOf, slasOf, THE_DEFAULT } from '#service/areas/support/setup-records.ts';
import {
  asHandler,
  changeTicket,
  following,
  openTicket,
  recordEvent,
  saveTicket,
  type TicketChanges,
} from '#service/areas/support/tickets.ts';
import type { MemberContext } from '#service/frame/context.ts';
import { conflict, forbidden, invalid, Refusal } from '#service/frame/refusals.ts';
import { may } from '#service/frame/route.ts';
import { changedMeanwhile } from '#service/frame/versions.ts';

export const MANAGING = ['support.approve', 'support.admin'] as const;

export function createTicket(member: MemberContext, details: NewTicketBody): SupportTicket {
  const { subject, body, priority, assigneeId } = details;
  // Only a queue named by the caller is checked. Without one the default queue is taken, and null
  // if there is none.
  if (details.queueId) demandInUse(queuesOf(member).find(details.queueId));
  const queueId = details.queueId ?? queuesOf(member).where(THE_DEFAULT)[0]?.id ?? null;
  // With nobody named, the ticket goes to the member who opens it.
  const assignee = assigneeId
    ? personFor(member, assigneeId, { queueId })
    : asHandler(member.account);
  const ticket = openTicket(member, { subject, priority, queueId, channelType: 'manual' });
  if (body) recordEvent(member, ticket.id, 'description', { body });
  // The assignee is set as a change to the opened ticket, not as part of the opening.
  return changeTicket(member, ticket, { assignee });
}

/** Who may answer a ticket's conversation may also set the status and the priority above it. */
export function mayChange(member: MemberContext, ticket: SupportTicket, change: TicketChange) {
  if (may(member, 'support.update')) return true;
  // Whatever is left in `rest` goes beyond status and priority. A change of status and subject
  // leaves the subject there and is refused as a whole.
  const { status, priority, ...rest } = change;
  const [conversation] = conversationsOf(member).where({ ticketId: ticket.id });
  if (!conversation || Object.keys(rest).length > 0) return false;
  return abilitiesOf(member, conversation).reply;
}

/** Everything is checked before anything is written. */
export function applyChange(
  member: MemberContext,
  ticket: SupportTicket,
  { assigneeId, addTags = [], removeTags = [], ...plain }: TicketChange,
  { seen = {}, note }: { seen?: Seen; note?: TicketEventPayload } = {},
): SupportTicket {
  // The values as they would be afterwards: a field that is not in the change keeps the ticket's
  // own.
  const { status, queueId, slaId } = { ...ticket, ...plain };
  const isManager = may(member, ...MANAGING);
  // Only a new message opens a closed ticket again.
  const statuses =
    ticket.status === 'closed' ? ['closed'] : allowedTicketStatuses(ticket, isManager);
  // A merged ticket refuses any change. A closed one lets a change through only if its status
  // stays closed.
  if (ticket.mergedIntoId || !statuses.includes(status)) throw invalidTransition();
  if (slaId !== ticket.slaId && !isManager) throw forbidden();
  // Checked only when newly chosen, so a ticket that keeps its old SLA or queue is not held up by
  // it. Null takes the SLA away and needs no check.
  if (slaId && slaId !== ticket.slaId) demandInUse(slasOf(member).find(slaId));
  if (queueId && queueId !== ticket.queueId) demandInUse(queuesOf(member).find(queueId));

  // Applies when the ticket passes to the customer's turn, not when it moves between two such
  // states.
  if (isCustomersTurn({ status }) && !isCustomersTurn(ticket)) {
    const conversations = conversationsOf(member).where({ ticketId: ticket.id });
    // A list shows no messages, but that a new one waits for its first answer.
    const isNew = ticket.status === 'open' && !ticket.sla.firstResponseAt;
    // A caller who says what was seen is checked in any case, also with null. One who says
    // nothing, as `changeMany` does, is let off only for an open ticket without a first response.
    if (seen.newestInbound !== undefined || !isNew)
      refuseUnseenMessages(member, conversations, seen);
  }

  const changes: TicketChanges = { ...plain, tags: tagsAfter(ticket.tags, addTags, removeTags) };
  // Undefined leaves the assignee alone, null removes them, and an id is looked up for the queue
  // the ticket will be in after the change.
  if (assigneeId !== undefined)
    changes.assignee = assigneeId === null ? null : personFor(member, assigneeId, { queueId });
  return changeTicket(member, ticket, changes, note);
}

/**
 * A ticket that refuses the change holds up no other. One that has changed since the latest change
 * on the screen looks otherwise than there.
 */
export function changeMany(
  manager: MemberContext,
  ids: readonly string[],
  change: TicketChange,
  latestChangeShown?: string,
) {
  // An id given twice is handled once: a, b, a gives two results.
  return [...new Set(ids)].map((id): BulkResult => {
    try {
      // Read inside the `try`, so a ticket that this member is refused becomes a result like the
      // others.
      const ticket = readTicket(manager, id);
      // Compares the times as text, which gives the right order as long as both are ISO strings of
      // the same form.
      if (latestChangeShown && ticket.updatedAt > latestChangeShown) throw changedMeanwhile();
      applyChange(manager, ticket, change, { note: { bulk: true } });
      return { id, ok: true };
    } catch (failure) {
      // Only a refusal becomes a result; any other failure ends the whole run.
      if (!(failure instanceof Refusal)) throw failure;
      return { id, ok: false, code: failure.code };
    }
  });
}

function tagsAfter(tags: readonly string[], add: string[], remove: string[]): string[] {
  const added = add.map(normalizeTag);
  // Only added tags have to fit the pattern, so an old tag that does not can still be removed.
  if (!added.every((tag) => SUPPORT_TAG_PATTERN.test(tag))) throw invalid('This is no valid tag.');
  const removed = remove.map(normalizeTag);
  // Removing wins over adding. From tags a and b, adding b and c and removing c leaves a and b.
  return [...new Set([...tags, ...added])].filter((tag) => !removed.includes(tag));
}

/** The source is closed, and its conversations follow the target from now on. */
export function mergeTicket(
  manager: MemberContext,
  source: SupportTicket,
  into: SupportTicket,
  reason?: string,
): SupportTicket {
  // Stands before the refusals, since a repeated request finds the source merged already and would
  // be turned away.
  if (source.mergedIntoId === into.id) return into;
  if (source.id === into.id || source.mergedIntoId || into.status === 'closed')
    throw invalidTransition();

  const ticketId = into.id;
  const moved = conversationsOf(manager).where({ ticketId: source.id });
  // A customer who waits would disappear from the open ones.
  const isReopened = isCustomersTurn(into) && moved.some(({ waitingSince }) => waitingSince);
  // Done before the loop, so that the conversations follow the reopened ticket. A resolved target
  // with one waiting conversation among those moved is set to open; with none waiting it stays as
  // it is.
  const target = isReopened ? changeTicket(manager, into, { status: 'open' }) : into;
  for (const conversation of moved) {
    conversationsOf(manager).save(following(conversation, target));
    // Comes after the save, when the conversation already belongs to the target.
    awaitAiAnswer(manager, conversation.id);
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
  // Adds the link to the ticket as `changeTicket` left it; starting from `source` would undo the
  // closing.
  saveTicket(manager, { ...closed, mergedIntoId: ticketId });
  // Spreads `target` and not `into`, which would bring back the status from before the reopening.
  // The source's conversation is used only where the target has none.
  return saveTicket(manager, {
    ...target,
    conversationId: target.conversationId ?? source.conversationId,
  });
}

function invalidTransition() {
  return conflict('INVALID_TRANSITION', 'This is not possible from the ticket’s state.');
}
