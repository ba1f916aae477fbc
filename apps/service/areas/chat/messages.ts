import { randomUUID } from 'node:crypto';
import { claimFiles } from '#service/areas/chat/rules/chat-files.ts';
import {
  clearNotifications,
  notifyOfMessage,
} from '#service/areas/chat/rules/chat-notifications.ts';
import { findMember, personHasLeft } from '#service/directory/members.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { conflict, notFound } from '#service/frame/refusals.ts';
import { tellChanged } from './chat-events.ts';
import { mayChat } from './chat-people.ts';
import {
  type Chatter,
  isMuted,
  messagesOf,
  type NewMessage,
  pairId,
  type StoredMessage,
  seatsOf,
} from './chat-records.ts';
import { newestTimeIn, type Place } from './conversations.ts';

/** A message of another conversation is not found, whoever asks. */
export function messageIn(chatter: Chatter, { conversation }: Place, id: string): StoredMessage {
  const message = messagesOf(chatter).get(id);
  if (message.conversationId !== conversation.id) throw notFound();
  return message;
}

/** Sent again under the same client id, it is the first one that is answered. */
export function postMessage(sender: Chatter, place: Place, input: NewMessage): StoredMessage {
  const { clientId, body, poll, priority = 'normal', mentions = [], replyToId } = input;
  const conversationId = place.conversation.id;
  const [first] = messagesOf(sender).where({ senderId: sender.account.id, clientId });
  if (first?.conversationId === conversationId) return first;
  if (first) throw conflict('CLIENT_ID_TAKEN', 'This message was sent to another chat.');

  const root = input.threadRootId ? threadRootOf(sender, place, input.threadRootId) : undefined;
  const message = addMessage(sender, place, {
    clientId,
    body,
    priority,
    inTimeline: !root || input.alsoInChannel === true,
    threadRootId: root?.id ?? null,
    replyToId: replyToId ? messageIn(sender, place, replyToId).id : null,
    attachments: claimFiles(sender, conversationId, input.attachments),
    mentions: [...new Set(mentions)].filter((id) =>
      seatsOf(sender).find(pairId(conversationId, id)),
    ),
    poll: poll ? { ...poll, votes: [] } : null,
  });
  if (root) {
    const repliers = [...root.repliers, message.senderId];
    messagesOf(sender).save({ ...root, repliers, lastReplyAt: message.sentAt });
  }
  notifyOfMessage(sender, place, message, { mentionsAll: input.mentionAll === true, root });
  return message;
}

/** What is written to one colleague alone is read by nobody once they have left, or may not chat. */
function demandReader(sender: Chatter, { conversation: { id, kind } }: Place): void {
  if (kind !== 'direct') return;
  const other = seatsOf(sender)
    .where({ conversationId: id })
    .find(({ personId }) => personId !== sender.account.id);
  if (other?.visitorName !== null || mayChat(sender, other.personId)) return;
  if (!findMember(sender, other.personId)) throw personHasLeft();
  throw conflict('PERSON_WITHOUT_CHAT', 'This person may not use chats.');
}

export function addMessage(
  sender: Chatter,
  place: Place,
  content: Partial<StoredMessage>,
): StoredMessage {
  demandReader(sender, place);
  const { conversation, seat } = place;
  const afterNewest = Date.parse(newestTimeIn(sender, conversation.id) ?? '') + 1 || 0;
  const message = messagesOf(sender).save({
    id: randomUUID(),
    conversationId: conversation.id,
    senderId: seat.personId,
    visitorName: seat.visitorName,
    clientId: randomUUID(),
    sentAt: new Date(Math.max(sender.clock.now(), afterNewest)).toISOString(),
    ...NO_CONTENT,
    inTimeline: true,
    threadRootId: null,
    repliers: [],
    lastReplyAt: null,
    deletedAt: null,
    deletedAs: null,
    ...content,
  });
  if (conversation.kind === 'direct') bringBack(sender, conversation.id);
  // Whoever writes is online.
  const people = [seat.personId];
  tellChanged(sender, conversation.id, { messageId: message.threadRootId, people });
  return message;
}

/** Archiving tidies a list. Somebody who writes again is heard all the same, unless they are muted. */
function bringBack(company: CompanyContext, conversationId: string): void {
  for (const seat of seatsOf(company).where({ conversationId })) {
    const isHeard = seat.archivedAt && !isMuted(company, seat);
    if (isHeard) seatsOf(company).save({ ...seat, archivedAt: null });
  }
}

/** All that a deleted message loses. */
export const NO_CONTENT = {
  body: '',
  replyToId: null,
  attachments: [],
  mentions: [],
  priority: 'normal',
  poll: null,
  forwardedFrom: null,
  forwardedFromId: undefined,
  reactions: [],
  ackedBy: [],
  pinned: false,
  editedAt: null,
} satisfies Partial<StoredMessage>;

/** In a crowd all read the same message at once: told to each other, that would be millions of news. */
const MOST_TOLD_OF_READING = 100;

/** Silent when nothing is new: every event makes pages load, and loading makes them read. */
export function markRead(reader: Chatter, { conversation, seat }: Place): void {
  const newest = newestTimeIn(reader, conversation.id);
  if (!newest || (seat.unreadAfter >= newest && seat.seenUntil === newest)) return;
  seatsOf(reader).save({ ...seat, unreadAfter: newest, seenUntil: newest });
  clearNotifications(reader, conversation.id);
  const people = [seat.personId];
  const isCrowd = seatsOf(reader).count({ conversationId: conversation.id }) > MOST_TOLD_OF_READING;
  tellChanged(reader, conversation.id, { people, only: isCrowd ? people : undefined });
}

/** Threads have one level: a reply to a reply joins the same thread. */
function threadRootOf(sender: Chatter, place: Place, id: string): StoredMessage {
  const { threadRootId } = messageIn(sender, place, id);
  return messageIn(sender, place, threadRootId ?? id);
}
