import { addMessage } from '#service/areas/support/conversations.ts';
import { agentsOf, tellAgents } from '#service/areas/support/desk-notices.ts';
import { conversationsOf, ticketsOf } from '#service/areas/support/desk-records.ts';
import { changeTicket, type DeskContext } from '#service/areas/support/tickets.ts';
import { defineJob } from '#service/jobs/job.ts';
import { sayingIn } from '#service/records/assistant-help.ts';

/** No language model answers here: an AI Employee says so much, and hands over to the team. */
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
    const say = sayingIn(/\p{Script=Arabic}/u.test(preview) ? 'ar' : 'en');
    const body = say(
      'I am passing this to a colleague, who will answer here.',
      'أحوّل سؤالك إلى أحد الزملاء، وسيرد عليك هنا.',
    );
    addMessage(ai, id, { body });
    addMessage(ai, id, { kind: 'note', body: `🤖 AI handoff\n${preview}` });
    // The customer still waits for their answer.
    conversationsOf(ai).update(id, { waitingSince });
    const ticket = changeTicket(ai, ticketsOf(ai).get(ticketId), { assignee: null });
    tellAgents(ai, 'new', ticket, agentsOf(ai, ticket));
  },
});
