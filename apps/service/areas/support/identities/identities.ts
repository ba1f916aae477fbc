/*
 * Changes a support contact and carries the change into the records that repeat it. Linking a
 * customer and merging two contacts both end in changeIdentity, which updates the contact and then
 * refreshes the tickets of its conversations. A merge first repoints contacts, conversations and
 * visits, so that this last step finds the moved conversations under the target.
 */
import type { Customer } from '#contracts/customers/customers.ts';
import {
  conversationsOf,
  identitiesOf,
  type StoredIdentity,
  ticketsOf,
  visitsOf,
} from '#service/areas/support/desk-records.ts';
import { announceChange } from '#service/areas/support/notices/desk-stream.ts';
import { type DeskContext, recordEvent, saveTicket } from '#service/areas/support/tickets.ts';
import { Refusal } from '#service/frame/refusals.ts';

/** Their tickets repeat the name and the customer record. */
export function changeIdentity(desk: DeskContext, id: string, changes: Partial<StoredIdentity>) {
  // Name and customer are taken from the updated record, not from the changes, so a change of
  // blocked alone still writes the current values to the tickets.
  const { displayName: customerName, customerId } = identitiesOf(desk).update(id, changes);
  for (const conversation of conversationsOf(desk).where({ identityId: id })) {
    const ticket = ticketsOf(desk).get(conversation.ticketId);
    announceChange(desk, { conversationId: conversation.id, reason: 'conversation' });
    // After a merge of tickets it may be somebody else's.
    if (ticket.conversationId !== conversation.id) continue;
    // Compared before the ticket is saved, while it still holds the old link. Unlinking (null)
    // records no event.
    if (customerId && customerId !== ticket.customerId)
      recordEvent(desk, ticket.id, 'customer_linked');
    saveTicket(desk, { ...ticket, customerName, customerId });
  }
}

/**
 * Linking replaces the company too: a customer that is no business, or null, clears it.
 */
export function linkCustomer(desk: DeskContext, id: string, customer: Customer | null): void {
  const company = customer?.kind === 'business' ? customer.name : null;
  changeIdentity(desk, id, { customerId: customer?.id ?? null, company });
}

/** The target gets the conversations, and whatever the source writes from now on. */
export function mergeIdentity(desk: DeskContext, sourceId: string, identityId: string): void {
  const identities = identitiesOf(desk);
  const source = identities.get(sourceId);
  // A repeated merge into the same target ends quietly, before the check that would refuse a
  // source already merged.
  if (source.mergedIntoId === identityId) return;
  const target = identities.find(identityId);
  const isGone = ({ mergedIntoId, erased }: StoredIdentity) => mergedIntoId || erased;
  if (!target || sourceId === identityId || isGone(source) || isGone(target)) {
    throw new Refusal(400, 'INVALID_REFERENCE', 'These two cannot be merged.');
  }
  // Contacts merged into the source earlier are repointed as well. With A in B, merging B into C
  // sets both to C, so a pointer never leads to another merged contact.
  for (const { id } of [source, ...identities.where({ mergedIntoId: sourceId })]) {
    identities.update(id, { mergedIntoId: identityId });
  }
  // The source becomes the writer only where none is noted; an earlier writerId survives a second
  // merge.
  for (const { id, writerId = sourceId } of conversationsOf(desk).where({ identityId: sourceId })) {
    conversationsOf(desk).update(id, { identityId, writerId });
  }
  for (const { id } of visitsOf(desk).where({ identityId: sourceId })) {
    visitsOf(desk).update(id, { identityId });
  }
  // The target's own values win and the source fills the gaps. A block on either one holds for
  // both.
  changeIdentity(desk, identityId, {
    displayName: target.displayName ?? source.displayName,
    company: target.company ?? source.company,
    customerId: target.customerId ?? source.customerId,
    blocked: target.blocked || source.blocked,
  });
}
