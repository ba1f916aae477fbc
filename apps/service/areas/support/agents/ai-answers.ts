import { addMessage } from '#service/areas/support/conversations.ts';
import { agentsOf, tellAgents } from '#service/areas/support/desk-notices.ts';
import { conversationsOf, messagesOf, ticketsOf } from '#service/areas/support/desk-records.ts';
import { matchArticles } from '#service/areas/support/knowledge/articles.ts';
import { noteGap } from '#service/areas/support/knowledge/gaps.ts';
import { languageOf } from '#service/areas/support/knowledge/wording.ts';
import { assignAutomatically } from '#service/areas/support/routing/assignment.ts';
import { helpArticlesOf } from '#service/areas/support/setup-records.ts';
import { changeTicket, type DeskContext } from '#service/areas/support/tickets.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { defineJob } from '#service/jobs/job.ts';
import { sayingIn } from '#service/records/assistant-help.ts';

const SURE_SCORE = 0.6;
const ANSWERS_AFTER_MS = 1500;

/** No language model answers here: an AI Employee quotes a help article, or hands over. */
export const aiAnswering = defineJob({
  name: 'support/ai-answer',
  run(company, { id }: { id: string }) {
    const conversation = conversationsOf(company).find(id);
    if (!conversation?.assignee?.id || !conversation.waitingSince) return;

    const { assignee, ticketId, waitingSince } = conversation;
    const author = {
      kind: 'ai_agent',
      name: assignee.name,
      userId: null,
      agentId: conversation.assignee.id,
    } as const;
    const ai: DeskContext = { ...company, author };
    const question = questionIn(ai, id);
    const answer = articleAnswering(ai, question);
    if (!answer) noteGap(ai, question);
    // Who asks again was not helped by it.
    else if (messagesOf(ai).count({ conversationId: id, body: answer }) === 0) {
      return void addMessage(ai, id, { body: answer });
    }

    const say = sayingIn(languageOf(question));
    const body = say(
      'I am passing this to a colleague, who will answer here.',
      'أحوّل سؤالك إلى أحد الزملاء، وسيرد عليك هنا.',
    );
    addMessage(ai, id, { body });
    addMessage(ai, id, { kind: 'note', body: `🤖 AI handoff\n${question}` });
    // The customer still waits for their answer.
    conversationsOf(ai).update(id, { waitingSince });
    const ticket = changeTicket(ai, ticketsOf(ai).get(ticketId), { assignee: null });
    if (assignAutomatically(ai, id) === 'assigned') return;
    tellAgents(ai, 'new', ticket, agentsOf(ai, ticket));
  },
});

/** For a customer whom an AI Employee has: nobody else answers them. */
export function awaitAiAnswer(company: CompanyContext, id: string): void {
  if (conversationsOf(company).get(id).aiState === 'active')
    aiAnswering.schedule(company, { id }, { inMs: ANSWERS_AFTER_MS, key: id });
}

/** What the customer wrote last; a colleague may have left notes since. */
function questionIn(desk: DeskContext, conversationId: string): string {
  const latest = { orderBy: 'sentAt', descending: true, limit: 1 } as const;
  return messagesOf(desk).where({ conversationId, direction: 'inbound' }, latest)[0]?.body ?? '';
}

function articleAnswering(desk: DeskContext, question: string): string | undefined {
  const [best] = matchArticles(desk, question);
  return best && best.score >= SURE_SCORE ? helpArticlesOf(desk).get(best.id).body : undefined;
}
