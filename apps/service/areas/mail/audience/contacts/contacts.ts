import type { Contact, PendingReason } from '#contracts/mail/audience/contacts.ts';
import { timestamp } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { matchesQuery } from '#service/records/listing.ts';
import { companyCollection } from '#service/store/collection.ts';

export interface StoredContact extends Omit<Contact, 'lists' | 'pendingReason'> {
  /** The e-mail in small letters: what no two contacts share. */
  address: string;
  /** Kept for its address, so that who left is not written to when they are imported again. */
  archived: boolean;
}

export const contactsOf = companyCollection<StoredContact>('mail/contacts', {
  indexes: [['address'], ['archived', 'createdAt'], ['archived', 'status', 'createdAt']],
});

export function addressOf(email: string): string {
  return email.trim().toLowerCase();
}

export function findContact(company: CompanyContext, email: string): StoredContact | undefined {
  return contactsOf(company).where({ address: addressOf(email) })[0];
}

const SAID: Record<string, PendingReason> = { unconfirmed: 'NOT_CONFIRMED', no: 'SAID_NO' };

/** Why mail has not begun so far. */
export function pendingReasonOf({
  status,
  consent: { said },
}: StoredContact): PendingReason | undefined {
  if (status !== 'pending') return undefined;
  return said ? SAID[said] : 'NEVER_ASKED';
}

/** Everybody who stands in the address book, whatever their status. */
export function activeContacts(company: CompanyContext): StoredContact[] {
  return contactsOf(company).where({ archived: false });
}

/** By any part of address or name. An empty search finds everybody. */
export function isFoundBy(search: string): (contact: StoredContact) => boolean {
  return ({ address, firstName, lastName }) =>
    !search || matchesQuery([address, firstName, lastName], search);
}

/** What the mail itself tells: their version stays, since no member changed anything. */
export function contactHeard(company: CompanyContext, contactId: string): void {
  const contact = contactsOf(company).find(contactId);
  const lastActivityAt = timestamp(company.clock);
  if (contact) contactsOf(company).save({ ...contact, lastActivityAt });
}
