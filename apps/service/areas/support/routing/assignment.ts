/*
 * Finds an agent for a conversation and records the choice. The queue's agents are narrowed to
 * those who may answer, are online and have room; then one is picked by load or by turn, the
 * queue's turn list is saved and the ticket gets its assignee. The turn list is what one call
 * leaves behind for the next. When nobody fits, a later offer is scheduled instead of an
 * assignment.
 */
import type { SupportAgent } from '#contracts/support/support.ts';
import { agentKey, isAiAgent } from '#rules/support/agent-rules.ts';
import { aiEmployeesOf } from '#service/areas/assistant/ai-employees.ts';
import { agentRecord, availabilityOf, listAgents } from '#service/areas/support/agents/agents.ts';
import { isForPeople } from '#service/areas/support/agents/ai-handover-rules.ts';
import { conversationsOf, THE_SYSTEM, ticketsOf } from '#service/areas/support/desk-records.ts';
import { queuesOf, type StoredQueue } from '#service/areas/support/setup-records.ts';
import { changeTicket, type DeskContext } from '#service/areas/support/tickets.ts';
import { findMember, permissionsOf } from '#service/directory/members.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { companyCollection } from '#service/store/collection.ts';
import { offerAgain } from './offering-again.ts';

/** By queue: who was given a conversation, the longest ago first. */
const turnsOf = companyCollection<{ id: string; served: string[] }>('support-queue-turns');

/** A queue's agents, without the members who may not answer. */
export function recipientsOf(company: CompanyContext, queueId: string): SupportAgent[] {
  return listAgents(company).filter(({ queues, userId }) => {
    if (!queues.includes(queueId)) return false;
    const member = userId && findMember(company, userId);
    // An agent without a userId passes with no member check. One with a userId is dropped if the
    // member is not found or lacks 'support.update'.
    return !userId || (member && permissionsOf(company, member).includes('support.update'));
  });
}

/** Away, while colleagues of that queue are there to answer. */
export function isCoveredFor(company: CompanyContext, queueId: string | null, userId: string) {
  const { status } = availabilityOf(company, agentRecord(company, userId));
  const isThere = (agent: SupportAgent) => !isAiAgent(agent) && agent.status === 'online';
  // Only people count as cover, so an AI Employee on duty does not make this true. Without a queue
  // the answer is false.
  return status !== 'online' && queueId !== null && recipientsOf(company, queueId).some(isThere);
}

/** Gives a conversation that nobody holds to an agent, as its queue's mode says. */
export function assignAutomatically(
  desk: DeskContext,
  conversationId: string,
  isWanted: (agent: SupportAgent) => boolean = () => true,
): 'assigned' | 'manual' | 'waiting' {
  const conversation = conversationsOf(desk).get(conversationId);
  const { queueId, ticketId, aiState } = conversation;
  const queue = queueId ? queuesOf(desk).find(queueId) : undefined;
  // A conversation without a queue is reported as 'manual' too, and no later offer is scheduled
  // for either case.
  if (!queue || queue.routingMode === 'manual') return 'manual';

  const free = recipientsOf(desk, queue.id).filter(
    (agent) => isWanted(agent) && hasRoom(agent, queue),
  );
  // An AI Employee goes first, but does not get back what one has handed to the team.
  const takesIt = ({ id }: SupportAgent) =>
    id !== null && !isForPeople(desk, conversation, aiEmployeesOf(desk).get(id));
  // Any aiState on the conversation empties this list, which leaves the choice to people.
  const ai = aiState ? [] : free.filter((one) => isAiAgent(one) && takesIt(one));
  const served = turnsOf(desk).find(queue.id)?.served ?? [];
  const next = nextOf(ai.length > 0 ? ai : free.filter((one) => !isAiAgent(one)), queue, served);
  if (!next) {
    offerAgain(desk);
    return 'waiting';
  }

  const key = agentKey(next);
  // The chosen key moves to the end and stays in the list once: with a, b, c served and b chosen,
  // the list becomes a, c, b.
  turnsOf(desk).save({ id: queue.id, served: [...served.filter((one) => one !== key), key] });
  const { kind, id, userId, name } = next;
  changeTicket(
    { ...desk, author: THE_SYSTEM },
    ticketsOf(desk).get(ticketId),
    { assignee: { kind, id, userId, name } },
    { source: 'auto' },
  );
  return 'assigned';
}

/** A person's own limit can only lower the queue's. */
function hasRoom(agent: SupportAgent, queue: StoredQueue): boolean {
  // With a queue limit of 5, a person's own limit of 3 gives 3, and one of 8 gives 5. An AI agent
  // is held only by its own capacity, if it has one.
  const ofQueue = isAiAgent(agent) ? Infinity : queue.capacityPerAgent;
  return (
    agent.status === 'online' && agent.activeCount < Math.min(ofQueue, agent.capacity ?? Infinity)
  );
}

function nextOf(agents: SupportAgent[], { routingMode }: StoredQueue, served: string[]) {
  // In modes other than 'least_busy' every load is 0, so the turn alone decides.
  const load = (agent: SupportAgent) => (routingMode === 'least_busy' ? agent.activeCount : 0);
  // Someone not yet served gets -1 and so comes before the one at index 0.
  const turn = (agent: SupportAgent) => served.indexOf(agentKey(agent));
  // Equal agents keep their order in the list, as the sort is stable; an empty list gives
  // undefined.
  return agents.toSorted((a, b) => load(a) - load(b) || turn(a) - turn(b)).at(0);
}
