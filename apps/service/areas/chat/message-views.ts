/*
 * Turns stored messages into what one reader is shown. messagePage lets storedPage choose the
 * messages, from the timeline or from a single thread, and messagesFor then dresses each of them
 * with names, quotes, reactions and polls. One Roster supplies the names for a whole page. The
 * result belongs to its reader, as several fields depend on who asks.
 */
import type {
  ChatMessage,
  ChatReaction,
  MessagePage,
  MessagePoll,
} from '#contracts/communications/chat.ts';
import type { PageQuery } from '#contracts/communications/chat-calls.ts';
import { Roster } from './chat-people.ts';
import {
  bookmarksOf,
  type Chatter,
  gistOf,
  messagesOf,
  NEWEST_FIRST,
  OLDEST_FIRST,
  pairId,
  type StoredMessage,
  type StoredPoll,
} from './chat-records.ts';
import type { Place } from './conversations.ts';
import { messageIn } from './messages.ts';

/** Oldest first; a thread's page begins with its root. */
export function messagePage(reader: Chatter, place: Place, query: PageQuery): MessagePage {
  const { messages, nextCursor } = storedPage(reader, place, query);
  return { items: messagesFor(reader, messages), nextCursor };
}

/**
 * The roster is made once and handed down, so the messages of a page do not each build their own.
 */
export function messagesFor(reader: Chatter, messages: readonly StoredMessage[]): ChatMessage[] {
  const roster = new Roster(reader);
  return messages.map((message) => messageFor(reader, message, roster));
}

/**
 * Never hand one reader's result to another: clientId, saved, remindAt and each "mine" are worked
 * out for this reader.
 */
export function messageFor(
  reader: Chatter,
  message: StoredMessage,
  roster = new Roster(reader),
): ChatMessage {
  const readerId = reader.account.id;
  const { id, priority, ackedBy, poll, forwardedFrom, forwardedFromId, repliers } = message;
  const bookmark = bookmarksOf(reader).find(pairId(id, readerId));
  // roster.nameOf is passed on without its object, here and below, so it has to work without a
  // receiver.
  const acks = {
    mine: ackedBy.includes(readerId),
    count: ackedBy.length,
    names: ackedBy.map(roster.nameOf),
  };
  // repliers holds one entry for each reply. Two replies by one person give a replyCount of 2 but
  // a single entry in threadPeople.
  return {
    id,
    conversationId: message.conversationId,
    body: message.body,
    ...senderOf(message, roster),
    clientId: message.senderId === readerId ? message.clientId : null,
    sentAt: message.sentAt,
    attachments: message.attachments,
    reactions: reactionsOf(message, readerId, roster),
    replyTo: quoteOf(reader, message.replyToId, roster),
    editedAt: message.editedAt,
    deletedAt: message.deletedAt,
    deletedAs: message.deletedAs,
    threadRootId: message.threadRootId,
    replyCount: repliers.length,
    lastReplyAt: message.lastReplyAt,
    threadPeople: [...new Set(repliers)].map((userId) => ({ userId, name: roster.nameOf(userId) })),
    mentions: message.mentions,
    priority,
    acks: priority === 'urgent' ? acks : null,
    poll: poll && pollOf(poll, readerId, roster),
    forwarded:
      forwardedFrom === null
        ? null
        : { name: forwardedFromId ? roster.nameOf(forwardedFromId) : forwardedFrom },
    pinned: message.pinned,
    saved: bookmark !== undefined,
    remindAt: bookmark?.remindAt ?? null,
  };
}

/**
 * A visitor has a name but no user id, so clients cannot look one up.
 */
export function senderOf({ senderId, visitorName }: StoredMessage, roster: Roster) {
  if (visitorName !== null) return { name: visitorName, senderUserId: null };
  return { name: roster.nameOf(senderId), senderUserId: senderId };
}

