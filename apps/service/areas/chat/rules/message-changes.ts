import { tellChanged } from '#service/areas/chat/chat-events.ts';
import { Roster } from '#service/areas/chat/chat-people.ts';
import {
  bookmarksOf,
  type Chatter,
  messagesOf,
  type StoredMessage,
} from '#service/areas/chat/chat-records.ts';
import { canManage, type Place } from '#service/areas/chat/conversations.ts';
import { senderOf } from '#service/areas/chat/message-views.ts';
import { addMessage, NO_CONTENT } from '#service/areas/chat/messages.ts';
import { meetingPolicyOf } from '#service/areas/meetings/policy.ts';
import { DAY_MS, MINUTE_MS, timestamp } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { forbidden, invalid } from '#service/frame/refusals.ts';
import { copyAttachment, removeFile } from './chat-files.ts';
import { withdrawNotifications } from './chat-notifications.ts';
import { removeBookmark } from './later.ts';

/** With some grace: the page offers it for 15 minutes, and waits for an "Undo" before it asks. */
const DELETABLE_FOR_MS = 15 * MINUTE_MS + 10_000;

type Changes = Partial<StoredMessage>;

export function changeMessage(
  company: CompanyContext,
  message: StoredMessage,
  changes: Changes,
): StoredMessage {
  tellChanged(company, message.conversationId, { messageId: message.id });
  return messagesOf(company).save({ ...message, ...changes });
}

export function edited(editor: Chatter, { senderId, poll }: StoredMessage, body: string): Changes {
  if (senderId !== editor.account.id || poll) throw forbidden('You can edit only your own text.');
  return { body, editedAt: timestamp(editor.clock) };
}

export function reacted(
  { reactions }: StoredMessage,
  personId: string,
  emoji: string,
  isGiven: boolean,
): Changes {
  const isThis = (given: (typeof reactions)[number]) =>
    given.emoji === emoji && given.personId === personId;
  if (!isGiven) return { reactions: reactions.filter((given) => !isThis(given)) };
  return reactions.some(isThis) ? {} : { reactions: [...reactions, { emoji, personId }] };
}

export function voted({ poll }: StoredMessage, personId: string, picked: number[]): Changes {
  const options = [...new Set(picked)];
  if (!poll) throw invalid('This message is not a poll.');
  if (options.some((index) => index >= poll.options.length))
    throw invalid('The poll has no such option.');
  if (options.length > 1 && !poll.multiple) throw invalid('This poll allows one choice.');
  const others = poll.votes.filter((vote) => vote.personId !== personId);
  return {
    poll: { ...poll, votes: options.length > 0 ? [...others, { personId, options }] : others },
  };
}

export function acknowledged(
  { priority, senderId, ackedBy }: StoredMessage,
  personId: string,
): Changes {
  if (priority !== 'urgent' || senderId === personId) throw invalid('There is nothing to confirm.');
  return { ackedBy: [...new Set([...ackedBy, personId])] };
}

/** It keeps its place and its thread, and nothing of what it said. */
export function deleteMessage(
  chatter: Chatter,
  place: Place,
  message: StoredMessage,
): StoredMessage {
  if (message.deletedAt) return message;
  const isOwn = message.senderId === chatter.account.id;
  const isFresh = chatter.clock.now() - Date.parse(message.sentAt) < DELETABLE_FOR_MS;
  if (!(isOwn && isFresh) && !canManage(chatter, place)) {
    throw forbidden('You can delete only your own messages, within 15 minutes.');
  }
  removeTraces(chatter, message);
  const deletedAs = isOwn ? 'sender' : 'moderator';
  return changeMessage(chatter, message, {
    ...NO_CONTENT,
    deletedAt: timestamp(chatter.clock),
    deletedAs,
  });
}

/** A poll begins afresh. Mentions, priority and the quote stay behind. */
export function forwardMessage(sender: Chatter, message: StoredMessage, to: Place): StoredMessage {
  const { body, poll, attachments, forwardedFrom } = message;
  return addMessage(sender, to, {
    body,
    poll: poll && { ...poll, votes: [] },
    attachments: attachments.map((one) => copyAttachment(sender, one, to.conversation.id)),
    forwardedFrom: forwardedFrom ?? senderOf(message, new Roster(sender)).name,
  });
}

export function removeExpiredMessages(company: CompanyContext): void {
  const days = meetingPolicyOf(company).chatRetentionDays;
  if (days === null) return;
  const sentAt = { below: timestamp(company.clock, -days * DAY_MS) };
  for (const message of messagesOf(company).where({ sentAt })) {
    removeTraces(company, message);
    messagesOf(company).remove(message.id);
  }
}

function removeTraces(company: CompanyContext, message: StoredMessage): void {
  for (const { fileId } of message.attachments) removeFile(company, fileId);
  for (const { id } of bookmarksOf(company).where({ messageId: message.id }))
    removeBookmark(company, id);
  withdrawNotifications(company, message);
}
