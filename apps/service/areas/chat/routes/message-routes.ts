/*
 * Serves the calls on the messages of a conversation. Each address is resolved in two steps:
 * placeIn checks that the caller takes part, and messageIn that the message belongs to that
 * conversation. Most changes go through one helper, which takes a function from the present
 * message to the fields that should differ. Answers are views made for the caller, never the
 * stored records.
 */
import { CHAT_CALLS } from '#contracts/communications/chat-calls.ts';
import { tellChanged } from '#service/areas/chat/chat-events.ts';
import {
  type Chatter,
  inUtc,
  messagesOf,
  pairId,
  type StoredMessage,
} from '#service/areas/chat/chat-records.ts';
import { placeIn } from '#service/areas/chat/conversations.ts';
import { messageFor, messagePage, messagesFor } from '#service/areas/chat/message-views.ts';
import { messageIn, postMessage } from '#service/areas/chat/messages.ts';
import { clearNotifications, quoteAnew } from '#service/areas/chat/rules/chat-notifications.ts';
import { deleteMessage } from '#service/areas/chat/rules/deleting-messages.ts';
import {
  acknowledged,
  changeMessage,
  edited,
  forwardMessage,
  reacted,
  voted,
} from '#service/areas/chat/rules/message-changes.ts';
import { removeBookmark, saveBookmark } from '#service/areas/chat/rules/saved-messages.ts';
import type { AreaHost } from '#service/frame/area.ts';
import { conflict } from '#service/frame/refusals.ts';
import { serving } from '#service/frame/serving.ts';
import { reads, writes } from './guards.ts';

const MESSAGES = 'communications/conversations/:id/messages';
const MESSAGE = `${MESSAGES}/:messageId`;

interface Address {
  id: string;
  messageId: string;
}

export function serveMessages({ company }: AreaHost): void {
  const serve = serving(company, CHAT_CALLS);

  serve(`GET ${MESSAGES}`, reads, (c, { id, input }) => {
    const page = messagePage(c.var, placeIn(c.var, id), input);
    // Opening a thread counts as reading it. This comes after the page is built, so a request that
    // is refused clears nothing.
    if (input.thread) clearNotifications(c.var, id, input.thread);
    return page;
  });

  // A repeated post with the same client id is answered with the message that was stored first.
  serve(`POST ${MESSAGES}`, writes, (c, { id, input }) =>
    messageFor(c.var, postMessage(c.var, placeIn(c.var, id), input)),
  );

  serve('GET communications/conversations/:id/pins', reads, (c, { id }) => {
    const conversationId = placeIn(c.var, id).conversation.id;
    return messagesFor(c.var, messagesOf(c.var).where({ conversationId, pinned: true }).reverse());
  });

  serve(`DELETE ${MESSAGE}`, writes, (c, { id, messageId }) => {
    const place = placeIn(c.var, id);
    // Looked up without the check for deleted messages that the changes below go through.
    return messageFor(c.var, deleteMessage(c.var, place, messageIn(c.var, place, messageId)));
  });

  // The caller needs a place in both conversations. The source is checked first, so a deleted
  // message is refused before the target is even looked up.
  serve(`POST ${MESSAGE}/forward`, writes, (c, at) =>
    messageFor(
      c.var,
      forwardMessage(c.var, standingMessage(c.var, at), placeIn(c.var, at.input.to)),
    ),
  );

  serve(`PATCH ${MESSAGE}`, writes, (c, at) => {
    const answer = change(c.var, at, (message) => edited(c.var, message, at.input.body));
    // Read again, because quotes in notifications need the new text and the message held before
    // the change has the old one.
    quoteAnew(c.var, messagesOf(c.var).get(at.messageId));
    return answer;
  });

  serve(`POST ${MESSAGE}/vote`, writes, (c, at) =>
    change(c.var, at, (message) => voted(message, c.var.account.id, at.input.options)),
  );

  // Asks only for the right to read, so people who may not write can still confirm that they have
  // seen a message.
  serve(`POST ${MESSAGE}/ack`, reads, (c, at) =>
    change(c.var, at, (message) => acknowledged(message, c.var.account.id)),
  );

  // The two methods differ only in the direction: POST sets a pin or a reaction and DELETE takes
  // it back.
  for (const method of ['POST', 'DELETE'] as const) {
    const isOn = method === 'POST';
    serve(`${method} ${MESSAGE}/pin`, writes, (c, at) =>
      change(c.var, at, () => ({ pinned: isOn })),
    );
    serve(`${method} ${MESSAGE}/reactions`, writes, (c, at) =>
      change(c.var, at, (message) => reacted(message, c.var.account.id, at.input.emoji, isOn)),
    );
  }

  serve(`POST ${MESSAGE}/save`, reads, (c, at) => {
    // A deleted message cannot be saved, but the call below still removes a bookmark from one that
    // was deleted since.
    const message = standingMessage(c.var, at);
    saveBookmark(c.var, message, inUtc(at.input.remindAt));
    return afterBookmark(c.var, message);
  });

  serve(`DELETE ${MESSAGE}/save`, reads, (c, { id, messageId }) => {
    const message = messageIn(c.var, placeIn(c.var, id), messageId);
    // The message comes first in this key and the person second, so it can name only the caller's
    // own bookmark.
    removeBookmark(c.var, pairId(messageId, c.var.account.id));
    return afterBookmark(c.var, message);
  });
}

function standingMessage(chatter: Chatter, { id, messageId }: Address): StoredMessage {
  // Membership first, then the message, then whether it still stands: an outsider gets "not found"
  // and does not learn that something was deleted.
  const message = messageIn(chatter, placeIn(chatter, id), messageId);
  if (message.deletedAt) throw conflict('MESSAGE_DELETED', 'This message was deleted.');
  return message;
}

/**
 * The decision is made on the message just read and returns only the fields to change. It runs
 * after the checks, so it can count on a message that is not deleted.
 */
function change(
  chatter: Chatter,
  at: Address,
  decide: (message: StoredMessage) => Partial<StoredMessage>,
) {
  const message = standingMessage(chatter, at);
  return messageFor(chatter, changeMessage(chatter, message, decide(message)));
}

function afterBookmark(reader: Chatter, message: StoredMessage) {
  // A bookmark is private, so only the reader's own pages are told. The other participants hear
  // nothing of it.
  tellChanged(reader, message.conversationId, { messageId: message.id, only: [reader.account.id] });
  return messageFor(reader, message);
}
