/*
 * Offers conversations that nobody holds to agents in bulk: for an admin's request across one or
 * all queues, or for one agent who has come online. Both paths go through the same ordered list,
 * assign a conversation and then let awaitAiAnswer look at it. The list is built before the loop
 * starts, so queues must be set on tickets before that.
 */
import type { RerouteResult } from '#contracts/support/routing.ts';
import { TICKET_PRIORITIES } from '#contracts/support/tickets.ts';
import { awaitAiAnswer } from '#service/areas/support/agents/ai-answer-or-handover.ts';
import { conversationsOf, ticketsOf } from '#service/areas/support/desk-records.ts';
import { IN_USE, queuesOf } from '#service/areas/support/setup-records.ts';
import { changeTicket, type DeskContext } from '#service/areas/support/tickets.ts';
import { hasPassed } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { assignAutomatically } from './assignment.ts';
import { fallbackFor } from './choosing-queue.ts';

/** Those that wait for the team, with nobody holding them; the oldest first. */
export function unheldConversations(company: CompanyContext) {
  // The order by creation matters beyond this function: unheldInTurn sorts stably, so equally
  // urgent tickets stay oldest first. A snoozed conversation is left out until its time has
  // passed.
  return conversationsOf(company)
    .where({}, { orderBy: 'createdAt' })
    .filter(({ assignee, status }) => !assignee && (status === 'new' || status === 'open'))
    .filter(({ snoozedUntil }) => !snoozedUntil || hasPassed(company.clock, snoozedUntil));
}

export function reroute(desk: DeskContext, onlyQueueId?: string): RerouteResult {
  // This has to run before the list is read, or the conversations placed here would still count as
  // having no queue.
  if (!onlyQueueId) placeTheQueueless(desk);
  const waiting = unheldInTurn(desk).filter(
    ({ queueId }) => !onlyQueueId || queueId === onlyQueueId,
  );
  // The last three keys are the return values of assignAutomatically, so they add up to examined.
  const result = { examined: waiting.length, assigned: 0, manual: 0, waiting: 0 };
  for (const { id } of waiting) {
    result[assignAutomatically(desk, id)] += 1;
    awaitAiAnswer(desk, id);
  }
  return result;
}

/** What came while nobody was there goes to the agent who is online again, and to colleagues. */
export function handOutWaiting(desk: DeskContext, agentId: string): void {
  const served = queuesOf(desk)
    .where(IN_USE)
    .filter(({ routingMode }) => routingMode !== 'manual')
    .filter(({ members }) => members.some(({ userId }) => userId === agentId));
  // The type admits null so that a conversation's queueId can be looked up directly; null itself
  // is not in the set.
  const withRoom = new Set<string | null>(served.map(({ id }) => id));
  for (const { id, queueId } of withRoom.size > 0 ? unheldInTurn(desk) : []) {
    if (!withRoom.has(queueId)) continue;
    // Once a conversation finds nobody, its queue is skipped for the rest of this pass, while
    // other queues go on.
    if (assignAutomatically(desk, id) === 'waiting') withRoom.delete(queueId);
    awaitAiAnswer(desk, id);
  }
}

/** Queues with a lower routing priority are served first, and in each the more urgent tickets. */
function unheldInTurn(desk: DeskContext) {
  const queues = queuesOf(desk).where(IN_USE);
  // Rank 1 goes before rank 2 whatever the urgency; within a rank, a later place in
  // TICKET_PRIORITIES goes first. A ticket whose queue is missing or archived has rank 0.
  return unheldConversations(desk)
    .map(({ id, queueId, ticketId }) => ({
      id,
      queueId,
      rank: queues.find((queue) => queue.id === queueId)?.routingPriority ?? 0,
      urgency: TICKET_PRIORITIES.indexOf(ticketsOf(desk).get(ticketId).priority),
    }))
    .sort((a, b) => a.rank - b.rank || b.urgency - a.urgency);
}

/** They came before the company had a queue. */
function placeTheQueueless(desk: DeskContext): void {
  for (const { queueId, channelId, ticketId } of unheldConversations(desk)) {
    if (queueId) continue;
    // The routing rules are not run here; the channel's inbox or the defaults decide. If no queue
    // is found, the ticket stays without one and is counted as manual.
    const place = fallbackFor(desk, { channelId });
    changeTicket(desk, ticketsOf(desk).get(ticketId), { queueId: place.queueId });
  }
}
