/*
 * Moves conversations between people, AI agents, queues and inboxes, and lets them sleep until a
 * given time. Each action begins with openConversation, which settles the right to act before
 * anything is written. Taking, assigning and returning to AI all end in handTo, which changes the
 * ticket and then lets the AI side react. A transfer goes through the team routing instead, and a
 * snooze is ended by a scheduled job.
 */
import type { output } from 'zod';
import type { AssignBody, TransferBody } from '#contracts/support/conversation-calls.ts';
import type { SupportAgent, SupportHandler } from '#contracts/support/support.ts';
import type { TicketEventPayload } from '#contracts/support/tickets.ts';
import { isAiAgent } from '#rules/support/agent-rules.ts';
import { isFinished } from '#rules/support/ticket-status-rules.ts';
import { awaitAiAnswer } from '#service/areas/support/agents/ai-answer-or-handover.ts';
import { aiHandlerFor } from '#service/areas/support/agents/ai-employees.ts';
import {
  conversationsOf,
  type StoredConversation,
  ticketEventsOf,
  ticketsOf,
} from '#service/areas/support/desk-records.ts';
import { addMessage } from '#service/areas/support/new-messages.ts';
import { announceChange } from '#service/areas/support/notices/desk-stream.ts';
import { passToTeam } from '#service/areas/support/routing/passing-to-team.ts';
import { inboxesOf, queuesOf } from '#service/areas/support/setup-records.ts';
import { asHandler, changeTicket, recordEvent } from '#service/areas/support/tickets.ts';
import { accountsIn } from '#service/directory/accounts.ts';
import { findMember, permissionsOf } from '#service/directory/members.ts';
import { hasPassed, SECOND_MS, timestamp } from '#service/frame/clock.ts';
import type { CompanyContext, MemberContext } from '#service/frame/context.ts';
import { conflict, forbidden, invalid, Refusal } from '#service/frame/refusals.ts';
import { defineJob } from '#service/jobs/job.ts';
import { isInQueue, openConversation } from './abilities.ts';

const SAME_MOMENT_MS = SECOND_MS;

export const waking = defineJob({
  name: 'support/wake',
  run(company, { id }: { id: string }) {
    // The conversation may be gone or already awake when the job runs; then nothing is changed or
    // announced.
    if (conversationsOf(company).find(id)?.snoozedUntil) setSnooze(company, id, null);
  },
});

/**
 * Only a manager takes it from a colleague, and not in the moment in which that colleague took it:
 * the manager cannot have seen that yet, and pressed "Take" rather than "Take over".
 */
export function takeConversation(agent: MemberContext, id: string): void {
  const { conversation, abilities } = openConversation(agent, id);
  // If a colleague took it within the last moment, even a manager gets the conflict; later the
  // manager's take goes through.
  const mayTakeOver = abilities.manage && !wasJustTaken(agent, conversation);
  if (isColleagues(agent, conversation) && !mayTakeOver) {
    throw conflict('ALREADY_ASSIGNED', 'Another agent already took this conversation.');
  }
  // Becomes true or undefined, never false, so the note marks a takeover only when an AI agent had
  // the conversation.
  const takeover = isAiAgent(conversation.assignee) || undefined;
  handTo(agent, conversation, asHandler(agent.account), { source: 'take', takeover });
}

/**
 * Looks for events of the ticket whose source is 'take', the same word that takeConversation
 * writes through handTo; the two must stay alike.
 */
function wasJustTaken(desk: CompanyContext, { ticketId }: StoredConversation): boolean {
  const at = { from: timestamp(desk.clock, -SAME_MOMENT_MS) };
  return ticketEventsOf(desk)
    .where({ ticketId, at })
    .some(({ payload }) => payload.source === 'take');
}

export function assignConversation(
  manager: MemberContext,
  id: string,
  choice: output<typeof AssignBody>,
): void {
  const { conversation } = openConversation(manager, id, 'assign');
  const { assigneeId, assigneeKind, reason } = choice;
  // Both ways refuse with an exception when the choice does not fit, so handTo only sees a valid
  // handler, or null when the conversation is released.
  const handlerFor = assigneeKind === 'ai_agent' ? aiHandlerFor : personFor;
  const assignee = assigneeId === null ? null : handlerFor(manager, assigneeId, conversation);
  handTo(manager, conversation, assignee, { reason });
}

export function returnToAi(manager: MemberContext, id: string, employeeId: string): void {
  const { conversation } = openConversation(manager, id, 'assign');
  if (conversation.status === 'closed') throw conflict('CONVERSATION_CLOSED', 'It is closed.');
  handTo(manager, conversation, aiHandlerFor(manager, employeeId, conversation), {
    source: 'return',
  });
}

