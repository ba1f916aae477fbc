/*
 * Puts together a conversation as one reader sees it, from the stored conversation, the reader's
 * own seat, the other seats and the newest message. Nothing is written here; counts, names and
 * marks are worked out at each call. The full list and the single entries sent with live changes
 * share `conversationFor`, so both have the same form.
 */
import {
  type Conversation,
  type ConversationParticipant,
  GENERAL_CHANNEL_KEY,
  type LastMessageSummary,
} from '#contracts/communications/chat.ts';
import { activeAt } from '#rules/communications/conversation-order.ts';
import { meetingPolicyOf } from '#service/areas/meetings/meeting-policy.ts';
import type { MemberContext } from '#service/frame/context.ts';
import { may } from '#service/frame/route.ts';
import { withVersion } from '#service/frame/versions.ts';
import { Roster } from './chat-people.ts';
import {
  type Chatter,
  isMuted,
  messagesOf,
  NEWEST_FIRST,
  pairId,
  type Seat,
  type StoredConversation,
  type StoredMessage,
  seatsOf,
} from './chat-records.ts';
import { canManage, findPlace, type Place, placesOf } from './conversations.ts';
import { senderOf } from './message-views.ts';
import { unreadCountOf } from './unread-count.ts';

/** Latest activity first. */
export function conversationsFor(reader: Chatter): Conversation[] {
  // Shared by the whole list, so a person who sits in ten of the conversations is looked up once.
  const roster = new Roster(reader);
  return placesOf(reader)
    .map((place) => conversationFor(reader, place, roster))
    .sort((one, other) => activeAt(other).localeCompare(activeAt(one)));
}

/** With all its participants, or with those named. */
export function conversationFor(
  reader: Chatter,
  place: Place,
  roster = new Roster(reader),
  personIds?: readonly string[],
): Conversation {
  // This is the reader's seat: unread count, mute, star and archive below are theirs alone.
  const { conversation, seat } = place;
  const { id, kind, visibility, topic, description, createdAt } = conversation;
  // Whoever hides their own reading sees nobody else's.
  const receipts =
    meetingPolicyOf(reader).chatReadReceipts && roster.settingsOf(seat.personId).readReceipts;
  // An id without a seat here is dropped. Leaving `personIds` out means everybody, while an empty
  // list means nobody.
  const seats =
    personIds?.flatMap((personId) => seatsOf(reader).find(pairId(id, personId)) ?? []) ??
    seatsOf(reader).where({ conversationId: id });
  // A direct conversation keeps both people even if one is no member, such as a visitor.
  // Elsewhere, seats for which no member is found are left out.
  const participants = seats
    .filter((one) => kind === 'direct' || roster.isMember(one.personId))
    .map((one) => participantOf(one, roster, receipts));
  return {
    id,
    kind,
    channelKey: channelKeyOf(conversation),
    name: conversationName(reader, conversation, roster),
    visibility,
    topic,
    description,
    version: aboutVersion(conversation),
    participants,
    lastMessage: lastMessageFor(reader, id, roster),
    unreadCount: unreadCountOf(reader, seat),
    lastReadAt: seat.unreadAfter || null,
    mutedUntil: isMuted(reader, seat) ? seat.mutedUntil : null,
    archivedAt: seat.archivedAt,
    starred: seat.starred,
    notifyLevel: seat.notifyLevel,
    canManage: canManage(reader, place),
    pinnedCount: messagesOf(reader).count({ conversationId: id, pinned: true }),
    receipts,
    createdAt,
  };
}

/**
 * Only topic and description go into the version, so a new title or an archiving cannot make an
 * edit of these two look outdated.
 */
export function aboutVersion({ topic, description }: StoredConversation): number {
  return withVersion({ topic, description }).version;
}

/** A direct conversation is called after the other person. */
export function conversationName(
  reader: Chatter,
  { id, kind, title }: StoredConversation,
  roster: Roster,
): string {
  if (kind !== 'direct') return title;
  // Reads the seats unfiltered, so the other person is found even when `participants` was cut down
  // to a few.
  const seats = seatsOf(reader).where({ conversationId: id });
  const other = seats.find(({ personId }) => personId !== reader.account.id);
  return other ? (other.visitorName ?? roster.nameOf(other.personId)) : '';
}

/** For `Area.names`: only to those who sit in it. */
export function conversationNameFor(reader: MemberContext, id: string): string | undefined {
  // Lacking the permission and lacking a seat give the same undefined, so the asker cannot tell
  // which it was.
  const place = may(reader, 'communications.read') ? findPlace(reader, id) : undefined;
  return place && conversationName(reader, place.conversation, new Roster(reader));
}

/**
 * A direct conversation's key is made of two people's ids, so any key but the general channel's is
 * kept back.
 */
export function channelKeyOf({ key }: StoredConversation): string | null {
  return key === GENERAL_CHANNEL_KEY ? key : null;
}

function participantOf(seat: Seat, roster: Roster, receipts: boolean): ConversationParticipant {
  const { personId, role, visitorName, seenUntil } = seat;
  const { userId, ...person } = roster.personOf(personId);
  // Both sides must agree: `receipts` stands for the company's policy and the reader's own
  // setting, and then this person's setting is asked.
  const lastReadAt = receipts && roster.settingsOf(personId).readReceipts ? seenUntil : null;
  // Spread after `person`, so a visitor's own name replaces the one from the roster. A visitor
  // gets no `userId`, since there is no account behind it.
  const identity = visitorName === null ? { userId } : { name: visitorName };
  return { ...person, ...identity, personId, role, lastReadAt };
}

function lastMessageFor(
  reader: Chatter,
  conversationId: string,
  roster: Roster,
): LastMessageSummary | null {
  const newest = { ...NEWEST_FIRST, limit: 1 };
  // Replies that stay in their thread are passed over. A deleted message is not: it remains the
  // last one and is marked as deleted.
  const [last] = messagesOf(reader).where({ conversationId, inTimeline: true }, newest);
  if (!last) return null;
  const { id, body, sentAt, senderId, deletedAt } = last;
  const mine = senderId === reader.account.id;
  return {
    id,
    body,
    sentAt,
    ...senderOf(last, roster),
    mine,
    deleted: deletedAt !== null,
    kind: kindOf(last),
  };
}

function kindOf({ poll, attachments }: StoredMessage): string {
  // A poll wins over attachments. Otherwise one voice recording among several files is enough for
  // "voice", and plain files count as "text".
  if (poll) return 'poll';
  return attachments.some(({ voice }) => voice) ? 'voice' : 'text';
}
