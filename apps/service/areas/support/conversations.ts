/*
 * Opens conversations together with their tickets, finds the latest one of a customer on a
 * channel, and shapes a stored conversation for the member who reads it. A new conversation is
 * placed in a queue, gets its ticket, is saved, and only then may be assigned. The caller adds the
 * first message afterwards.
 */
import { randomUUID } from 'node:crypto';
import type { SupportConversation } from '#contracts/support/conversations.ts';
import { readableBody } from '#rules/support/timeline-rules.ts';
import { shorten } from '#rules/texts/shorten.ts';
import { hasPassed } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import {
  conversationsOf,
  identitiesOf,
  type StoredConversation,
  type StoredIdentity,
  type StoredMessage,
  THE_SYSTEM,
  ticketEventsOf,
  ticketsOf,
} from './desk-records.ts';
import { assignAutomatically } from './routing/assignment.ts';
import { placeConversation } from './routing/choosing-queue.ts';
import { offerAgain } from './routing/offering-again.ts';
import { isThere } from './routing/passing-to-team.ts';
import type { StoredChannel } from './setup-records.ts';
import { type DeskContext, openTicket, recordEvent } from './tickets.ts';

const PREVIEW_LENGTH = 160;

const SUBJECT_LENGTH = 80;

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

export function startConversation(desk: DeskContext, start: ConversationStart): StoredConversation {
  // The id is fixed before the ticket is opened, because ticket and conversation each store the id
  // of the other.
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
  // Counts, preview and waiting time start empty, as no message has been added yet. The opening is
  // left out when an agent writes first, since the subject is then not the customer's.
  conversationsOf(desk).save({
    id,
    subject,
    ...(!start.isTaken && { opening: subject }),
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
  // Must follow the save, because assignment gets only the id. A replay, or an agent who already
  // has it, looks for nobody.
  if (!desk.isReplay && !start.isTaken) assignAutomatically(desk, id);
  // Read again, so that the caller gets what assignment may have changed.
  return conversationsOf(desk).get(id);
}

/**
 * Undefined when this identity has none on this channel; one on another channel does not count.
 */
export function latestConversation(company: CompanyContext, identityId: string, channelId: string) {
  const newest = { orderBy: 'lastMessageAt', descending: true, limit: 1 } as const;
  return conversationsOf(company).where({ identityId, channelId }, newest).at(0);
}

/** As one member sees it. */
export function conversationFor(
  reader: CompanyContext & { account: { id: string } },
  stored: StoredConversation,
): SupportConversation {
  // What is named here stays out of the rest, and so out of the answer unless it is put back
  // below. A new stored field reaches the member unless it is named here too.
  const {
    identityId,
    writerId: _writer,
    opening: _opening,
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
  // Shown as paused while its assignee is not there; the stored state stays active.
  const isAiAway = aiState === 'active' && !isThere(reader, stored.assignee);
  const { displayName, company } = identitiesOf(reader).get(identityId);
  const { number, priority, sla } = ticketsOf(reader).get(ticketId);
  // With 7 inbound messages and 5 read by this member, 2 are unread; a member without a count has
  // all 7. A snooze that has run out shows as null.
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

export function previewOf(message: StoredMessage): string {
  const { attachments } = message;
  // A message without words shows its first file's name, or nothing if it has no file.
  return firstLine(readableBody(message), PREVIEW_LENGTH) || (attachments[0]?.fileName ?? '');
}

function firstLine(text: string, maxLength: number): string {
  // Trimming comes first, or a leading line break would leave an empty line. The s flag lets the
  // dot cross line breaks, so everything after the first line goes.
  return shorten(text.trim().replace(/\n.*/s, ''), maxLength);
}

/** Until edition 9, none was kept: it is the title of their own ticket, unless that is an agent's. */
export function rememberOpenings(company: CompanyContext): void {
  for (const { id: ticketId, conversationId, subject } of ticketsOf(company).all()) {
    // An event that changed the subject rules the ticket out whoever caused it, because the title
    // may no longer be the customer's words.
    const isAgents = ticketEventsOf(company)
      .where({ ticketId })
      .some(
        ({ type, actor, payload }) =>
          (type === 'created' && actor.kind === 'agent') || payload.fields?.includes('subject'),
      );
    if (conversationId && !isAgents)
      conversationsOf(company).update(conversationId, { opening: subject });
  }
  // Comes after the loop, when the openings are in place.
  offerAgain(company);
}
