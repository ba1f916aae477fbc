/*
 * Hands out what the desk holds about a contact, and erases it on request. The export covers the
 * contact, those merged into it, their visits, and the conversations that the reader may open. The
 * erasure goes through each conversation, blanking messages, attachments and tickets, then removes
 * visits and merged contacts, and at last empties the contact itself. Messages, conversations and
 * tickets keep their records, so that only their personal content goes.
 */
import { randomUUID } from 'node:crypto';
import type { SupportActor } from '#contracts/support/support.ts';
import { forgetCopies } from '#service/areas/support/copied-words.ts';
import { messagesForCustomer } from '#service/areas/support/customer/customer-messages.ts';
import {
  conversationsOf,
  identitiesOf,
  messagesOf,
  type StoredConversation,
  type StoredIdentity,
  ticketEventsOf,
  ticketsOf,
  visitsOf,
} from '#service/areas/support/desk-records.ts';
import { attachmentsOf } from '#service/areas/support/inbox/attachments.ts';
import { shownIdentity, shownMessage } from '#service/areas/support/inbox/conversation-detail.ts';
import { conversationTest } from '#service/areas/support/inbox-readers.ts';
import { forgetInTitles } from '#service/areas/support/knowledge/gaps.ts';
import { type DeskContext, saveTicket } from '#service/areas/support/tickets.ts';
import type { CompanyContext, MemberContext } from '#service/frame/context.ts';
import { changeIdentity } from './identities.ts';

/**
 * Passed through changeIdentity, the null name and customer also reach the tickets of the
 * contact's conversations.
 */
const NO_CONTACT = {
  displayName: null,
  email: null,
  phone: null,
  username: null,
  company: null,
  customerId: null,
};

/** Made to be handed to the person, so without the team's notes. */
export function exportIdentity(reader: MemberContext, identity: StoredIdentity) {
  const identityId = identity.id;
  // A merge moves conversations and visits to the target, so the merged contacts add only their
  // own details here.
  const merged = identitiesOf(reader).where({ mergedIntoId: identityId });
  const all = conversationsOf(reader).where({ identityId });
  // The reader's inbox rights apply to the export too. Of five conversations with two unreadable,
  // three are listed and conversationsInClosedInboxes is 2.
  const open = all.filter(conversationTest(reader, reader.account.id));
  return {
    identities: [identity, ...merged].map(shownIdentity),
    visits: visitsOf(reader).where({ identityId }),
    conversations: open.map(({ id, subject, channelType, createdAt }) => ({
      subject,
      channelType,
      createdAt,
      messages: messagesForCustomer(reader, id).map(shownMessage),
    })),
    // Or it would pass for all that there is.
    conversationsInClosedInboxes: all.length - open.length,
  };
}

/** Times and states stay for the reports. Who writes again is somebody new. */
export function eraseIdentity(desk: DeskContext, identityId: string): void {
  for (const conversation of conversationsOf(desk).where({ identityId })) {
    forgetInTitles(desk, conversation.id);
    forgetCopies(desk, conversation);
    eraseMessages(desk, conversation);
    // Their own only: the ticket that theirs was merged into may be somebody else's.
    for (const { id, mergedIntoId } of ticketsOf(desk).where({ conversationId: conversation.id })) {
      eraseTicket(desk, id);
      unnameInHistory(desk, conversation, mergedIntoId);
    }
  }
  for (const { id } of visitsOf(desk).where({ identityId })) visitsOf(desk).remove(id);
  // Their conversations already belong to the target. A writerId that still names one of them does
  // no harm, as the detail view falls back to the contact itself.
  for (const { id } of identitiesOf(desk).where({ mergedIntoId: identityId }))
    identitiesOf(desk).remove(id);
  // The record stays, since conversations still point to it. The erased flag makes mergeIdentity
  // refuse it from now on, and the random handle replaces the one it was known by.
  changeIdentity(desk, identityId, { ...NO_CONTACT, handle: randomUUID(), erased: true });
  // Kept last, after all the writes of the erasure; a write added below it would come after the
  // emptying.
  desk.store.emptyJournal();
}

function eraseMessages(
  company: CompanyContext,
  { id: conversationId, inboundCount }: StoredConversation,
): void {
  // The bytes go first, while the record that refers to them still exists.
  for (const { id, content } of attachmentsOf(company).where({ conversationId })) {
    company.bytes.remove(content);
    attachmentsOf(company).remove(id);
  }
  // Messages are emptied but not removed, so their number and order in the conversation stay.
  // Attachment entries remain too, under a neutral name and as rejected.
  for (const { id, author, attachments } of messagesOf(company).where({ conversationId })) {
    messagesOf(company).update(id, {
      body: '',
      content: null,
      author: unnamed(author),
      attachments: attachments.map((file) => ({ ...file, fileName: 'erased', status: 'rejected' })),
    });
  }
  conversationsOf(company).update(conversationId, {
    subject: '',
    preview: '',
    lastAuthor: null,
    waitingSince: null,
    // A reply that fails only now must not make them wait again.
    settledCount: inboundCount,
    customerWindowExpiresAt: null,
  });
}

function eraseTicket(desk: DeskContext, ticketId: string): void {
  const ticket = ticketsOf(desk).get(ticketId);
  // Only the comment of the rating is cleared. A ticket without a rating keeps its empty value.
  const csat = ticket.csat && { ...ticket.csat, comment: '' };
  saveTicket(desk, { ...ticket, subject: '', customerName: null, customerId: null, csat });
  for (const { id } of conversationsOf(desk).where({ ticketId }))
    conversationsOf(desk).update(id, { subject: '' });
  for (const { id, actor, payload } of ticketEventsOf(desk).where({ ticketId })) {
    // Free text is taken out of the payload, and the other facts, such as source or target, stay.
    const { body, reason, ...facts } = payload;
    ticketEventsOf(desk).update(id, { actor: unnamed(actor), payload: facts });
  }
}

/**
 * In the tickets that theirs was merged into, one after the other. Nothing tells which names they
 * had before: all go but those that the other customers there have now.
 */
function unnameInHistory(
  desk: DeskContext,
  { ticketId: lastId, identityId }: StoredConversation,
  mergedIntoId: string | null,
): void {
  // The conversation's ticketId names the ticket it belongs to now, where the merges ended. The
  // names of the other customers there are collected to be spared.
  const others = conversationsOf(desk)
    .where({ ticketId: lastId })
    .filter((other) => other.identityId !== identityId)
    .map((other) => identitiesOf(desk).get(other.identityId).displayName);
  // Follows the merges one by one: if T1 went into T2 and T2 into T3, the events of T2 and T3 are
  // gone through. A ticket that was never merged starts with null, and nothing happens.
  for (let next = mergedIntoId; next; next = ticketsOf(desk).get(next).mergedIntoId)
    for (const { id, actor } of ticketEventsOf(desk).where({ ticketId: next }))
      if (!others.includes(actor.name)) ticketEventsOf(desk).update(id, { actor: unnamed(actor) });
}

/**
 * Names of agents and other handlers stay; only an actor of kind customer loses its name.
 */
function unnamed(actor: SupportActor): SupportActor {
  return actor.kind === 'customer' ? { ...actor, name: null } : actor;
}
