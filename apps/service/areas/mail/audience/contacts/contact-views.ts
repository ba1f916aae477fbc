/*
 * Reads contacts for the routes: one by id, or a filtered and sorted list. Both give stored
 * contacts, which shownContact then turns into the form for callers. Archived contacts are left
 * out on both ways.
 */
import type { ContactFilterValues } from '#contracts/mail/audience/contact-calls.ts';
import type { Contact, ContactSort } from '#contracts/mail/audience/contacts.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { notFound } from '#service/frame/refusals.ts';
import {
  activeContacts,
  contactsOf,
  isFoundBy,
  pendingReasonOf,
  type StoredContact,
} from './contacts.ts';
import { memberIdsOf } from './memberships.ts';

export function getContact(company: CompanyContext, id: string): StoredContact {
  const contact = contactsOf(company).get(id);
  // An archived contact answers as if it did not exist.
  if (contact.archived) throw notFound();
  return contact;
}

export function shownContact(stored: StoredContact): Contact {
  // Address and archived are taken out so that they stay internal.
  const { address, archived, ...contact } = stored;
  return { ...contact, pendingReason: pendingReasonOf(stored) };
}

export function filteredContacts(
  company: CompanyContext,
  { q, status, listId, tag, sort }: ContactFilterValues,
): StoredContact[] {
  // Undefined means no list was asked for, while an empty set lets nobody through.
  const members = listId ? memberIdsOf(company, listId) : undefined;
  const isFound = isFoundBy(q);
  const wantedTag = tag.toLowerCase();
  const found = activeContacts(company).filter(
    (contact) =>
      (!status || contact.status === status) &&
      (!members || members.has(contact.id)) &&
      (!wantedTag || contact.tags.some((one) => one.toLowerCase() === wantedTag)) &&
      isFound(contact),
  );
  return found.sort(ORDERS[sort]);
}

type Order = (one: StoredContact, other: StoredContact) => number;

const byText = (one: string, other: string) => (one < other ? -1 : Number(one > other));

const ORDERS: Record<ContactSort, Order> = {
  created_desc: (one, other) => byText(other.createdAt, one.createdAt),
  created_asc: (one, other) => byText(one.createdAt, other.createdAt),
  email_asc: (one, other) => byText(one.address, other.address),
  // Contacts without activity hold an empty string, which sorts below any timestamp and so comes
  // last.
  activity_desc: (one, other) => byText(other.lastActivityAt, one.lastActivityAt),
};
