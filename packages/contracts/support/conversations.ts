import type { Open } from '#contracts/open-set.ts';
import type { ChannelType, SupportActor, SupportHandler } from './support.ts';
import type { Priority, SlaState, SupportTicket, TicketEvent } from './tickets.ts';

export const INBOX_VIEWS = ['mine', 'mentions', 'unassigned', 'all'] as const;

export const INBOX_BUCKETS = ['open', 'waiting', 'snoozed', 'closed'] as const;

export const INBOX_SORTS = ['waiting', 'recent', 'oldest'] as const;

export type InboxView = (typeof INBOX_VIEWS)[number];

export type InboxBucket = (typeof INBOX_BUCKETS)[number];

export type InboxSort = (typeof INBOX_SORTS)[number];

export type ConversationStatus =
  'new' | 'open' | 'pending' | 'waiting_customer' | 'resolved' | 'closed';

type DeliveryStatus =
  'none' | 'received' | 'queued' | 'sending' | 'sent' | 'delivered' | 'read' | 'failed';

export interface SupportConversation {
  id: string;
  subject: string;
  status: ConversationStatus;
  channelType: ChannelType;
  channelId: string;
  customer: {
    identityId: string;
    name: string | null;
    avatarUrl: string | null;
    company: string | null;
  };
  assignee: SupportHandler | null;
  aiState: 'active' | 'paused' | 'handed_off' | null;
  /** In a list. */
  ticket?: { id: string; number: number; priority: Priority; slaState: SlaState } | null;
  /** This and the next where the conversation is open. */
  queue?: { id: string } | null;
  inbox?: { id: string } | null;
  /** The customer's messages that this member has not read. */
  unread: number;
  waitingSince: string | null;
  snoozedUntil: string | null;
  lastMessageAt: string;
  lastMessageDirection: 'inbound' | 'outbound' | 'internal';
  lastAuthor: SupportActor | null;
  preview: string;
  /** The end of the free reply window on WhatsApp, Instagram and Messenger. */
  customerWindowExpiresAt: string | null;
}

export interface SupportIdentity {
  id: string;
  kind: 'web_visitor' | Exclude<ChannelType, 'web'>;
  displayName: string | null;
  email: string | null;
  phone: string | null;
  username: string | null;
}

export interface SupportAttachment {
  id: string;
  /** "erased", with the status rejected, once it was deleted with the customer's data. */
  fileName: string;
  sizeBytes: number;
  mimeType: string;
  status: 'stored' | 'pending' | 'rejected';
}

export type RichContent =
  | { kind: 'quick_replies'; options: { id: string; label: string }[] }
  | { kind: 'articles'; items: { id: string; title: string }[] }
  | { kind: 'links'; items: { label: string; url: string }[] }
  | { kind: 'live_invite'; expiresAt: string };

/** What an agent can add to a reply. */
export type ReplyAddition = Exclude<RichContent, { kind: 'live_invite' }>;

export interface LiveInvite {
  url: string;
  expiresAt: string;
}

export interface SupportMessage {
  id: string;
  kind: 'message' | 'note' | 'event';
  eventType?: string;
  direction: 'inbound' | 'outbound';
  body: string;
  sentAt: string;
  author: SupportActor;
  /** Of what was sent from here. */
  delivery?: { status: DeliveryStatus; retryable?: boolean; errorMessage?: string };
  attachments: SupportAttachment[];
  content: RichContent | null;
}

interface ConversationAbilities {
  reply: boolean;
  note: boolean;
  take: boolean;
  assign: boolean;
  manage: boolean;
  /** Whether a reply can be delivered now. */
  replyAllowed: boolean;
  replyBlockedReason: Open<'window_closed' | 'channel_unavailable' | 'identity_blocked'> | null;
  templatesRequired: boolean;
  attachmentsAllowed: boolean;
  maxAttachmentBytes?: number;
}

export interface ConversationDetail {
  conversation: SupportConversation;
  ticket: SupportTicket | null;
  customer: {
    identity: SupportIdentity;
    /** @ours */
    blocked?: boolean;
    /** @ours */
    erased?: boolean;
    /** @ours */
    lastSeenAt?: string;
    /** @ours The linked customer, for those who may read customers. */
    record?: { id: string; name: string } | null;
    /** @ours Those that were merged into this one. */
    otherIdentities?: SupportIdentity[];
    /** @ours The latest of this person and their customer record, this one among them. */
    conversations?: SupportConversation[];
    /** @ours All of this person's, also those that the reader may not open. */
    conversationCount?: number;
  };
  abilities: ConversationAbilities;
  /** Oldest first. */
  messages: SupportMessage[];
  events: TicketEvent[];
  /** @ours Those made from its ticket, for those who may read tasks. */
  tasks?: { id: string; name: string; status: string }[];
  hasEarlier: boolean;
}

export interface InboxSidebar {
  mine: number;
  mentions: number;
  unassigned: number;
  channels: Partial<Record<ChannelType, number>>;
}

export interface InboxAnswer {
  items: SupportConversation[];
  nextCursor: string | null;
  counts: Record<InboxView, number>;
  buckets: Record<InboxBucket, number>;
  sidebar: InboxSidebar;
}

/** What a visitor is typing. */
export interface VisitorDraft {
  body: string;
  seq: number;
  ttlMs?: number;
  expiresAt?: string;
}
