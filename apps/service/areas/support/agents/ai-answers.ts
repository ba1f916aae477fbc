import { addMessage } from '#service/areas/support/conversations.ts';
import { agentsOf, tellAgents } from '#service/areas/support/desk-notices.ts';
import { conversationsOf, messagesOf, ticketsOf } from '#service/areas/support/desk-records.ts';
import { matchArticles } from '#service/areas/support/knowledge/articles.ts';
import { noteGap } from '#service/areas/support/knowledge/gaps.ts';
import { languageOf } from '#service/areas/support/knowledge/wording.ts';
import { assignAutomatically } from '#service/areas/support/routing/assignment.ts';
import { helpArticlesOf } from '#service/areas/support/setup-records.ts';
import { changeTicket, type DeskContext } from '#service/areas/support/tickets.ts';
import { defineJob } from '#service/jobs/job.ts';
import { sayingIn } from '#service/records/assistant-help.ts';

const SURE_SCORE = 0.6;

/** No language model answers here: an AI Employee quotes a help article, or hands over. */
export const aiAnswering = defineJob({
  name: 'support/ai-answer',
  run(company, { id }: { id: string }) {
    const conversation = conversationsOf(company).find(id);
    if (!conversation?.assignee?.id || !conversation.waitingSince) return;

    const { assignee, preview, ticketId, waitingSince } = conversation;
    const author = {
      kind: 'ai_agent',
      name: assignee.name,
      userId: null,
      agentId: conversation.assignee.id,
    } as const;
    const ai: DeskContext = { ...company, author };
    const answer = articleAnswering(ai, preview);
    if (!answer) noteGap(ai, preview);
    // Who asks again was not helped by it.
    else if (messagesOf(ai).count({ conversationId: id, body: answer }) === 0) {
      return void addMessage(ai, id, { body: answer });
    }

    const say = sayingIn(languageOf(preview));
    const body = say(
      'I am passing this to a colleague, who will answer here.',
      'أحوّل سؤالك إلى أحد الزملاء، وسيرد عليك هنا.',
    );
    addMessage(ai, id, { body });
    addMessage(ai, id, { kind: 'note', body: `🤖 AI handoff\n${preview}` });
    // The customer still waits for their answer.
    conversationsOf(ai).update(id, { waitingSince });
    const ticket = changeTicket(ai, ticketsOf(ai).get(ticketId), { assignee: null });
    if (assignAutomatically(ai, id) === 'assigned') return;
    tellAgents(ai, 'new', ticket, agentsOf(ai, ticket));
  },
});

function articleAnswering(desk: DeskContext, question: string): string | undefined {
  const [best] = matchArticles(desk, question);
  return best && best.score >= SURE_SCORE ? helpArticlesOf(desk).get(best.id).body : undefined;
}
