import { readableBody } from '#rules/support/timeline-rules.ts';
import { aiEmployeesOf } from '#service/areas/assistant/ai-employees.ts';
import { previewOf } from '#service/areas/support/conversations.ts';
import {
  conversationsOf,
  messagesOf,
  type StoredMessage,
} from '#service/areas/support/desk-records.ts';
import { matchArticles } from '#service/areas/support/knowledge/articles.ts';
import { noteGap } from '#service/areas/support/knowledge/gaps.ts';
import { keywordsOf } from '#service/areas/support/knowledge/keywords.ts';
import { helpArticlesOf } from '#service/areas/support/setup-records.ts';
import type { DeskContext } from '#service/areas/support/tickets.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { defineJob } from '#service/jobs/job.ts';
import {
  callsForPerson,
  courtesyIn,
  isCourtesy,
  isForPeople,
  speaksIn,
  withoutPoliteWords,
} from './ai-handover-rules.ts';
import { askWhatFor, handOver, promisePerson, say, sayWelcome } from './ai-notes-and-handover.ts';

/** As of an article that mentions each word: "Do you accept credit cards?" */
const SURE_SCORE = 0.6;
/** Two that are only mentioned may mean something else: a delivery's "working days" are no opening hours. */
const SURE_SCORE_OF_TWO = 0.65;
const ANSWERS_AFTER_MS = 1500;
/** With these, a question is another one. */
const EXCEPTIONS = keywordsOf(
  `holiday holidays ramadan eid christmas no not without wrong late cancel refused agent person human call
  رمضان عيد عطلة إجازة بدون إلغاء موظف`,
);

/** No language model answers here: an AI Employee quotes a help article, or hands over. */
export const aiAnswering = defineJob({
  name: 'support/ai-answer',
  run(company, { id }: { id: string }) {
    const conversation = conversationsOf(company).find(id);
    const { assignee, waitingSince } = conversation ?? {};
    if (!conversation || !assignee?.id || !waitingSince) return;

    const employee = aiEmployeesOf(company).get(assignee.id);
    const { name } = assignee;
    const author = { kind: 'ai_agent', name, userId: null, agentId: employee.id } as const;
    const ai = { ...company, author };
    const since = { conversationId: id, sentAt: { from: waitingSince } };
    const asked = messagesOf(ai).where({ ...since, direction: 'inbound' }, { orderBy: 'sentAt' });
    const question = asked.map(previewOf).join('\n');
    const names = [name, ...asked.map((message) => message.author.name)].join(' ');
    const isSpeaking = speaksIn(ai, conversation, employee);
    const courtesy = isSpeaking ? courtesyIn(asked, names) : undefined;
    if (courtesy === 'thanks') {
      sayWelcome(ai, conversation, question);
      return;
    }
    const isForPerson =
      isForPeople(ai, conversation, employee) || callsForPerson(ai, conversation, employee);
    if (courtesy && !isForPerson && askWhatFor(ai, conversation, employee, question)) return;
    const maySearch = employee.tools.includes('search_knowledge');
    const answers = maySearch ? articlesAnswering(ai, asked, names) : [];
    if (maySearch && answers.length === 0 && !isForPerson) noteGap(ai, question, id);
    // Who asks again was not helped by it.
    const said = messagesOf(ai).where({ conversationId: id, kind: 'message' });
    const isNews = !said.some(({ body }) => answers.some((answer) => body.includes(answer)));
    const answer = isNews ? answers.join('\n\n') : '';
    if (answer && isSpeaking && !isForPerson) {
      say(ai, conversation, employee, answer);
      return;
    }
    if (isSpeaking) promisePerson(ai, conversation, employee, question);
    handOver(ai, conversation, employee, { question, suggestion: answer || undefined });
  },
});

/** For a customer whom an AI Employee has: nobody else answers them. */
export function awaitAiAnswer(company: CompanyContext, id: string): void {
  if (conversationsOf(company).get(id).aiState === 'active')
    aiAnswering.schedule(company, { id }, { inMs: ANSWERS_AFTER_MS, key: id });
}

/**
 * People ask in several lines. Unless there is an answer to each, there is none: the others would be
 * left behind.
 */
function articlesAnswering(desk: DeskContext, asked: StoredMessage[], names: string): string[] {
  const sentences = asked
    .flatMap((message) => (readableBody(message) || previewOf(message)).split(/[\n.!?؟]+/))
    .filter((sentence) => sentence.trim() && !isCourtesy(sentence, names))
    .map(withoutPoliteWords);
  const answers = sentences.map((sentence) => {
    const [best] = matchArticles(desk, sentence);
    const sureScore = keywordsOf(sentence).size > 2 ? SURE_SCORE : SURE_SCORE_OF_TWO;
    const article = best && best.score >= sureScore && helpArticlesOf(desk).get(best.id);
    return article && !isSilentOn(sentence, article) ? article.body : '';
  });
  return answers.every(Boolean) ? [...new Set(answers)] : [];
}

/**
 * One on opening hours may not tell of Ramadan, and one on orders never tells where "my order" is,
 * unless that is what it is about.
 */
function isSilentOn(sentence: string, { title, body }: { title: string; body: string }): boolean {
  const [asked, told] = [[...keywordsOf(sentence)], keywordsOf(`${title} ${body}`)];
  const isOnlyTheirs =
    asked.length === 1 && /\bmy\b/i.test(sentence) && !/\b(?:my|where|track|status)/i.test(title);
  return isOnlyTheirs || asked.some((word) => EXCEPTIONS.has(word) && !told.has(word));
}
