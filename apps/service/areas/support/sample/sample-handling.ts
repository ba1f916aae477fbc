/*
 * Adds two situations that the plain stories lack: a conversation answered by an AI employee, and
 * outbound replies whose delivery failed. It relies on the invoice conversation having been played
 * and on the AI employee being there already. The showroom question is played as a story with a
 * customer line only, and the answer is then added in the AI's name.
 */
import { aiEmployeesOf } from '#service/areas/assistant/ai-employees.ts';
import { aiHandlerFor } from '#service/areas/support/agents/ai-employees.ts';
import { conversationsOf, messagesOf, ticketsOf } from '#service/areas/support/desk-records.ts';
import { addMessage } from '#service/areas/support/new-messages.ts';
import { changeTicket, type DeskContext } from '#service/areas/support/tickets.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { sampleId } from '#service/sample/ids.ts';
import { playStory } from './sample-conversations.ts';
import { supportId } from './sample-setup.ts';

/** An AI Employee at work, and a reply that did not arrive. */
export function addSampleHandling(company: CompanyContext): void {
  addAiConversation(company);
  const conversationId = supportId('conversation invoice');
  // The kind leaves out the internal note in the same conversation, which was never sent to the
  // customer.
  const replies = messagesOf(company).where({
    conversationId,
    kind: 'message',
    direction: 'outbound',
  });
  for (const { id } of replies) {
    messagesOf(company).update(id, {
      delivery: { status: 'failed', retryable: true, errorMessage: 'The mail server was busy.' },
    });
  }
}

function addAiConversation(company: CompanyContext): void {
  const { id: agentId, name } = aiEmployeesOf(company).get(sampleId('ai noor'));
  const id = supportId('conversation showroom');
  playStory(company, id, {
    channel: 'web',
    from: { handle: 'browser-tom', displayName: 'Tom Becker' },
    subject: 'Opening hours of the showroom',
    lines: [[1, 'customer', 'Is the showroom open on Friday?']],
  });
  const conversation = conversationsOf(company).get(id);
  // Needs the stored conversation, so the question has to be played before the handler can be
  // made.
  const assignee = aiHandlerFor(company, agentId, conversation);
  // Keeps the company's own clock, so the answer comes at the present, one minute after the
  // question.
  const ai: DeskContext = {
    ...company,
    isReplay: true,
    author: { kind: 'ai_agent', name, userId: null, agentId },
  };
  changeTicket(ai, ticketsOf(ai).get(conversation.ticketId), { assignee }, { source: 'auto' });
  addMessage(ai, id, { body: 'Yes, on Fridays from 9:00 to 12:30.', delivery: { status: 'read' } });
}
