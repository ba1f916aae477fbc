import type { output } from 'zod';
import type {
  ChannelVisibility,
  ChatAttachment,
  ChatMemberSettings,
  ConversationKind,
  MessagePriority,
  NotifyLevel,
} from '#contracts/communications/chat.ts';
import type { ChatMessageInput } from '#contracts/communications/chat-forms.ts';
import type { StoredBytes } from '#service/bytes/byte-store.ts';
import { hasPassed } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { companyCollection } from '#service/store/collection.ts';

// A person's id is a member's account id, or a visitor's visit id.

/** Somebody who chats. A member's request is one; a visitor's has the visit as its `account`. */
export interface Chatter extends CompanyContext {
  account: { id: string; name: string };
  /** Only a visitor has it, who knows some members by another name and is told nobody's status. */
  outsider?: {
    aliasOf(accountId: string): string | undefined;
    /** Whether they may know if that member is there. */
    showsAvailability(accountId: string): boolean;
  };
}

export interface StoredConversation {
  id: string;
  kind: ConversationKind;
  /** What makes it the only one of its sort: the general channel's key, or two people's ids. */
  key: string | null;
  title: string;
  visibility: ChannelVisibility | null;
  topic: string | null;
  description: string | null;
  createdAt: string;
  /** Archived for everyone: only its export can still be had. */
  closedAt: string | null;
}

/** One person's part in one conversation. Without it they get nothing of it. */
export interface Seat {
  id: string;
  conversationId: string;
  personId: string;
  /** Set for a visitor, who has no account to hold a name. */
  visitorName: string | null;
  role: 'manager' | 'member';
  /** What the others are told. "Mark as unread" does not take it back. */
  seenUntil: string | null;
  unreadAfter: string;
  mutedUntil: string | null;
  archivedAt: string | null;
  starred: boolean;
  notifyLevel: NotifyLevel;
  draft: string;
}

export interface StoredPoll {
  question: string;
  options: string[];
  multiple: boolean;
  anonymous: boolean;
  votes: { personId: string; options: number[] }[];
}

export interface StoredMessage {
  id: string;
  conversationId: string;
  senderId: string;
  visitorName: string | null;
  clientId: string;
  /** No two of a conversation have the same, so it gives the order and serves as the cursor. */
  sentAt: string;
  body: string;
  /** False for a reply that stays in its thread. */
  inTimeline: boolean;
  threadRootId: string | null;
  replyToId: string | null;
  /** Ids of those who wrote its thread's replies, one for each, oldest first. */
  repliers: string[];
  lastReplyAt: string | null;
  attachments: ChatAttachment[];
  mentions: string[];
  priority: MessagePriority;
  poll: StoredPoll | null;
  forwardedFrom: string | null;
  /** Of a member, whom visitors may know by another name. */
  forwardedFromId?: string | undefined;
  reactions: { emoji: string; personId: string }[];
  ackedBy: string[];
  pinned: boolean;
  editedAt: string | null;
  deletedAt: string | null;
  deletedAs: 'moderator' | 'sender' | null;
}

export type NewMessage = output<typeof ChatMessageInput>;

export interface ChatFile {
  id: string;
  conversationId: string;
  uploaderId: string;
  /** Until it is sent, only its uploader can fetch it. */
  isSent: boolean;
  name: string;
  mimeType: string;
  content: StoredBytes;
}

export interface Bookmark {
  id: string;
  personId: string;
  messageId: string;
  remindAt: string | null;
}

export interface ScheduledMessage {
  id: string;
  conversationId: string;
  senderId: string;
  sendAt: string;
  message: NewMessage;
}

export const conversationsOf = companyCollection<StoredConversation>('chat-conversations', {
  indexes: [['key']],
});

export const seatsOf = companyCollection<Seat>('chat-seats', {
  indexes: [['conversationId'], ['personId']],
});

export const messagesOf = companyCollection<StoredMessage>('chat-messages', {
  indexes: [
    ['conversationId', 'sentAt'],
    ['conversationId', 'pinned'],
    ['threadRootId', 'sentAt'],
    ['senderId', 'clientId'],
    ['sentAt'],
  ],
});

export const chatFilesOf = companyCollection<ChatFile>('chat-files');

export const bookmarksOf = companyCollection<Bookmark>('chat-bookmarks', {
  indexes: [['personId'], ['messageId']],
});

export const scheduledOf = companyCollection<ScheduledMessage>('chat-scheduled');

/** By account id. */
export const chatSettingsOf = companyCollection<ChatMemberSettings & { id: string }>(
  'chat-settings',
);

export const OLDEST_FIRST = { orderBy: 'sentAt' } as const;
export const NEWEST_FIRST = { orderBy: 'sentAt', descending: true } as const;

/** One line that stands for a message without text too. */
export function gistOf({ body, poll, attachments }: StoredMessage): string {
  return body || poll?.question || attachments.map(({ name }) => name).join(', ');
}

export function isMuted({ clock }: CompanyContext, { mutedUntil }: Seat): boolean {
  return mutedUntil !== null && !hasPassed(clock, mutedUntil);
}

/** The id of a person's seat in a conversation, or of their bookmark on a message. */
export function pairId(recordId: string, personId: string): string {
  return `${recordId} ${personId}`;
}

/** Times are compared as text, so one that was sent with an offset is rewritten. */
export function inUtc<Time extends string | null | undefined>(time: Time): Time | string {
  return time && new Date(time).toISOString();
}
