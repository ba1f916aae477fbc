/*
 * Puts what an agent writes into a conversation: replies, templates, notes and invitations to a
 * live session, and sends failed messages again. The first three open the conversation, look for a
 * message with the same `clientId` and return it if there is one, then check and add the new
 * message. What goes to the customer passes through `answer`, which first makes the agent the
 * assignee if no colleague is; a note does not. Delivery itself happens later, in scheduled steps.
 */
import type { output } from 'zod';
import type { NoteBody, ReplyBody, TemplateBody } from '#contracts/support/conversation-calls.ts';
import type { LiveInvite } from '#contracts/support/conversations.ts';
import { isRichContentSendable } from '#rules/support/rich-content-rules.ts';
import { issueGuestInvite } from '#service/areas/meetings/meeting-guest-links.ts';
import { startSupportSession } from '#service/areas/meetings/support-sessions.ts';
import {
  conversationsOf,
  messagesOf,
  type StoredConversation,
  type StoredMessage,
  ticketsOf,
} from '#service/areas/support/desk-records.ts';
import { addMessage } from '#service/areas/support/new-messages.ts';
import { tellAgents } from '#service/areas/support/notices/desk-notices.ts';
import { tellInThread } from '#service/areas/support/notices/thread-events.ts';
import { templatesOf } from '#service/areas/support/settings/channels/templates.ts';
import { cannedRepliesOf, channelsOf } from '#service/areas/support/setup-records.ts';
import { changeTicket, recordEvent } from '#service/areas/support/tickets.ts';
import type { MemberContext } from '#service/frame/context.ts';
import { conflict, invalid } from '#service/frame/refusals.ts';
import { openConversation } from './abilities.ts';
import { takeConversation } from './assign-and-snooze.ts';
import { attachmentsFor } from './attachments.ts';
import { setDelivery } from './delivery.ts';
import { demandDeliverable } from './reply-window.ts';
import { countUnseen, type Seen } from './unseen-messages.ts';

/** A line that arrived as it was sent is not answered by it. */
export function sendReply(
  agent: MemberContext,
  id: string,
  reply: output<typeof ReplyBody>,
  seen: Seen,
) {
  const { conversation, abilities } = openConversation(agent, id);
  const { body, clientId, attachmentIds, cannedReplyId, content = null } = reply;
  const sent = findSent(agent, id, clientId);
  if (sent) return sent;

  demandDeliverable(abilities);
  if (attachmentIds.length > 0 && !abilities.attachmentsAllowed) {
    throw conflict('ATTACHMENTS_UNSUPPORTED', 'This channel cannot deliver attachments.');
  }
  if (content && !isRichContentSendable(content)) throw invalid('The additions are not valid.');
  const attachments = attachmentsFor(agent, id, attachmentIds);
  // Has to be counted before the reply is added. The result goes with the message and also decides
  // whether the canned reply may change the status.
  const unseen = countUnseen(agent, id, seen);
  const message = answer(agent, conversation, { body, clientId, attachments, content, unseen });
  // Comes after the message. With something unseen, a canned reply that would resolve the ticket
  // still sets priority and tags but leaves the status.
  if (cannedReplyId) applyCannedReply(agent, conversation, cannedReplyId, { mayFinish: !unseen });
  return message;
}

export function sendTemplate(
  agent: MemberContext,
  id: string,
  sending: output<typeof TemplateBody>,
) {
  const { conversation, abilities } = openConversation(agent, id);
  const sent = findSent(agent, id, sending.clientId);
  if (sent) return sent;

  // Once the reply window has closed, a template is the thing that may still be sent, so the check
  // that would refuse a plain reply is skipped.
  if (!abilities.templatesRequired) demandDeliverable(abilities);
  const { name, language, parameters } = sending.template;
  const template = templatesOf(channelsOf(agent).get(conversation.channelId)).find(
    (one) => one.name === name && one.language === language,
  );
  // Covers two cases at once: for an unknown template the left side is undefined, which equals no
  // length, and a known one must get exactly as many parameters as it has places.
  if (template?.parameters !== parameters.length) throw invalid('This is no approved template.');
  // Places count from 1, the list from 0: `Hi {{1}}` with `['Dana']` becomes `Hi Dana`. A place
  // beyond the list becomes empty text.
  const body = template.body.replace(/\{\{(\d+)\}\}/g, (_, place) => parameters[place - 1] ?? '');
  return answer(agent, conversation, { body, clientId: sending.clientId });
}

