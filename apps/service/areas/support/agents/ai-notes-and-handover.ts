import { HANDOFF_MARK } from '#rules/support/timeline-rules.ts';
import { defineTexts } from '#rules/texts/text-table.ts';
import type { StoredAiEmployee } from '#service/areas/assistant/ai-employees.ts';
import {
  identitiesOf,
  messagesOf,
  type StoredConversation,
  THE_SYSTEM,
  ticketsOf,
} from '#service/areas/support/desk-records.ts';
import { languageOf } from '#service/areas/support/knowledge/keywords.ts';
import { addMessage } from '#service/areas/support/new-messages.ts';
import { isCoveredFor } from '#service/areas/support/routing/assignment.ts';
import { passToTeam } from '#service/areas/support/routing/passing-to-team.ts';
import { IN_USE, queuesOf } from '#service/areas/support/setup-records.ts';
import { asHandler, changeTicket, type DeskContext } from '#service/areas/support/tickets.ts';
import { accountsIn } from '#service/directory/accounts.ts';
import { companiesIn } from '#service/directory/companies.ts';
import { findMember, permissionsOf } from '#service/directory/members.ts';
import type { CompanyContext } from '#service/frame/context.ts';

const TEXTS = defineTexts({
  promise: [
    'I am passing this to a colleague, who will answer here.',
    'أحوّل سؤالك إلى الفريق، وسيصلك الرد هنا.',
  ],
  address: [
    'If you cannot wait, leave your email address here.',
    'إن تعذّر عليك الانتظار، فاترك بريدك الإلكتروني هنا.',
  ],
  welcome: ['You are welcome!', 'على الرحب والسعة!'],
  offer: ['How can I help you?', 'كيف أساعدك؟'],
  suggestion: ['Suggested reply:', 'رد مقترح:'],
});

/** Its greeting opens the first message that a conversation gets from it. */
export function say(
  ai: DeskContext,
  { id: conversationId }: StoredConversation,
  { id: agentId, greeting }: StoredAiEmployee,
  text: string,
  { isPromise = false } = {},
): void {
  const said = messagesOf(ai).where({ conversationId, kind: 'message' });
  const isFirst = !said.some(({ author }) => author.agentId === agentId);
  const body = isFirst && greeting.trim() ? `${greeting.trim()}\n\n${text}` : text;
  addMessage(ai, conversationId, { body, isPromise });
}

export function sayWelcome(
  ai: DeskContext,
  { id, subject }: StoredConversation,
  thanks: string,
): void {
  // A thumb is in no language.
  const language = languageOf(/\p{L}/u.test(thanks) ? thanks : subject);
  addMessage(ai, id, { body: TEXTS.text(language, 'welcome') });
}

/** Not twice: who says hello again waits for something, and gets a person. Tells whether it asked. */
export function askWhatFor(
  ai: DeskContext,
  conversation: StoredConversation,
  employee: StoredAiEmployee,
  hello: string,
): boolean {
  const offer = TEXTS.text(languageOf(hello), 'offer');
  const replies = {
    conversationId: conversation.id,
    kind: 'message',
    direction: 'outbound',
  } as const;
  const newest = { orderBy: 'sentAt', descending: true, limit: 1 } as const;
  const [last] = messagesOf(ai).where(replies, newest);
  if (last?.body.endsWith(offer)) return false;
  say(ai, conversation, employee, offer);
  return true;
}

/** The customer still waits for their answer, also by the SLA. */
export function promisePerson(
  ai: DeskContext,
  conversation: StoredConversation,
  employee: StoredAiEmployee,
  question: string,
): void {
  const { id, channelType, identityId, writerId } = conversation;
  const { email, phone } = identitiesOf(ai).get(writerId ?? identityId);
  const language = languageOf(question);
  // At night, a website's visitor has gone before anybody answers.
  const isOutOfReach = channelType === 'web' && !email && !phone;
  const address = isOutOfReach ? ` ${TEXTS.text(language, 'address')}` : '';
  const promise = TEXTS.text(language, 'promise') + address;
  const newest = { orderBy: 'sentAt', descending: true, limit: 1 } as const;
  const [last] = messagesOf(ai).where({ conversationId: id, kind: 'message' }, newest);
  // A manager may have given it back with the question as it was.
  if (last?.body.endsWith(promise)) return;
  say(ai, conversation, employee, promise, { isPromise: true });
}

/**
 * Without a word to the customer. Its tools decide what the team is told, but not whether it hands
 * over: a customer whom it cannot help would wait for nobody.
 */
export function handOver(
  ai: DeskContext,
  conversation: StoredConversation,
  { escalation, tools }: StoredAiEmployee,
  { question, suggestion }: { question: string; suggestion: string | undefined },
): void {
  const { id, ticketId } = conversation;
  const { locale } = companiesIn(ai).get(ai.organizationId);
  const told = [
    tools.includes('create_internal_support_note') && question,
    tools.includes('draft_support_reply') &&
      suggestion &&
      `${TEXTS.text(locale, 'suggestion')}\n${suggestion}`,
  ].filter(Boolean);
  if (told.length > 0)
    addMessage(ai, id, { kind: 'note', body: `${HANDOFF_MARK}\n${told.join('\n\n')}` });
  const freed = changeTicket(ai, ticketsOf(ai).get(ticketId), { assignee: null });

  const desk = { ...ai, author: THE_SYSTEM };
  const queues = queuesOf(desk).where(IN_USE);
  const queueId = queues.find((queue) => queue.id === escalation.queueId)?.id ?? freed.queueId;
  const assignee = personFor(desk, escalation.userId);
  if (assignee?.userId && !isCoveredFor(desk, queueId, assignee.userId))
    changeTicket(desk, freed, { queueId, assignee }, { source: 'auto' });
  else passToTeam(desk, conversation, { queueId });
}

/** Nobody once they have left, or may not answer customers any more. */
function personFor(company: CompanyContext, userId: string | null) {
  const member = userId ? findMember(company, userId) : undefined;
  const mayAnswer = member && permissionsOf(company, member).includes('support.update');
  return mayAnswer ? asHandler(accountsIn(company).get(member.accountId)) : null;
}
