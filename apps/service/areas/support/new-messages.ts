import { randomUUID } from 'node:crypto';
import { isFinished } from '#rules/support/ticket-status-rules.ts';
import { timestamp } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { previewOf } from './conversations.ts';
import {
  conversationsOf,
  messagesOf,
  type StoredConversation,
  type StoredMessage,
  ticketsOf,
} from './desk-records.ts';
import { scheduleDelivery } from './inbox/delivery.ts';
import { replyWindowEnd } from './inbox/reply-window.ts';
import { agentsOf, tellAgents } from './notices/desk-notices.ts';
import { announceChange } from './notices/desk-stream.ts';
import { channelsOf } from './setup-records.ts';
import {
  actorOf,
  alertFor,
  changeTicket,
  type DeskContext,
  recordEvent,
  saveTicket,
} from './tickets.ts';

type NewMessage = Pick<StoredMessage, 'body'> &
  Partial<
    Pick<StoredMessage, 'clientId' | 'attachments' | 'content' | 'delivery'> & {
      kind: 'message' | 'note';
    }
  >;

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

/** Once for each wait, however many lines the customer adds. */
function tellOfCustomer(desk: DeskContext, before: StoredConversation): void {
  if (before.waitingSince) return;
  // Several conversations follow one ticket after a merge: the notice opens the one written in.
  const ticket = { ...ticketsOf(desk).get(before.ticketId), conversationId: before.id };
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

function customerWrote(company: CompanyContext, conversation: StoredConversation, sentAt: string) {
  return {
    inboundCount: conversation.inboundCount + 1,
    waitingSince: conversation.waitingSince ?? sentAt,
    snoozedUntil: null,
    customerWindowExpiresAt: replyWindowEnd(company, conversation.channelType),
  };
}

/** Who answers has read what came before. */
function agentAnswered(userId: string | null, { readCounts, inboundCount }: StoredConversation) {
  return {
    waitingSince: null,
    readCounts: userId ? { ...readCounts, [userId]: inboundCount } : readCounts,
  };
}
