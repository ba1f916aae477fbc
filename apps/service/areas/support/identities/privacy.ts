import { randomUUID } from 'node:crypto';
import type { SupportActor } from '#contracts/support/support.ts';
import { notificationsOf } from '#service/areas/notifications/notifications.ts';
import { attachmentsOf } from '#service/areas/support/conversation/attachments.ts';
import { shownIdentity, shownMessage } from '#service/areas/support/conversation/detail.ts';
import { messagesForCustomer } from '#service/areas/support/customer/customer-messages.ts';
import { linkTo } from '#service/areas/support/desk-notices.ts';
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
import { type DeskContext, saveTicket } from '#service/areas/support/tickets.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { changeIdentity } from './identities.ts';

const NO_CONTACT = {
  displayName: null,
  email: null,
  phone: null,
  username: null,
  company: null,
  customerId: null,
};

/** Made to be handed to the person, so without the team's notes. */
export function exportIdentity(company: CompanyContext, identity: StoredIdentity) {
  const identityId = identity.id;
  const merged = identitiesOf(company).where({ mergedIntoId: identityId });
  return {
    identities: [identity, ...merged].map(shownIdentity),
    visits: visitsOf(company).where({ identityId }),
    conversations: conversationsOf(company)
      .where({ identityId })
      .map(({ id, subject, channelType, createdAt }) => ({
        subject,
        channelType,
        createdAt,
        messages: messagesForCustomer(company, id).map(shownMessage),
      })),
  };
}

/** Times and states stay for the reports. Who writes again is somebody new. */
export function eraseIdentity(desk: DeskContext, identityId: string): void {
  for (const conversation of conversationsOf(desk).where({ identityId })) {
    eraseMessages(desk, conversation);
    // A merge of tickets leaves the conversation's first one behind.
    const first = ticketsOf(desk).where({ conversationId: conversation.id });
    for (const id of new Set([conversation.ticketId, ...first.map((ticket) => ticket.id)]))
      eraseTicket(desk, id);
  }
  for (const { id } of visitsOf(desk).where({ identityId })) visitsOf(desk).remove(id);
  for (const { id } of identitiesOf(desk).where({ mergedIntoId: identityId }))
    identitiesOf(desk).remove(id);
  changeIdentity(desk, identityId, { ...NO_CONTACT, handle: randomUUID(), erased: true });
}

function eraseMessages(company: CompanyContext, { id: conversationId }: StoredConversation): void {
  for (const { id, content } of attachmentsOf(company).where({ conversationId })) {
    company.bytes.remove(content);
    attachmentsOf(company).remove(id);
  }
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
  });
}

function eraseTicket(desk: DeskContext, ticketId: string): void {
  const ticket = ticketsOf(desk).get(ticketId);
  const csat = ticket.csat && { ...ticket.csat, comment: '' };
  saveTicket(desk, { ...ticket, subject: '', customerName: null, customerId: null, csat });
  for (const { id, actor, payload } of ticketEventsOf(desk).where({ ticketId })) {
    const { body, reason, name, ...facts } = payload;
    ticketEventsOf(desk).update(id, { actor: unnamed(actor), payload: facts });
  }
  for (const { id } of notificationsOf(desk).where({ link: linkTo(ticket) }))
    notificationsOf(desk).remove(id);
}

function unnamed(actor: SupportActor): SupportActor {
  return actor.kind === 'customer' ? { ...actor, name: null } : actor;
}
