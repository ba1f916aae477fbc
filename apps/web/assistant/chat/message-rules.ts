import type { AskRequest, AssistantMessage } from '#contracts/assistant/assistant.ts';

/** Nobody waits longer, and a question whose answer was lost would be asked about for ever. */
const LONGEST_ANSWER_MS = 3 * 60_000;

/** It stands in the list until the thread is next loaded. */
export function localMessage(
  id: string,
  role: AssistantMessage['role'],
  body: string,
): AssistantMessage {
  return {
    id,
    role,
    body,
    createdAt: new Date().toISOString(),
    status: 'complete',
    citations: [],
    actions: [],
    feedback: null,
    errorCode: null,
  };
}

/** The last question was put in another tab or on another device, and its answer is on its way. */
export function isAnswerAwaited(messages: readonly AssistantMessage[]): boolean {
  const last = messages.at(-1);
  return last?.role === 'user' && Date.now() - Date.parse(last.createdAt) < LONGEST_ANSWER_MS;
}

type Question = Omit<AskRequest, 'requestId'>;

/** In a thread the words tell. A new one may be with somebody else, or about another record. */
export function isSameQuestion(one: Question, other: Question): boolean {
  const subjectOf = ({ agentId, page }: Question) => JSON.stringify([agentId, page]);
  const isSameSubject = other.threadId !== undefined || subjectOf(one) === subjectOf(other);
  return one.text === other.text && isSameSubject;
}

export function decidableIds({ actions }: AssistantMessage): string[] {
  return actions.flatMap(({ id, status }) => (id && status === 'pending' ? id : []));
}

/** The very same message when none of its actions is meant. */
export function withActionStatuses(
  message: AssistantMessage,
  statuses: ReadonlyMap<string | undefined, string>,
): AssistantMessage {
  if (!message.actions.some(({ id }) => statuses.has(id))) return message;
  const actions = message.actions.map((action) => ({
    ...action,
    status: statuses.get(action.id) ?? action.status,
  }));
  return { ...message, actions };
}

/** The question to send again, when the last answer did not complete. */
export function questionToRetry(messages: readonly AssistantMessage[]): string | undefined {
  if (messages.at(-1)?.status === 'complete') return undefined;
  return messages.findLast(({ role }) => role === 'user')?.body;
}
