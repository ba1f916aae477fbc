import { randomUUID } from 'node:crypto';
import type { SupportConversation } from '#contracts/support/conversations.ts';
import type { ChannelType } from '#contracts/support/support.ts';
import { isFinished } from '#rules/support/desk-rules.ts';
import { readableBody } from '#rules/support/timeline-rules.ts';
import { DAY_MS, hasPassed, timestamp } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import {
  conversationsOf,
  identitiesOf,
  messagesOf,
  type StoredConversation,
  type StoredIdentity,
  type StoredMessage,
  THE_SYSTEM,
  ticketsOf,
} from './desk-records.ts';
import { scheduleDelivery } from './inbox/delivery.ts';
import { agentsOf, tellAgents } from './notices/desk-notices.ts';
import { announceChange } from './notices/desk-stream.ts';
import { assignAutomatically } from './routing/assignment.ts';
import { placeConversation } from './routing/choosing-queue.ts';
import { isThere } from './routing/holders.ts';
import { channelsOf, type StoredChannel } from './setup-records.ts';
import {
  actorOf,
  alertFor,
  changeTicket,
  type DeskContext,
  openTicket,
  recordEvent,
  saveTicket,
} from './tickets.ts';

const PREVIEW_LENGTH = 160;
const SUBJECT_LENGTH = 80;
const WITH_REPLY_WINDOW: readonly ChannelType[] = ['whatsapp', 'instagram', 'messenger'];

export interface ConversationStart {
  id?: string;
  channel: StoredChannel;
  identity: StoredIdentity;
  /** The first message, which the caller then adds. */
  text: string;
  subject?: string;
  /** An agent writes first, and has it: no other is to be looked for. */
  isTaken?: boolean;
}

type NewMessage = Pick<StoredMessage, 'body'> &
  Partial<
    Pick<StoredMessage, 'clientId' | 'attachments' | 'content' | 'delivery'> & {
      kind: 'message' | 'note';
    }
  >;

export function startConversation(desk: DeskContext, start: ConversationStart): StoredConversation {
  const { id = randomUUID(), channel, identity } = start;
  const { inboxId, isRouted, ticket: place } = placeConversation(desk, start);
  const subject = start.subject ?? firstLine(start.text, SUBJECT_LENGTH);
  const ticket = openTicket(desk, {
    ...place,
    subject,
    channelType: channel.channelType,
    conversationId: id,
    customerName: identity.displayName,
    customerId: identity.customerId,
  });
  conversationsOf(desk).save({
    id,
    subject,
    status: 'new',
    channelType: channel.channelType,
    channelId: channel.id,
    identityId: identity.id,
    ticketId: ticket.id,
    inboxId,
    queueId: ticket.queueId,
    assignee: null,
    aiState: null,
    inboundCount: 0,
    readCounts: {},
    mentionedIds: [],
    waitingSince: null,
    snoozedUntil: null,
    lastMessageAt: ticket.createdAt,
    lastMessageDirection: 'inbound',
    lastAuthor: null,
    preview: '',
    customerWindowExpiresAt: null,
    createdAt: ticket.createdAt,
  });
  if (isRouted)
    recordEvent({ ...desk, author: THE_SYSTEM }, ticket.id, 'routed', { queueId: ticket.queueId });
  if (!desk.isReplay && !start.isTaken) assignAutomatically(desk, id);
  return conversationsOf(desk).get(id);
}

export function latestConversation(company: CompanyContext, identityId: string, channelId: string) {
  const newest = { orderBy: 'lastMessageAt', descending: true, limit: 1 } as const;
  return conversationsOf(company).where({ identityId, channelId }, newest).at(0);
}

/** A customer's message, a reply or a note. A repeated `clientId` gives the first one back. */
export function addMessage(
  desk: DeskContext,
  conversationId: string,
  details: NewMessage,
): StoredMessage {
  const { clientId = null, kind = 'message' } = details;
  const author = actorOf(desk);
  const direction = author.kind === 'customer' ? 'inbound' : 'outbound';
  const [sent] = clientId ? messagesOf(desk).where({ conversationId, clientId, direction }) : [];
  if (sent) return sent;

  const status = direction === 'inbound' ? 'received' : 'queued';
  const message = messagesOf(desk).save({
    id: randomUUID(),
    attachments: [],
    content: null,
    delivery: { status: kind === 'message' ? status : 'none' },
    ...details,
    conversationId,
    clientId,
    kind,
    direction,
    author,
    sentAt: timestamp(desk.clock),
  });
  const before = conversationsOf(desk).get(conversationId);
  moveTicketOn(desk, before.ticketId, message);
  scheduleDelivery(desk, message);
  if (direction === 'inbound') tellOfCustomer(desk, before);
  const { ticketId, assignee } = noteLastMessage(desk, message);
  const alert = direction === 'inbound' ? alertFor(desk, assignee, { inbound: true }) : undefined;
  announceChange(desk, { conversationId, ticketId, reason: 'conversation', alert });
  return message;
}

