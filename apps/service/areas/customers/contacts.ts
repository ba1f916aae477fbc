/*
 * Keeps the contacts of each customer, with one of them marked as primary. Adding, editing and
 * choosing a primary all end in saveContact, which looks for a twin and logs before it saves.
 * Editing and choosing also hand revise the version the caller saw, before anything is written.
 * Removal takes its own path, because it may have to name a successor.
 */
import { randomUUID } from 'node:crypto';
import type { ContactFields } from '#contracts/customers/customer-calls.ts';
import type { CustomerContact } from '#contracts/customers/customers.ts';
import type { ActorContext, CompanyContext, MemberContext } from '#service/frame/context.ts';
import { conflict } from '#service/frame/refusals.ts';
import { may } from '#service/frame/route.ts';
import { revise } from '#service/frame/versions.ts';
import { logActivity } from '#service/records/activity.ts';
import { companyCollection } from '#service/store/collection.ts';
import { demandChange } from './record-owner.ts';

export const TO_SEE_CONTACTS = 'company.confidential.read';

interface StoredContact extends CustomerContact {
  customer_id: string;
}

/**
 * Every where and count in here filters by customer_id, hence the index.
 */
export const contactsOf = companyCollection<StoredContact>('customer-contacts', {
  indexes: [['customer_id']],
});

/** The primary one first; none for those who may not see contacts. */
export function contactsFor(caller: MemberContext, customerId: string): StoredContact[] {
  // An empty list instead of a refusal lets a customer's overview go on without its contacts.
  if (!may(caller, TO_SEE_CONTACTS)) return [];
  // If only the other is primary, the result is 1 - 0 = 1 and it moves ahead. Equal ones give 0
  // and keep their stored order.
  return contactsOf(caller)
    .where({ customer_id: customerId })
    .sort((one, other) => Number(other.is_primary) - Number(one.is_primary));
}

/** It becomes the primary contact of a customer that has none. */
export function addContact(actor: ActorContext, customerId: string, fields: ContactFields) {
  return saveContact(actor, 'created', {
    ...storedFields(fields),
    id: randomUUID(),
    person_id: randomUUID(),
    version: 1,
    customer_id: customerId,
    is_primary: contactsOf(actor).count({ customer_id: customerId, is_primary: true }) === 0,
  });
}

/**
 * The twin check in saveContact covers edits too: taking over the address of another contact of
 * the same customer is refused.
 */
export function editContact(actor: ActorContext, id: string, seen: number, fields: ContactFields) {
  const contact = contactsOf(actor).get(id);
  const edited = revise(contact, seen, storedFields(fields));
  demandChange(contact, storedFields(fields));
  return saveContact(actor, 'updated', edited);
}

export function makePrimary(actor: ActorContext, id: string, seen: number) {
  const contacts = contactsOf(actor);
  const chosen = revise(contacts.get(id), seen, { is_primary: true });
  // Clears every primary of this customer, the chosen one included if it has the mark already; the
  // save at the end sets it again.
  for (const former of contacts.where({ customer_id: chosen.customer_id, is_primary: true })) {
    contacts.update(former.id, { is_primary: false });
  }
  return saveContact(actor, 'updated', chosen);
}

/** Invoices and offers go to the primary one, so the next takes its place. */
export function removeContact(actor: ActorContext, id: string): void {
  const contacts = contactsOf(actor);
  // Read before the removal, since the customer and the primary mark are needed afterwards to find
  // a successor.
  const { customer_id, is_primary, ...contact } = contacts.get(id);
  logActivity(actor, 'contact.removed', contact);
  contacts.remove(id);
  // Asked after the removal, so the removed contact cannot succeed itself. If it was not primary,
  // or was the last one, there is no next and nothing more changes.
  const [next] = is_primary ? contacts.where({ customer_id }, { limit: 1 }) : [];
  if (next) contacts.update(next.id, { is_primary: true, version: next.version + 1 });
}

function storedFields({ name, title, email, phone, preferredChannel }: ContactFields) {
  return { name, title, email, phone, preferred_channel: preferredChannel };
}

function saveContact(actor: ActorContext, verb: string, contact: StoredContact): StoredContact {
  if (hasTwin(actor, contact)) {
    throw conflict('CONTACT_EXISTS', 'This person is a contact of the customer already.');
  }
  logActivity(actor, `contact.${verb}`, contact);
  return contactsOf(actor).save(contact);
}

/** By the address, or without one by the name: colleagues often share a telephone. */
function hasTwin(company: CompanyContext, { id, customer_id, email, name }: StoredContact) {
  // The same address makes a twin even under another name. Where neither has an address, the same
  // name does. Its own record is left out, or every edit would collide with itself.
  return contactsOf(company)
    .where({ customer_id })
    .some((other) => other.id !== id && other.email === email && (email || other.name === name));
}
