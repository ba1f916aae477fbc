/*
 * Stores a message in a conversation and carries out what follows from it: the ticket moves on,
 * delivery is scheduled, agents are notified, the conversation's summary fields are updated and
 * open desks hear of the change. The conversation is read once before the message is saved, and
 * that earlier state decides what the message answers and whether agents need a notice. The
 * summary is then built on a fresh read, so that changes made in between are kept.
 */
import { randomUUID } from 'node:crypto';
import { isCustomersTurn, isFinished } from '#rules/support/ticket-status-rules.ts';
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
import { settledMessages, waitingSinceOf } from './waiting.ts';

type NewMessage = Pick<StoredMessage, 'body'> &
  Partial<
    Pick<StoredMessage, 'clientId' | 'attachments' | 'content' | 'delivery'> & {
      kind: 'message' | 'note';
      /** Of a reply whose writer had not seen the customer's latest messages: these stay open. */
      unseen: number;
      /** Of a reply that only says that the answer will come. */
      isPromise: boolean;
    }
  >;

/** A customer's message, a reply or a note. A repeated `clientId` gives the first one back. */
export function addMessage(
  desk: DeskContext,
  conversationId: string,
  details: NewMessage,
): StoredMessage {
  // `unseen` and `isPromise` are taken out here so that the spread of `content` below does not
  // store them with the message.
  const { unseen = 0, isPromise = false, ...content } = details;
  const { clientId = null, kind = 'message' } = content;
  const author = actorOf(desk);
  const direction = author.kind === 'customer' ? 'inbound' : 'outbound';
  // The direction is part of the search, so a customer and an agent who happen to use the same
  // `clientId` do not get each other's message. A repeat returns before any ticket change,
  // delivery or notice happens a second time.
  const [sent] = clientId ? messagesOf(desk).where({ conversationId, clientId, direction }) : [];
  if (sent) return sent;

  const before = conversationsOf(desk).get(conversationId);
  const isAnswer = direction === 'outbound' && kind === 'message' && !isPromise;
  // An answer covers customer messages up to the count its writer had seen, but never ends below
  // `from`. With 5 inbound and 2 unseen, `upTo` is 3 when `from` is 1, and 4 when `from` is 4.
  const from = isAnswer ? settledMessages(desk, before) : 0;
  const status = direction === 'inbound' ? 'received' : 'queued';
  const message = messagesOf(desk).save({
    id: randomUUID(),
    attachments: [],
    content: null,
    delivery: { status: kind === 'message' ? status : 'none' },
    ...content,
    ...(isAnswer && { answers: { from, upTo: Math.max(from, before.inboundCount - unseen) } }),
    conversationId,
    clientId,
    kind,
    direction,
    author,
    sentAt: timestamp(desk.clock),
  });
  // Runs before the notice to agents, which reads the ticket again and so gets its new state.
  moveTicketOn(desk, before.ticketId, message);
  scheduleDelivery(desk, message);
  if (direction === 'inbound') tellOfCustomer(desk, before);
  // Reads the conversation again instead of reusing `before`: saving that older copy would undo
  // whatever the steps above wrote to it.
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
  // The count was taken before this message, so 0 means the customer's first.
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
    // The event is judged by the status the ticket had before the change below, which would hide
    // that it was finished.
    if (isFinished(ticket)) recordEvent(desk, ticketId, 'reopened');
    if (isCustomersTurn(ticket)) changeTicket(desk, ticket, { status: 'open' });
    return;
  }
  // Set once and then kept. A reply that is only a promise carries no `answers`, so it leaves the
  // time null for the real answer to fill.
  const firstResponseAt = ticket.sla.firstResponseAt ?? (message.answers ? message.sentAt : null);
  const answered = saveTicket(desk, { ...ticket, sla: { ...ticket.sla, firstResponseAt } });
  // Goes on from `answered`, not `ticket`, which still lacks the first response time just saved. A
  // ticket that is waiting keeps that status.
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
  // A note changes only what is shown as last; channel times, read counts and the waiting time
  // stay as they are.
  if (kind === 'note') return conversationsOf(desk).save({ ...conversation, ...last });

  const isInbound = direction === 'inbound';
  channelsOf(desk).update(
    conversation.channelId,
    isInbound ? { lastInboundAt: sentAt } : { lastOutboundAt: sentAt },
  );
  const turn = isInbound
    ? customerWrote(desk, conversation)
    : agentAnswered(conversation, author.userId, message.answers?.upTo);
  // The waiting time is worked out from the merged record, because the old one lacks the new
  // inbound count.
  const moved = { ...conversation, ...last, ...turn };
  return conversationsOf(desk).save({ ...moved, waitingSince: waitingSinceOf(desk, moved) });
}

function customerWrote(company: CompanyContext, { inboundCount, channelType }: StoredConversation) {
  return {
    inboundCount: inboundCount + 1,
    snoozedUntil: null,
    customerWindowExpiresAt: replyWindowEnd(company, channelType),
  };
}

/** Who answers has read what came before. */
function agentAnswered({ readCounts }: StoredConversation, userId: string | null, upTo = 0) {
  if (!userId) return {};
  // The count never goes back: someone who had read 4 and answers up to 2 stays at 4. A promise
  // passes no `upTo`, which counts as 0.
  return { readCounts: { ...readCounts, [userId]: Math.max(readCounts[userId] ?? 0, upTo) } };
}
