import type {
  SupportConversation,
  SupportIdentity,
  SupportMessage,
} from '#contracts/support/conversations.ts';
import type { SupportTicket, TicketEvent } from '#contracts/support/tickets.ts';
import type { WebsiteVisitor } from '#contracts/support/website-visitors.ts';
import { companyCollection } from '#service/store/collection.ts';

/** A customer on one kind of channel. */
export interface StoredIdentity extends SupportIdentity {
  /** How the channel knows them: a number, an address, a user name, a browser's key. */
  handle: string;
  company: string | null;
  customerId: string | null;
  blocked: boolean;
  erased?: boolean;
  mergedIntoId?: string;
  lastSeenAt: string;
}

/** Its status, assignee and queue follow its ticket: change those by `changeTicket`. */
export interface StoredConversation
  extends Omit<SupportConversation, 'customer' | 'ticket' | 'queue' | 'inbox' | 'unread'> {
  identityId: string;
  /** Who writes there, once that identity was merged into `identityId`. */
  writerId?: string;
  ticketId: string;
  queueId: string | null;
  inboxId: string | null;
  /** The title that the customer's first words gave it, which outlives another in what repeats it. */
  opening?: string | undefined;
  inboundCount: number;
  /** The `inboundCount` when its ticket last became the customer's turn. */
  settledCount?: number;
  /** By account: the `inboundCount` when they last read it. */
  readCounts: Record<string, number>;
  /** The accounts that a note has mentioned. */
  mentionedIds: string[];
  createdAt: string;
}

export interface StoredMessage extends SupportMessage {
  delivery: NonNullable<SupportMessage['delivery']>;
  conversationId: string;
  /** The sender's own id for it, by which a repeated send is known. */
  clientId: string | null;
  /** Of a reply: how many of the customer's messages were settled before it, and are by it. */
  answers?: { from: number; upTo: number };
}

export interface StoredEvent extends TicketEvent {
  ticketId: string;
}

export interface StoredVisit
  extends Pick<
    Required<WebsiteVisitor>,
    | 'id'
    | 'country'
    | 'visitNumber'
    | 'hidden'
    | 'device'
    | 'ip'
    | 'referrer'
    | 'language'
    | 'startedAt'
    | 'endedAt'
  > {
  identityId: string;
  widgetId: string;
  /** Oldest first. */
  pages: { url: string; title: string; at: string }[];
}

export const THE_SYSTEM = { kind: 'system', name: null, userId: null } as const;

export const identitiesOf = companyCollection<StoredIdentity>('support-identities', {
  indexes: [['handle']],
});

export const conversationsOf = companyCollection<StoredConversation>('support-conversations', {
  indexes: [['identityId', 'lastMessageAt'], ['ticketId']],
});

export const messagesOf = companyCollection<StoredMessage>('support-messages', {
  indexes: [
    ['conversationId', 'sentAt'],
    ['direction', 'sentAt'],
  ],
});

export const ticketsOf = companyCollection<SupportTicket>('support-tickets', {
  indexes: [['number']],
});

export const ticketEventsOf = companyCollection<StoredEvent>('support-events', {
  indexes: [
    ['ticketId', 'at'],
    ['type', 'at'],
  ],
});

export const visitsOf = companyCollection<StoredVisit>('support-visits', {
  indexes: [['identityId']],
});