function storedPage(reader: Chatter, place: Place, { limit, before, around, thread }: PageQuery) {
  const all = messagesOf(reader);
  if (thread) {
    const root = messageIn(reader, place, thread);
    // The root takes one place of the limit: a limit of 4 gives the root and the 3 newest replies,
    // turned round to run oldest first.
    const replies = all.where({ threadRootId: root.id }, { ...NEWEST_FIRST, limit });
    return { messages: [root, ...replies.slice(0, limit - 1).reverse()], nextCursor: null };
  }
  const timeline = { conversationId: place.conversation.id, inTimeline: true };
  const middle = around && timelineTimeOf(reader, messageIn(reader, place, around));
  // The half from the middle onwards includes the message asked for. With messages a to g, a limit
  // of 3 around c takes c and d here, and b comes from the earlier half.
  const later = middle
    ? all.where(
        { ...timeline, sentAt: { from: middle } },
        { ...OLDEST_FIRST, limit: Math.ceil(limit / 2) },
      )
    : [];
  // Near the end of the chat the later half is short, and the earlier one fills the page: at the
  // very last message a limit of 4 leaves room for 3.
  const room = limit - later.length;
  // One more than fits is read, only to learn whether anything older exists. It is cut off again,
  // and the cursor is the time of the oldest message shown. As "below" leaves that time out, the
  // next page repeats nothing, provided that no two messages of a timeline share a sentAt.
  const earlier = all.where(
    { ...timeline, sentAt: { below: middle || before } },
    { ...NEWEST_FIRST, limit: room + 1 },
  );
  const messages = [...earlier.slice(0, room).reverse(), ...later];
  return { messages, nextCursor: earlier.length > room ? (messages[0]?.sentAt ?? null) : null };
}

/** A reply that stays in its thread is found at its root. */
function timelineTimeOf(
  reader: Chatter,
  { inTimeline, threadRootId, sentAt }: StoredMessage,
): string {
  // If the root is not stored, the reply's own time has to do.
  return inTimeline ? sentAt : (messagesOf(reader).find(threadRootId ?? '')?.sentAt ?? sentAt);
}

function quoteOf(reader: Chatter, id: string | null, roster: Roster) {
  if (!id) return null;
  const quoted = messagesOf(reader).find(id);
  // The quoted message may be gone from the store altogether. The reader then gets an empty quote
  // marked as deleted, whereas null means that nothing was quoted.
  if (!quoted) return { id, name: '', body: '', deleted: true };
  const { name } = senderOf(quoted, roster);
  return { id, name, body: gistOf(quoted), deleted: quoted.deletedAt !== null };
}

function reactionsOf(
  { reactions }: StoredMessage,
  readerId: string,
  roster: Roster,
): ChatReaction[] {
  // A Set keeps the order of insertion, so emojis appear in the order of their first use.
  return [...new Set(reactions.map(({ emoji }) => emoji))].map((emoji) => {
    const people = reactions
      .filter((given) => given.emoji === emoji)
      .map(({ personId }) => personId);
    return {
      emoji,
      count: people.length,
      mine: people.includes(readerId),
      names: people.map(roster.nameOf),
    };
  });
}

/**
 * The rest of the stored poll is passed on as it is, so a field added to StoredPoll reaches
 * readers unless it is taken out here, as votes is.
 */
function pollOf(
  { options, votes, ...poll }: StoredPoll,
  readerId: string,
  roster: Roster,
): MessagePoll {
  const optionOf = (text: string, index: number) => {
    // Votes name options by their index, so the order of a poll's options must not change once
    // somebody has voted.
    const people = votes
      .filter((vote) => vote.options.includes(index))
      .map(({ personId }) => personId);
    // Anonymity hides the names only; the count and the reader's own mark stay.
    const voters = poll.anonymous ? [] : people.map(roster.nameOf);
    return { text, votes: people.length, mine: people.includes(readerId), voters };
  };
  // Counts people, not ticks: somebody who chose two options adds one here and one to each option.
  return { ...poll, options: options.map(optionOf), voters: votes.length };
}
