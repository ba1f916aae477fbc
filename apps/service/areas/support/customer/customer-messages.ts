import { randomUUID } from 'node:crypto';
import type { Customer } from '#contracts/customers/customers.ts';
import { emailAddress } from '#contracts/fields.ts';
import type { VisitorDraft } from '#contracts/support/conversations.ts';
import type { ChannelType } from '#contracts/support/support.ts';
import { VISITOR_DRAFT_TTL_CAP_MS } from '#contracts/support/support-times.ts';
import { customersAt } from '#service/areas/customers/customers.ts';
import { awaitAiAnswer } from '#service/areas/support/agents/ai-answer-or-handover.ts';
import { startConversation } from '#service/areas/support/conversations.ts';
import {
  conversationsOf,
  identitiesOf,
  messagesOf,
  type StoredConversation,
  type StoredIdentity,
  type StoredMessage,
} from '#service/areas/support/desk-records.ts';
import { keepAttachment } from '#service/areas/support/inbox/attachments.ts';
import { addMessage } from '#service/areas/support/new-messages.ts';
import { sendSignal } from '#service/areas/support/notices/desk-stream.ts';
import { areHoursOpen } from '#service/areas/support/routing/choosing-queue.ts';
import { renewPlace } from '#service/areas/support/routing/passing-to-team.ts';
import { channelsOf, findWidgetOf } from '#service/areas/support/setup-records.ts';
import { recordEvent } from '#service/areas/support/tickets.ts';
import { timestamp } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { conflict } from '#service/frame/refusals.ts';
import { keptInMemory } from '#service/store/memory.ts';

export type Sender = Pick<StoredIdentity, 'handle'> &
  Partial<Pick<StoredIdentity, 'displayName' | 'email' | 'phone' | 'company' | 'customerId'>>;

interface Incoming extends Partial<Pick<StoredMessage, 'clientId' | 'attachments'>> {
  channelId: string;
  from: Sender;
  body: string;
  /** Used when the message starts a conversation. */
  subject?: string;
  file?: Parameters<typeof keepAttachment>[2];
  conversationId?: string;
}

/** By conversation. What a visitor has not sent is never stored. */
const draftsIn = keptInMemory(
  () => new Map<string, { body: string; seq: number; untilMs: number }>(),
);

function identityKind(channelType: ChannelType) {
  return channelType === 'web' ? 'web_visitor' : channelType;
}

export function findIdentity(company: CompanyContext, channelType: ChannelType, handle: string) {
  return identitiesOf(company)
    .where({ handle, kind: identityKind(channelType) })
    .at(0);
}

/** Known by the handle; the first contact makes the identity. */
export function identify(
  company: CompanyContext,
  channelType: ChannelType,
  sender: Sender,
): StoredIdentity {
  const kind = identityKind(channelType);
  const { handle } = sender;
  const known = findIdentity(company, channelType, handle);
  if (known?.mergedIntoId) {
    return identitiesOf(company).update(known.mergedIntoId, {
      lastSeenAt: timestamp(company.clock),
    });
  }
  const customer = kind === 'email' && !known ? customerWritingFrom(company, handle) : undefined;
  return identitiesOf(company).save({
    id: randomUUID(),
    kind,
    displayName: null,
    email: kind === 'email' ? handle : null,
    phone: kind === 'whatsapp' ? handle : null,
    username: kind === 'instagram' || kind === 'messenger' ? handle : null,
    company: customer?.kind === 'business' ? customer.name : null,
    customerId: customer?.id ?? null,
    blocked: false,
    ...known,
    ...sender,
    lastSeenAt: timestamp(company.clock),
  });
}

/** Nobody when several share the address: an agent then links the right one. */
function customerWritingFrom(company: CompanyContext, address: string): Customer | undefined {
  const [customer, ...others] = customersAt(company, address, { byContacts: true });
  return others.length === 0 ? customer : undefined;
}