/** It is let go, and a colleague gets it. Asked again, it does nothing. */
export function transferConversation(
  agent: MemberContext,
  id: string,
  move: output<typeof TransferBody>,
): void {
  const { conversation, abilities } = openConversation(agent, id);
  // A field left out keeps its present value, while a queueId of null is a choice of its own and
  // takes the conversation out of its queue.
  const { queueId = conversation.queueId, inboxId = conversation.inboxId, note } = move;
  if (queueId === conversation.queueId && inboxId === conversation.inboxId) return;
  if (isColleagues(agent, conversation) && !abilities.manage) throw forbidden();
  // Only what the move itself names is checked, so a transfer of the inbox alone is not stopped by
  // a queue archived since. These checks stand before the first write.
  if (move.queueId) demandInUse(queuesOf(agent).find(move.queueId));
  if (move.inboxId) demandInUse(inboxesOf(agent).find(move.inboxId));

  const { ticketId } = conversationsOf(agent).update(id, { inboxId });
  if (note) addMessage(agent, id, { kind: 'note', body: note });
  // Recorded here only if the queue stays, that is, when just the inbox changes; a new queue
  // reaches the ticket through the steps below.
  if (queueId === conversation.queueId) recordEvent(agent, ticketId, 'transferred');
  // A finished conversation only changes its queue and loses its assignee; no colleague is sought
  // for it.
  if (isFinished(conversation))
    changeTicket(agent, ticketsOf(agent).get(ticketId), { queueId, assignee: null });
  else {
    // The agent who passes it on must not get it back at once, and a handler without a user is no
    // colleague.
    const isWanted = ({ userId }: SupportAgent) => userId !== null && userId !== agent.account.id;
    passToTeam(agent, conversation, { queueId, isWanted });
  }
  announceChange(agent, { conversationId: id, ticketId, reason: 'conversation' });
}

export function snoozeConversation(agent: MemberContext, id: string, until: string | null): void {
  const { conversation } = openConversation(agent, id);
  // Only setting a time is refused. Null, which ends a snooze, is accepted for a finished
  // conversation too.
  if (until && isFinished(conversation)) throw conflict('CONVERSATION_CLOSED', 'It is closed.');
  if (until && hasPassed(agent.clock, until)) throw invalid('This time has passed.');
  // Any offset is turned into UTC, so 10:00 at +02:00 is stored as 08:00 with a Z. Null passes
  // through unchanged.
  setSnooze(agent, id, until && new Date(until).toISOString());
}

function setSnooze(company: CompanyContext, id: string, snoozedUntil: string | null): void {
  conversationsOf(company).update(id, { snoozedUntil });
  // The job carries only the id and looks at the stored state when it runs. Ending a snooze
  // schedules nothing.
  if (snoozedUntil) waking.schedule(company, { id }, { at: snoozedUntil, key: id });
  announceChange(company, { conversationId: id, reason: 'status' });
}

function handTo(
  agent: MemberContext,
  { id, ticketId }: StoredConversation,
  assignee: SupportHandler | null,
  note: TicketEventPayload,
): void {
  changeTicket(agent, ticketsOf(agent).get(ticketId), { assignee }, note);
  // Called for every new assignee, a person or nobody included, and only after the ticket has
  // changed, so that it finds the new state.
  awaitAiAnswer(agent, id);
}

/**
 * An assignee without a user id, or none at all, is nobody's colleague, so any agent who may work
 * the conversation can take it.
 */
function isColleagues({ account }: MemberContext, { assignee }: StoredConversation): boolean {
  return Boolean(assignee?.userId) && assignee?.userId !== account.id;
}

export function personFor(
  company: CompanyContext,
  userId: string,
  { queueId }: Pick<StoredConversation, 'queueId'>,
) {
  const member = findMember(company, userId);
  if (!member) throw conflict('INVALID_ASSIGNEE', 'This is no active member.');
  // Either the permission or a place in this conversation's queue will do, the same alternative
  // that abilitiesOf offers. Someone outside the queue and without the permission is refused.
  if (
    !permissionsOf(company, member).includes('support.update') &&
    !isInQueue(company, queueId, userId)
  ) {
    throw conflict('ASSIGNEE_NOT_PERMITTED', 'This member cannot work support conversations.');
  }
  return asHandler(accountsIn(company).get(userId));
}

/**
 * A missing record and an archived one get the same refusal.
 */
export function demandInUse(record: { archived: boolean } | undefined): void {
  if (!record || record.archived)
    throw new Refusal(400, 'INVALID_REFERENCE', 'It no longer exists.');
}
