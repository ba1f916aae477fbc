/*
 * Measures how conversations were answered, by AI and by people. Each conversation is first
 * reduced to its waiting times and a few marks, and the figures are then medians and counts over
 * those results. The number of unassigned conversations that somebody could take, and the open
 * knowledge gaps, do not come from these results: they describe the whole company at this moment.
 */
import type { AnsweringFigures } from '#contracts/support/analytics.ts';
import { isFinished } from '#rules/support/ticket-status-rules.ts';
import { listAgents } from '#service/areas/support/agents/agents.ts';
import {
  conversationsOf,
  messagesOf,
  type StoredConversation,
  ticketEventsOf,
  ticketsOf,
} from '#service/areas/support/desk-records.ts';
import { knowledgeGapsOf } from '#service/areas/support/setup-records.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { countOf, median, minutesBetween, percentile } from './averages.ts';

export type Answer = ReturnType<typeof answerTo>;

/** In minutes; null where nothing was measured, as when an agent wrote first. */
export function answerTo(company: CompanyContext, conversation: StoredConversation) {
  const { id: conversationId, ticketId } = conversation;
  const messages = messagesOf(company).where(
    { conversationId, kind: 'message' },
    { orderBy: 'sentAt' },
  );
  // Messages are in order of time, so the first one tells who began. Without a customer's question
  // first, the three waits that start from it stay null.
  const askedAt = messages[0]?.direction === 'inbound' ? messages[0].sentAt : undefined;
  // That a colleague will answer is no answer, as the ticket's own mark says.
  const { firstResponseAt } = ticketsOf(company).get(ticketId).sla;
  // Without a first response on the ticket there are no replies at all. The filter keeps the order
  // of time, which the search in wait needs.
  const replies = messages.filter(
    ({ direction, sentAt }) =>
      direction === 'outbound' && firstResponseAt && sentAt >= firstResponseAt,
  );
  // Replies by other kinds of author are in neither list, though they still count for the first
  // wait.
  const byAi = replies.filter(({ author }) => author.kind === 'ai_agent');
  const byPeople = replies.filter(({ author }) => author.kind === 'agent');
  // The first time the ticket left an AI agent. Leaving it for nobody counts too, since only the
  // kind of the new assignee is compared.
  const handedAt = ticketEventsOf(company)
    .where({ ticketId }, { orderBy: 'at' })
    .find(({ payload }) => payload.fromKind === 'ai_agent' && payload.toKind !== 'ai_agent')?.at;
  // Asked at 10:00, answered by AI at 10:01, handed over at 10:05 and answered by a person at
  // 10:30, this gives 1 for first and aiFirst, 30 for humanFirst and 25 for afterHandoff.
  const wait = (from: string | undefined, among: typeof replies) => {
    const reply = among.find(({ sentAt }) => from && sentAt >= from);
    return from && reply ? minutesBetween(from, reply.sentAt) : null;
  };
  return {
    isByAi: byAi.length > 0,
    isSolvedByAi: isFinished(conversation) && byAi.length > 0 && byPeople.length === 0 && !handedAt,
    isHandedOff: Boolean(handedAt),
    first: wait(askedAt, replies),
    aiFirst: wait(askedAt, byAi),
    humanFirst: wait(askedAt, byPeople),
    afterHandoff: wait(handedAt, byPeople),
  };
}

export function waitsOf(
  answers: readonly Answer[],
  kind: 'first' | 'aiFirst' | 'humanFirst' | 'afterHandoff',
) {
  // Nulls become empty arrays and vanish, while a wait of 0 minutes is kept.
  return answers.flatMap((answer) => answer[kind] ?? []);
}

export function answeringFigures(company: CompanyContext, answers: Answer[]): AnsweringFigures {
  const afterHandoff = waitsOf(answers, 'afterHandoff');
  return {
    aiConversations: countOf(answers, ({ isByAi }) => isByAi),
    aiResolved: countOf(answers, ({ isSolvedByAi }) => isSolvedByAi),
    handoffs: countOf(answers, ({ isHandedOff }) => isHandedOff),
    aiFirstResponseMedianSeconds: median(
      waitsOf(answers, 'aiFirst').map((minutes) => minutes * 60),
    ),
    humanFirstResponseMedianMinutes: median(waitsOf(answers, 'humanFirst')),
    handoffWaitMedianMinutes: median(afterHandoff),
    handoffWaitP95Minutes: percentile(afterHandoff, 95),
    unassignedWithCandidate: countLeftLying(company),
    knowledgeGapsOpen: knowledgeGapsOf(company).count({ status: 'open' }),
  };
}

/**
 * A null capacity is no limit. A conversation without a queue can go to any free agent. No places
 * are used up while counting, so one agent with room for one may stand for several conversations.
 */
function countLeftLying(company: CompanyContext): number {
  const free = listAgents(company).filter(
    ({ status, capacity, activeCount }) =>
      status === 'online' && (capacity === null || activeCount < capacity),
  );
  return countOf(
    conversationsOf(company).where({ assignee: null }),
    (conversation) =>
      !isFinished(conversation) &&
      free.some(({ queues }) => !conversation.queueId || queues.includes(conversation.queueId)),
  );
}