/**
 * Asks for the `note` ability and not for a deliverable channel, since a note stays inside the
 * desk and can be written when a reply could not.
 */
export function addNote(agent: MemberContext, id: string, note: output<typeof NoteBody>) {
  const { ticketId, mentionedIds } = openConversation(agent, id, 'note').conversation;
  const { body, clientId, attachmentIds, mentions } = note;
  const sent = findSent(agent, id, clientId);
  if (sent) return sent;

  // The conversation collects everybody ever mentioned, each once; this is what the `mentions`
  // view reads. The notice on the next line goes to those named in this note.
  conversationsOf(agent).update(id, { mentionedIds: [...new Set([...mentionedIds, ...mentions])] });
  tellAgents(agent, 'mention', ticketsOf(agent).get(ticketId), mentions);
  const attachments = attachmentsFor(agent, id, attachmentIds);
  // Added directly and not through `answer`, so that a note does not make its writer the assignee.
  return addMessage(agent, id, { kind: 'note', body, clientId, attachments });
}

/** A message that is under way again is left alone, so that two presses send it once. */
export function retryMessage(agent: MemberContext, messageId: string): void {
  const message = messagesOf(agent).get(messageId);
  const { abilities } = openConversation(agent, message.conversationId);
  if (message.delivery.status !== 'failed') return;
  if (!message.delivery.retryable) throw conflict('NOT_RETRYABLE', 'Retrying will not help.');
  demandDeliverable(abilities);
  // Queued again, the message is scheduled for delivery, and as it had failed before,
  // `setDelivery` counts it as an answer again.
  setDelivery(agent, message, { status: 'queued' });
}

export function startLiveSupport(
  agent: MemberContext,
  id: string,
  invited: boolean,
): LiveInvite | null {
  const { conversation, abilities } = openConversation(agent, id);
  // Checked before the session starts, so that an invitation that cannot be delivered leaves no
  // meeting behind. Without an invitation nothing is sent, and the check is not needed.
  if (invited) demandDeliverable(abilities);
  const { id: ticketId, number } = ticketsOf(agent).get(conversation.ticketId);
  const { meeting } = startSupportSession(agent, { title: `#${number}` }, ticketId);
  recordEvent(agent, ticketId, 'live_session_started', { invited });
  tellInThread(agent, id, 'live_session_started');
  if (!invited) return null;

  const invite = issueGuestInvite(agent, meeting);
  const content = { kind: 'live_invite', expiresAt: invite.expiresAt } as const;
  // Carries no `clientId`, so a repeated call is not recognised and starts and sends anew.
  answer(agent, conversation, { body: invite.url, content });
  return invite;
}

/** Asked before any check: what was sent stays sent, even if it could not be sent now. */
function findSent(agent: MemberContext, conversationId: string, clientId: string) {
  // Looks within one conversation, so the same `clientId` elsewhere is another message.
  return messagesOf(agent).where({ conversationId, clientId, direction: 'outbound' }).at(0);
}

/** Who answers a conversation that no colleague has, has it from then on. */
function answer(
  agent: MemberContext,
  conversation: StoredConversation,
  message: Parameters<typeof addMessage>[2],
): StoredMessage {
  // Tests the `userId` and not the assignee, so an assignee without one is replaced. Taking comes
  // first: if it is refused, no message is added.
  if (!conversation.assignee?.userId) takeConversation(agent, conversation.id);
  return addMessage(agent, conversation.id, message);
}

function applyCannedReply(
  agent: MemberContext,
  { ticketId }: StoredConversation,
  id: string,
  { mayFinish }: { mayFinish: boolean },
): void {
  const canned = cannedRepliesOf(agent).find(id);
  // The reply has already been added by now, so a canned reply that is gone or archived is passed
  // over rather than refused.
  if (!canned || canned.archived) return;
  // Read after the reply was added, so that the change starts from the ticket as it is now.
  const ticket = ticketsOf(agent).get(ticketId);
  // An action that the canned reply does not name keeps the ticket's own value; tags are added to
  // those present, without doubles.
  const { priority = ticket.priority, addTags = [] } = canned.actions;
  const status = (mayFinish && canned.actions.status) || ticket.status;
  recordEvent(agent, ticketId, 'macro_applied', { name: canned.name });
  changeTicket(agent, ticket, {
    status,
    priority,
    tags: [...new Set([...ticket.tags, ...addTags])],
  });
}
