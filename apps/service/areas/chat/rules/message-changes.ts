/*
 * Works out and stores changes to messages that were already sent. `edited`, `reacted`, `voted`
 * and `acknowledged` check one request against the message and return the fields to change,
 * without saving them. `changeMessage` takes such fields, tells the conversation and stores the
 * merged message. Forwarding stands apart: it adds a new message with its own copies of the files,
 * and then notifies the readers.
 */
import { EDITABLE_FOR_MS } from '#rules/communications/edit-and-delete-rules.ts';
import { tellChanged } from '#service/areas/chat/chat-events.ts';
import { Roster } from '#service/areas/chat/chat-people.ts';
import { type Chatter, messagesOf, type StoredMessage } from '#service/areas/chat/chat-records.ts';
import type { Place } from '#service/areas/chat/conversations.ts';
import { senderOf } from '#service/areas/chat/message-views.ts';
import { addMessage } from '#service/areas/chat/messages.ts';
import { HOUR_MS, timestamp } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { forbidden, invalid } from '#service/frame/refusals.ts';
import { copyAttachment } from './chat-files.ts';
import { notifyOfMessage } from './chat-notifications.ts';

/** Whoever began in time may finish writing. */
const GRACE_MS = HOUR_MS;

/**
 * Fields left out keep their value, so an empty object changes nothing.
 */
type Changes = Partial<StoredMessage>;

/**
 * The changes are laid over the message as it was passed in, so callers should pass a fresh one.
 */
export function changeMessage(
  company: CompanyContext,
  message: StoredMessage,
  changes: Changes,
): StoredMessage {
  tellChanged(company, message.conversationId, { messageId: message.id });
  return messagesOf(company).save({ ...message, ...changes });
}

/**
 * Polls cannot be edited, even by their sender. The limit is the editing time plus the grace hour,
 * and a request at exactly that moment is too late.
 */
export function edited(
  editor: Chatter,
  { senderId, poll, sentAt }: StoredMessage,
  body: string,
): Changes {
  if (senderId !== editor.account.id || poll) throw forbidden('You can edit only your own text.');
  if (editor.clock.now() - Date.parse(sentAt) >= EDITABLE_FOR_MS + GRACE_MS)
    throw forbidden('You can edit a message for 24 hours.');
  return { body, editedAt: timestamp(editor.clock) };
}

export function reacted(
  { reactions }: StoredMessage,
  personId: string,
  emoji: string,
  isGiven: boolean,
): Changes {
  // A reaction is known by its emoji and person together, so one person may give several different
  // ones.
  const isThis = (given: (typeof reactions)[number]) =>
    given.emoji === emoji && given.personId === personId;
  if (!isGiven) return { reactions: reactions.filter((given) => !isThis(given)) };
  // Giving the same reaction again adds no second entry.
  return reactions.some(isThis) ? {} : { reactions: [...reactions, { emoji, personId }] };
}

export function voted({ poll }: StoredMessage, personId: string, picked: number[]): Changes {
  // Repeated picks are merged before they are counted: [1, 1] becomes [1] and passes in a poll
  // with one choice.
  const options = [...new Set(picked)];
  if (!poll) throw invalid('This message is not a poll.');
  if (options.some((index) => index >= poll.options.length))
    throw invalid('The poll has no such option.');
  if (options.length > 1 && !poll.multiple) throw invalid('This poll allows one choice.');
  // A new vote replaces the person's earlier one. An empty pick takes the vote back.
  const others = poll.votes.filter((vote) => vote.personId !== personId);
  return {
    poll: { ...poll, votes: options.length > 0 ? [...others, { personId, options }] : others },
  };
}

/**
 * Senders cannot confirm their own message. Confirming twice leaves one entry, thanks to the set.
 */
export function acknowledged(
  { priority, senderId, ackedBy }: StoredMessage,
  personId: string,
): Changes {
  if (priority !== 'urgent' || senderId === personId) throw invalid('There is nothing to confirm.');
  return { ackedBy: [...new Set([...ackedBy, personId])] };
}

/** A poll begins afresh. Mentions, priority and the quote stay behind. */
export function forwardMessage(sender: Chatter, message: StoredMessage, to: Place): StoredMessage {
  const { body, poll, attachments } = message;
  // The first writer stays named: when B forwards A's message and C forwards B's, the last one
  // still says that it is from A.
  const writer = senderOf(message, new Roster(sender));
  const forwarded = addMessage(sender, to, {
    body,
    poll: poll && { ...poll, votes: [] },
    attachments: attachments.map((one) => copyAttachment(sender, one, to.conversation.id)),
    forwardedFrom: message.forwardedFrom ?? writer.name,
    forwardedFromId: message.forwardedFrom
      ? message.forwardedFromId
      : (writer.senderUserId ?? undefined),
  });
  notifyOfMessage(sender, to, forwarded, { mentionsAll: false });
  return forwarded;
}
