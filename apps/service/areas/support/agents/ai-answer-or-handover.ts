import { aiEmployeesOf } from '#service/areas/assistant/ai-employees.ts';
import { previewOf } from '#service/areas/support/conversations.ts';
import { conversationsOf, messagesOf } from '#service/areas/support/desk-records.ts';
import { matchArticles } from '#service/areas/support/knowledge/articles.ts';
import { noteGap } from '#service/areas/support/knowledge/gaps.ts';
import { helpArticlesOf } from '#service/areas/support/setup-records.ts';
import type { DeskContext } from '#service/areas/support/tickets.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { defineJob } from '#service/jobs/job.ts';
import { callsForPerson, isForPeople, speaksIn } from './ai-handover-rules.ts';
import { handOver, promisePerson, say } from './ai-notes-and-handover.ts';

const SURE_SCORE = 0.6;
const ANSWERS_AFTER_MS = 1500;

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
    // Not the conversation's last line: a colleague may have left notes since.
    const newest = { orderBy: 'sentAt', descending: true, limit: 1 } as const;
    const [asked] = messagesOf(ai).where({ conversationId: id, direction: 'inbound' }, newest);
    const question = asked ? previewOf(asked) : '';
    const isForPerson =
      isForPeople(ai, conversation, employee) || callsForPerson(ai, conversation, employee);
    const maySearch = employee.tools.includes('search_knowledge');
    const answer = maySearch ? articleAnswering(ai, question) : undefined;
    if (maySearch && !answer && !isForPerson) noteGap(ai, question);
    // Who asks again was not helped by it.
    const said = messagesOf(ai).where({ conversationId: id, kind: 'message' });
    const isNews = answer && !said.some(({ body }) => body.endsWith(answer));
    const isSpeaking = speaksIn(ai, conversation, employee);
    if (isNews && isSpeaking && !isForPerson) {
      say(ai, conversation, employee, answer);
      return;
    }
    if (isSpeaking) promisePerson(ai, conversation, employee, question);
    handOver(ai, conversation, employee, { question, suggestion: isNews ? answer : undefined });
  },
});

/** For a customer whom an AI Employee has: nobody else answers them. */
export function awaitAiAnswer(company: CompanyContext, id: string): void {
  if (conversationsOf(company).get(id).aiState === 'active')
    aiAnswering.schedule(company, { id }, { inMs: ANSWERS_AFTER_MS, key: id });
}

function articleAnswering(desk: DeskContext, question: string): string | undefined {
  const [best] = matchArticles(desk, question);
  return best && best.score >= SURE_SCORE ? helpArticlesOf(desk).get(best.id).body : undefined;
}
