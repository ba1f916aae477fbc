/*
 * Gathers what the desk shows beside one open conversation: messages page by page, ticket, events,
 * tasks, the customer and the reader's abilities. Access is checked first, and the customer's
 * other conversations are filtered by the same test. The two functions that trim stored records
 * for display also serve the export of a contact's data.
 */
import type {
  ConversationDetail,
  SupportIdentity,
  SupportMessage,
} from '#contracts/support/conversations.ts';
import { mergeSupportMessages, messageCursor } from '#rules/support/timeline-rules.ts';
import { customers } from '#service/areas/customers/customers.ts';
import { conversationFor } from '#service/areas/support/conversations.ts';
import {
  conversationsOf,
  identitiesOf,
  messagesOf,
  type StoredIdentity,
  type StoredMessage,
  ticketEventsOf,
  ticketsOf,
} from '#service/areas/support/desk-records.ts';
import { conversationTest, readConversation } from '#service/areas/support/inbox-readers.ts';
import { tasksAmong } from '#service/areas/work/work-on-behalf.ts';
import type { MemberContext } from '#service/frame/context.ts';
import { may } from '#service/frame/route.ts';
import { abilitiesOf } from './abilities.ts';

const MOST_OTHER_CONVERSATIONS = 10;

export function detailFor(
  reader: MemberContext,
  conversationId: string,
  { before, limit }: { before?: string; limit: number },
): ConversationDetail {
  const conversation = readConversation(reader, conversationId);
  const { ticketId, identityId } = conversation;
  // Paging goes backwards: only messages whose cursor sorts strictly before the given one remain,
  // and without a cursor all do.
  const older = mergeSupportMessages(messagesOf(reader).where({ conversationId }), []).filter(
    (message) => !before || messageCursor(message) < before,
  );
  const events = ticketEventsOf(reader).where({ ticketId }, { orderBy: 'at' });
  // Events that are not about a created task, or name no target, yield an empty list, which
  // flatMap drops.
  const taskIds = events.flatMap(
    ({ type, payload }) => (type === 'task_created' && payload.target) || [],
  );
  // The page is the end of what remains: of 120 older messages with a limit of 50, the last 50 are
  // shown and hasEarlier is true; of exactly 50 it is false.
  return {
    conversation: conversationFor(reader, conversation),
    ticket: ticketsOf(reader).get(ticketId),
    customer: customerFor(reader, identitiesOf(reader).get(identityId), conversation.writerId),
    abilities: abilitiesOf(reader, conversation),
    messages: older.slice(-limit).map(shownMessage),
    events,
    tasks: tasksAmong(reader, taskIds).map(({ id, name, status }) => ({ id, name, status })),
    hasEarlier: older.length > limit,
  };
}

export function shownMessage({
  conversationId,
  clientId,
  answers,
  ...shown
}: StoredMessage): SupportMessage {
  return shown;
}

/**
 * Fields are picked by name, so one added to the stored contact stays hidden until it is listed
 * here.
 */
export function shownIdentity(identity: StoredIdentity): SupportIdentity {
  const { id, kind, displayName, email, phone, username } = identity;
  return { id, kind, displayName, email, phone, username };
}

function customerFor(
  reader: MemberContext,
  identity: StoredIdentity,
  writerId: string | undefined,
): ConversationDetail['customer'] {
  const { id, customerId, blocked, erased = false, lastSeenAt } = identity;
  // Without the right to read customers the record is null, though the link itself still widens
  // the list of conversations below.
  const record = customerId && may(reader, 'crm.read') ? customers.find(reader, customerId) : null;
  // Contacts linked to the same customer count together; an unlinked contact stands alone.
  const ofCustomer = customerId ? identitiesOf(reader).where({ customerId }) : [identity];
  // Filtered before it is cut, so conversations closed to this reader do not use up the ten
  // places. The newest come first.
  const conversations = ofCustomer
    .flatMap((one) => conversationsOf(reader).where({ identityId: one.id }))
    .filter(conversationTest(reader, reader.account.id))
    .sort((one, other) => other.lastMessageAt.localeCompare(one.lastMessageAt))
    .slice(0, MOST_OTHER_CONVERSATIONS);
  const merged = identitiesOf(reader).where({ mergedIntoId: id });
  // If conversation and writer do not match a merged contact, the contact's own address is used.
  const writer = merged.find((one) => one.id === writerId) ?? identity;
  // Addresses trade places, ids do not. If S was merged into T and wrote here, identity shows S's
  // address under T's id, and otherIdentities shows T's address under S's id, so none is lost or
  // doubled.
  return {
    // Of a merged contact, first the address that this conversation was written from and is answered at.
    identity: { ...shownIdentity(writer), id },
    blocked,
    erased,
    lastSeenAt,
    record: record ? { id: record.id, name: record.name } : null,
    otherIdentities: merged.map((one) => ({
      ...shownIdentity(one === writer ? identity : one),
      id: one.id,
    })),
    conversations: conversations.map((one) => conversationFor(reader, one)),
    conversationCount: conversationsOf(reader).where({ identityId: id }).length,
  };
}
