/*
 * Shows AI Employees in the same shape as human agents and decides whether one may take a
 * conversation. Their load is not stored but counted from the active conversations on each call.
 * `aiHandlerFor` works on the list that `listAiEmployees` returns, so an assignment is judged by
 * the same numbers that the list shows.
 */
import type { SupportAgent, SupportHandler } from '#contracts/support/support.ts';
import { isFinished } from '#rules/support/ticket-status-rules.ts';
import { employedAiOf, presenceOf } from '#service/areas/assistant/ai-employees.ts';
import { conversationsOf, type StoredConversation } from '#service/areas/support/desk-records.ts';
import { HOUR_MS, timestamp } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { conflict } from '#service/frame/refusals.ts';

export function listAiEmployees(company: CompanyContext): SupportAgent[] {
  // Who was answered and has said nothing for an hour takes up nobody's time.
  const isSilent = ({ waitingSince, lastMessageAt, lastAuthor }: StoredConversation) =>
    !waitingSince &&
    lastAuthor?.kind === 'ai_agent' &&
    lastMessageAt < timestamp(company.clock, -HOUR_MS);
  // Oldest first, so the last of an employee's own is the latest. Finished and silent ones count
  // for that time, but not for the load.
  const handled = conversationsOf(company).where(
    { aiState: 'active' },
    { orderBy: 'lastMessageAt' },
  );
  return employedAiOf(company).map((employee) => {
    const own = handled.filter(({ assignee }) => assignee?.id === employee.id);
    // A reason from `presenceOf` goes before "no_queue", and either one makes the employee
    // "offline" below.
    const aiReason =
      presenceOf(company, employee).reason ?? (employee.queueIds.length > 0 ? null : 'no_queue');
    return {
      id: employee.id,
      name: employee.name,
      capacity: employee.capacity.text,
      queues: employee.queueIds,
      kind: 'ai_agent',
      userId: null,
      status: aiReason ? 'offline' : 'online',
      chosenStatus: null,
      aiReason,
      photoUrl: null,
      activeCount: own.filter((one) => !isFinished(one) && !isSilent(one)).length,
      lastSeenAt: null,
      lastActivityAt: own.at(-1)?.lastMessageAt ?? null,
    };
  });
}

/** Refuses one that cannot take this conversation now. */
export function aiHandlerFor(
  company: CompanyContext,
  id: string,
  { queueId, assignee }: Pick<StoredConversation, 'queueId' | 'assignee'>,
): SupportHandler {
  // Who already holds it keeps it without further checks, even when full: this conversation may be
  // what fills the last place.
  if (assignee?.id === id) return assignee;
  const employee = listAiEmployees(company).find((one) => one.id === id);
  // A conversation without a queue can go to an employee of any queue.
  if (!employee || (queueId && !employee.queues.includes(queueId))) {
    throw conflict('INVALID_ASSIGNEE', 'No such AI Employee works this queue.');
  }
  const { name, status, activeCount, capacity } = employee;
  if (status !== 'online') throw conflict('AI_AGENT_OFFLINE', 'It is not available.');
  // With a capacity of 2 and 2 active conversations, a third is refused. Null means no limit.
  if (capacity !== null && activeCount >= capacity)
    throw conflict('AI_AGENT_AT_CAPACITY', 'It is full.');
  return { kind: 'ai_agent', id, userId: null, name };
}