/** Goes into the customer's last conversation on that channel, or starts one. */
export function receiveMessage(company: CompanyContext, incoming: Incoming): StoredMessage {
  const { channelId, from, subject, conversationId: id, file, ...message } = incoming;
  const channel = channelsOf(company).get(channelId);
  if (channel.status === 'disconnected') {
    throw conflict('CHANNEL_UNAVAILABLE', 'This channel is not connected.');
  }
  const identity = identify(company, channel.channelType, from);
  if (identity.blocked) throw conflict('IDENTITY_BLOCKED', 'This customer is blocked.');
  // An AI Employee asks for it. Later ones may be somebody else's.
  const { data: email } = emailAddress.safeParse(message.body.trim());
  if (email && channel.channelType === 'web' && !identity.email)
    identitiesOf(company).update(identity.id, { email });

  const author = { kind: 'customer', name: identity.displayName, userId: null } as const;
  const customer = { ...company, author };
  const known = findConversationOf(company, channelId, from.handle);
  if (known) renewPlace(company, known);
  const conversation =
    known ?? startConversation(customer, { id, channel, identity, text: message.body, subject });
  const writer = findIdentity(company, channel.channelType, from.handle);
  if (writer && writer.id !== identity.id)
    conversationsOf(company).update(conversation.id, { writerId: writer.id });
  draftsIn(company).delete(conversation.id);
  const attached = file && { attachments: [keepAttachment(company, conversation.id, file)] };
  const received = addMessage(customer, conversation.id, { ...message, ...attached });
  if (!conversation.waitingSince && isChatClosed(company, channelId))
    recordEvent(customer, conversation.ticketId, 'offline_message');
  awaitAiAnswer(company, conversation.id);
  return received;
}

/** Outside the business hours that its widget keeps. */
export function isChatClosed(company: CompanyContext, channelId: string): boolean {
  const hoursId = findWidgetOf(company, channelId)?.settings.businessHoursId;
  return Boolean(hoursId && areHoursOpen(company, hoursId) === false);
}

/**
 * The one that the sender's next message would go to. Who was merged with somebody keeps a
 * conversation of their own: it may have been a mistake, and they would read each other's.
 */
export function findConversationOf(company: CompanyContext, channelId: string, handle: string) {
  return conversationsBy(company, channelId, handle)[0];
}

/** All that this handle has written in, the latest first. */
export function conversationsBy(
  company: CompanyContext,
  channelId: string,
  handle: string,
): StoredConversation[] {
  const writer = findIdentity(company, channelsOf(company).get(channelId).channelType, handle);
  if (!writer) return [];
  return conversationsOf(company)
    .where(
      { identityId: writer.mergedIntoId ?? writer.id, channelId },
      { orderBy: 'lastMessageAt', descending: true },
    )
    .filter(({ writerId, identityId }) => (writerId ?? identityId) === writer.id);
}

/** Oldest first. Notes and the desk's own events never leave it. */
export function messagesForCustomer(company: CompanyContext, conversationId: string) {
  return messagesOf(company).where({ conversationId, kind: 'message' }, { orderBy: 'sentAt' });
}

/** A blank text ends the typing. The widget decides how much of it agents get to see. */
export function visitorTypes(company: CompanyContext, conversationId: string, body: string): void {
  const { channelId } = conversationsOf(company).get(conversationId);
  const widget = findWidgetOf(company, channelId);
  if (!widget || widget.settings.typingMode === 'off') return;

  const active = body.trim() !== '';
  const preview = active && widget.settings.typingMode === 'preview';
  const drafts = draftsIn(company);
  const now = company.clock.now();
  // Counted from the clock, so that it also rises across a sent message and a restart.
  const seq = Math.max(now, (drafts.get(conversationId)?.seq ?? 0) + 1);
  if (preview) drafts.set(conversationId, { body, seq, untilMs: now + VISITOR_DRAFT_TTL_CAP_MS });
  else drafts.delete(conversationId);
  sendSignal(company, {
    type: 'support.typing',
    conversationId,
    actor: 'visitor',
    active,
    preview,
    name: null,
  });
}

export function findVisitorDraft(
  company: CompanyContext,
  conversationId: string,
): VisitorDraft | null {
  const draft = draftsIn(company).get(conversationsOf(company).get(conversationId).id);
  const ttlMs = (draft?.untilMs ?? 0) - company.clock.now();
  return draft && ttlMs > 0 ? { body: draft.body, seq: draft.seq, ttlMs } : null;
}
