import type { LooselyVersioned } from '#contracts/fields.ts';
/** Times are ISO texts in UTC with milliseconds, so that they can be compared as text. */

/** The `channelKey` of the channel that holds the whole company. */
export const GENERAL_CHANNEL_KEY = 'general';

export const MESSAGE_PRIORITIES = ['normal', 'important', 'urgent'] as const;
export const NOTIFY_LEVELS = ['all', 'mentions', 'none'] as const;
export const CHAT_AVAILABILITIES = ['auto', 'away', 'dnd'] as const;
export const CHANNEL_VISIBILITIES = ['public', 'private'] as const;
export const SEARCH_CONTENTS = ['file', 'link', 'voice', 'image'] as const;

export type MessagePriority = (typeof MESSAGE_PRIORITIES)[number];
export type NotifyLevel = (typeof NOTIFY_LEVELS)[number];
export type ChatAvailability = (typeof CHAT_AVAILABILITIES)[number];
export type ChannelVisibility = (typeof CHANNEL_VISIBILITIES)[number];
export type SearchContent = (typeof SEARCH_CONTENTS)[number];
export type ChatPresence = 'online' | 'away' | 'dnd' | 'offline';
export type ConversationKind = 'direct' | 'group' | 'channel';

/** As one member sees it. Its version is that of topic and description. */
export interface Conversation extends LooselyVersioned {
  id: string;
  kind: ConversationKind;
  channelKey?: string | null;
  /** Of a direct conversation, the other person's. */
  name: string;
  visibility?: ChannelVisibility | null;
  topic?: string | null;
  description?: string | null;
  participants: ConversationParticipant[];
  lastMessage?: LastMessageSummary | null;
  unreadCount: number;
  lastReadAt?: string | null;
  /** Muted while it has any value: the service clears it when the time is up. */
  mutedUntil?: string | null;
  archivedAt?: string | null;
  starred: boolean;
  notifyLevel: NotifyLevel;
  canManage: boolean;
  pinnedCount: number;
  /** False hides the seen-by marks. */
  receipts: boolean;
  createdAt: string;
}

export interface ConversationParticipant {
  /** A visitor has none. */
  userId?: string | null;
  personId: string;
  name: string;
  /** Only "manager" is shown. */
  role?: string | null;
  presence?: ChatPresence;
  statusText?: string | null;
  statusEmoji?: string | null;
  lastReadAt?: string | null;
}

export interface LastMessageSummary {
  id: string;
  body: string;
  sentAt: string;
  name: string;
  senderUserId?: string | null;
  mine: boolean;
  deleted?: boolean;
  /** "text" when absent, "voice", "poll", or another kind of the service. */
  kind?: string;
}

export interface ChatMessage {
  /** Until the service has confirmed it, "local:" and the client id. */
  id: string;
  conversationId: string;
  body: string;
  name: string;
  /** A visitor has none. */
  senderUserId?: string | null;
  /** The service keeps one message for each sender and client id. */
  clientId?: string | null;
  sentAt: string;
  attachments: ChatAttachment[];
  reactions: ChatReaction[];
  replyTo: ReplyQuote | null;
  editedAt: string | null;
  deletedAt: string | null;
  deletedAs?: 'moderator' | 'sender' | null;
  threadRootId?: string | null;
  replyCount?: number;
  lastReplyAt?: string | null;
  threadPeople?: { userId: string; name: string }[];
  mentions?: string[];
  priority?: MessagePriority;
  /** Of an urgent message. */
  acks?: MessageAcks | null;
  poll?: MessagePoll | null;
  /** Names the first sender. */
  forwarded?: { name: string } | null;
  pinned?: boolean;
  saved?: boolean;
  remindAt?: string | null;
  /** The page's own: sent, and not answered yet. */
  pending?: boolean;
  /** The page's own. */
  failed?: boolean;
}

export interface ReplyQuote {
  id: string;
  name: string;
  body: string;
  deleted: boolean;
}

export interface ChatAttachment {
  /** Until it is sent, "pending:" and the file's id. */
  id: string;
  fileId: string;
  name: string;
  mimeType: string;
  size: number;
  kind: 'image' | 'audio' | 'file';
  voice?: boolean;
  durationMs?: number;
  waveform?: number[];
  transcript?: string | null;
  /** The page's own: a local address of the bytes, until the message is confirmed. */
  previewUrl?: string;
}

export function attachmentKindOf(mimeType: string): ChatAttachment['kind'] {
  if (mimeType.startsWith('audio/')) return 'audio';
  return mimeType.startsWith('image/') ? 'image' : 'file';
}

export interface ChatReaction {
  emoji: string;
  count: number;
  mine: boolean;
  names: string[];
}

export interface MessagePoll {
  question: string;
  options: PollOption[];
  multiple: boolean;
  anonymous: boolean;
  /** How many people voted. */
  voters: number;
}

interface PollOption {
  text: string;
  votes: number;
  mine: boolean;
  /** Names; none in an anonymous poll. */
  voters: string[];
}

interface MessageAcks {
  mine: boolean;
  count: number;
  names: string[];
}

export interface ChatPerson {
  userId: string;
  name: string;
  presence: ChatPresence;
  statusText: string | null;
  statusEmoji: string | null;
}

export interface ChannelSummary {
  id: string;
  title: string;
  topic: string | null;
  members: number;
  joined: boolean;
}

export interface TypingEntry {
  userId: string;
  name: string;
  /** By the page's clock, in milliseconds. */
  until: number;
}

export interface MessagePage {
  items: ChatMessage[];
  /** Leads to the next older page. */
  nextCursor: string | null;
}

export interface MessageSearchHit {
  conversationId: string;
  messageId: string;
  conversationName: string;
  channelKey?: string | null;
  name: string;
  sentAt: string;
  /** Each hit stands between "⟦" and "⟧". */
  snippet: string;
}

export interface SavedMessageEntry {
  conversationId: string;
  messageId: string;
  conversationName: string;
  name: string;
  body: string;
  remindAt: string | null;
}

export interface ScheduledMessageEntry {
  id: string;
  conversationId: string;
  sendAt: string;
  body: string;
}

export interface ChatMemberSettings {
  availability: ChatAvailability;
  statusText: string | null;
  statusEmoji: string | null;
  statusUntil: string | null;
  readReceipts: boolean;
  /** Whole hours, from 0 to 23. */
  quietFrom: number | null;
  quietTo: number | null;
  keywords: string[];
}

export interface UploadedChatFile {
  id: string;
  name: string;
  mimeType: string;
  size: number;
}

/** Texts by the id of their conversation. */
export type ChatDrafts = Record<string, string>;

/** Something in the conversation is different now; the page loads its messages again. */
export interface ChatChange {
  /** Empty when something else changed for this person: a meeting, a notification, their rights. */
  conversationId: string;
  /**
   * @ours As the member's list shows it now, with only those participants who look different. It is left
   * out when people came or went: the page then loads its list again.
   */
  listed?: Conversation;
  /** @ours An earlier message that changed, and may lie beyond the newest page. */
  messageId?: string;
}

export interface ChatTyping {
  conversationId: string;
  typing: { userId: string; name: string };
}

/** The live channel tells the same in frames of its own. */
export interface ChatStreamEvents {
  changed: ChatChange;
  typing: { conversationId: string; userId: string; name: string };
}

export interface ConversationExport {
  exportedAt: string;
  conversation: Conversation;
  /** Oldest first, with the replies of threads. */
  messages: ChatMessage[];
}
