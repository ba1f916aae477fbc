/*
 * Answers a customer's last message with the best matching help article, or gives the conversation
 * to the team. `awaitAiAnswer` schedules the job, which reads the conversation anew and takes one
 * of three ways: it sends the article, hands over with a promise to the customer, or passes on
 * without a word to them. Both handovers end in `passOn`, which writes the note and clears the
 * assignee before it calls `passToTeam`.
 */
import { defineTexts } from '#core/texts/text-table.ts';
import { answersCustomers } from '#service/areas/assistant/ai-employees.ts';
import { addMessage, previewOf } from '#service/areas/support/conversations.ts';
import {
  conversationsOf,
  messagesOf,
  type StoredConversation,
  type StoredMessage,
  ticketsOf,
} from '#service/areas/support/desk-records.ts';
import { passToTeam } from '#service/areas/support/holders.ts';
import { matchArticles } from '#service/areas/support/knowledge/articles.ts';
import { noteGap } from '#service/areas/support/knowledge/gaps.ts';
import { languageOf } from '#service/areas/support/knowledge/wording.ts';
import { helpArticlesOf } from '#service/areas/support/setup-records.ts';
import { changeTicket, type DeskContext, saveTicket } from '#service/areas/support/tickets.ts';
import { companiesIn } from '#service/directory/companies.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { defineJob } from '#service/jobs/job.ts';
import { sayingIn } from '#service/records/assistant-help.ts';

/**
 * The limit itself is enough: a best match of 0.6 is quoted, one of 0.59 is not.
 */
const SURE_SCORE = 0.6;
const ANSWERS_AFTER_MS = 1500;

const NOTES = defineTexts({ suggestion: ['Suggested reply:', 'رد مقترح:'] });

/** No language model answers here: an AI Employee quotes a help article, or hands over. */
export const aiAnswering = defineJob({
  name: 'support/ai-answer',
  run(company, { id }: { id: string }) {
    const conversation = conversationsOf(company).find(id);
    const { assignee, waitingSince } = conversation ?? {};
    // During the delay the conversation may have lost its holder or been answered, and then there
    // is nothing left to do.
    if (!conversation || !assignee?.id || !waitingSince) return;

    const { id: agentId, name } = assignee;
    // A copy of the context with the employee as author, so what follows is done in its name and
    // `company` stays as it was.
    const ai = { ...company, author: { kind: 'ai_agent', name, userId: null, agentId } as const };
    // Not the conversation's last line: a colleague may have left notes since.
    const asked = latestIn(ai, id, { direction: 'inbound' });
    const question = asked ? previewOf(asked) : '';
    const answer = articleAnswering(ai, question);
    if (!answer) noteGap(ai, question);
    // Who asks again was not helped by it.
    const isNews = answer && messagesOf(ai).count({ conversationId: id, body: answer }) === 0;
    if (!answersCustomers(ai, agentId)) {
      // An article that the customer has already been sent is not suggested to the team either.
      passOn(ai, conversation, { question, suggestion: isNews ? answer : undefined });
    } else if (isNews) addMessage(ai, id, { body: answer });
    else handOver(ai, conversation, question);
  },
});

/** The customer still waits for their answer, also by the SLA. */
function handOver(ai: DeskContext, conversation: StoredConversation, question: string): void {
  // The wait and the first response are read before the promise is sent and put back after it,
  // since a promise is not yet an answer.
  const { id, ticketId, waitingSince } = conversation;
  const { firstResponseAt } = ticketsOf(ai).get(ticketId).sla;
  const say = sayingIn(languageOf(question));
  const body = say(
    'I am passing this to a colleague, who will answer here.',
    'أحوّل سؤالك إلى أحد الزملاء، وسيرد عليك هنا.',
  );
  // A manager may have given it back with the question as it was.
  if (latestIn(ai, id, { kind: 'message' })?.body !== body) addMessage(ai, id, { body });
  conversationsOf(ai).update(id, { waitingSince });
  // Read anew, so that saving keeps whatever else the new message changed on the ticket.
  const told = ticketsOf(ai).get(ticketId);
  saveTicket(ai, { ...told, sla: { ...told.sla, firstResponseAt } });
  passOn(ai, conversation, { question });
}

/** Without a word to the customer. */
function passOn(
  ai: DeskContext,
  conversation: StoredConversation,
  { question, suggestion }: { question: string; suggestion?: string | undefined },
): void {
  const { id, ticketId } = conversation;
  // Colleagues read the note, so its heading follows the company's language, while the promise
  // follows that of the question.
  const { locale } = companiesIn(ai).get(ai.organizationId);
  const draft = suggestion ? `\n\n${NOTES.text(locale, 'suggestion')}\n${suggestion}` : '';
  addMessage(ai, id, { kind: 'note', body: `🤖 AI handoff\n${question}${draft}` });
  changeTicket(ai, ticketsOf(ai).get(ticketId), { assignee: null });
  passToTeam(ai, conversation);
}

/** For a customer whom an AI Employee has: nobody else answers them. */
export function awaitAiAnswer(company: CompanyContext, id: string): void {
  // A conversation that has been handed over is no longer "active" and schedules nothing.
  if (conversationsOf(company).get(id).aiState === 'active')
    aiAnswering.schedule(company, { id }, { inMs: ANSWERS_AFTER_MS, key: id });
}

function latestIn(
  desk: DeskContext,
  conversationId: string,
  which: Partial<Pick<StoredMessage, 'kind' | 'direction'>>,
): StoredMessage | undefined {
  const latest = { orderBy: 'sentAt', descending: true, limit: 1 } as const;
  return messagesOf(desk).where({ conversationId, ...which }, latest)[0];
}

function articleAnswering(desk: DeskContext, question: string): string | undefined {
  // Relies on the best match coming first. Without a match the result is undefined, as it is for a
  // weak one.
  const [best] = matchArticles(desk, question);
  return best && best.score >= SURE_SCORE ? helpArticlesOf(desk).get(best.id).body : undefined;
}