/** As one member sees it. */
export function conversationFor(
  reader: CompanyContext & { account: { id: string } },
  stored: StoredConversation,
): SupportConversation {
  const {
    identityId,
    ticketId,
    queueId,
    inboxId,
    inboundCount,
    readCounts,
    mentionedIds,
    snoozedUntil,
    aiState,
    ...shown
  } = stored;
  const isAiAway = aiState === 'active' && !isThere(reader, stored.assignee);
  const { displayName, company } = identitiesOf(reader).get(identityId);
  const { number, priority, sla } = ticketsOf(reader).get(ticketId);
  return {
    ...shown,
    aiState: isAiAway ? 'paused' : aiState,
    customer: { identityId, name: displayName, avatarUrl: null, company },
    ticket: { id: ticketId, number, priority, slaState: sla.state },
    queue: queueId ? { id: queueId } : null,
    inbox: inboxId ? { id: inboxId } : null,
    unread: inboundCount - (readCounts[reader.account.id] ?? 0),
    snoozedUntil: snoozedUntil && !hasPassed(reader.clock, snoozedUntil) ? snoozedUntil : null,
  };
}

/** Once for each wait, however many lines the customer adds. */
function tellOfCustomer(desk: DeskContext, before: StoredConversation): void {
  if (before.waitingSince) return;
  const ticket = ticketsOf(desk).get(before.ticketId);
  const isNew = before.inboundCount === 0;
  // Whom a new one was assigned to has heard of that already.
  if (isNew && ticket.assignee) return;
  tellAgents(desk, isNew ? 'new' : 'reply', ticket, agentsOf(desk, ticket));
}

function moveTicketOn(desk: DeskContext, ticketId: string, message: StoredMessage): void {
  if (message.kind === 'note') recordEvent(desk, ticketId, 'note_added');
  if (message.kind !== 'message') return;

  const ticket = ticketsOf(desk).get(ticketId);
  if (message.direction === 'inbound') {
    if (isFinished(ticket)) recordEvent(desk, ticketId, 'reopened');
    if (isFinished(ticket) || ticket.status === 'waiting')
      changeTicket(desk, ticket, { status: 'open' });
    return;
  }
  const firstResponseAt = ticket.sla.firstResponseAt ?? message.sentAt;
  const answered = saveTicket(desk, { ...ticket, sla: { ...ticket.sla, firstResponseAt } });
  if (ticket.status !== 'waiting') changeTicket(desk, answered, { status: 'in_progress' });
}

function noteLastMessage(desk: DeskContext, message: StoredMessage): StoredConversation {
  const { conversationId, kind, direction, sentAt, author } = message;
  const conversation = conversationsOf(desk).get(conversationId);
  const last = {
    lastMessageAt: sentAt,
    lastAuthor: author,
    preview: previewOf(message),
    lastMessageDirection: kind === 'note' ? ('internal' as const) : direction,
  };
  if (kind === 'note') return conversationsOf(desk).save({ ...conversation, ...last });

  const isInbound = direction === 'inbound';
  channelsOf(desk).update(
    conversation.channelId,
    isInbound ? { lastInboundAt: sentAt } : { lastOutboundAt: sentAt },
  );
  const turn = isInbound
    ? customerWrote(desk, conversation, sentAt)
    : agentAnswered(author.userId, conversation);
  return conversationsOf(desk).save({ ...conversation, ...last, ...turn });
}

function customerWrote(
  { clock }: CompanyContext,
  conversation: StoredConversation,
  sentAt: string,
) {
  const hasWindow = WITH_REPLY_WINDOW.includes(conversation.channelType);
  return {
    inboundCount: conversation.inboundCount + 1,
    waitingSince: conversation.waitingSince ?? sentAt,
    snoozedUntil: null,
    customerWindowExpiresAt: hasWindow ? timestamp(clock, DAY_MS) : null,
  };
}

/** Who answers has read what came before. */
function agentAnswered(userId: string | null, { readCounts, inboundCount }: StoredConversation) {
  return {
    waitingSince: null,
    readCounts: userId ? { ...readCounts, [userId]: inboundCount } : readCounts,
  };
}

export function previewOf(message: StoredMessage): string {
  const { attachments } = message;
  return firstLine(readableBody(message), PREVIEW_LENGTH) || (attachments[0]?.fileName ?? '');
}

/** Cut by code point: half of an emoji would show as a broken character. */
function firstLine(text: string, maxLength: number): string {
  return [...text.trim().replace(/\n.*/s, '')].slice(0, maxLength).join('');
}
