import type { z } from 'zod';
import { NewCustomer } from '#contracts/customers/customer-calls.ts';
import type { Customer } from '#contracts/customers/customers.ts';
import type { ActorContext, CompanyContext, MemberContext } from '#service/frame/context.ts';
import { conflict } from '#service/frame/refusals.ts';
import { openRecord } from '#service/records/readable-records.ts';
import { defineRecordKind } from '#service/records/record-kind.ts';
import { addContact, contactsFor, contactsOf } from './contacts.ts';

export const customers = defineRecordKind<Customer>({
  collection: 'customers',
  noun: 'customer',
  toRead: 'crm.read',
  toArchive: 'crm.update',
  searchTexts: ({ email, phone, legal_name = null, tags = [] }) => [
    email,
    phone,
    legal_name,
    ...tags,
  ],
  relatedTexts: ({ id }, caller) =>
    contactsFor(caller, id).flatMap(({ name, email, phone }) => [name, email, phone]),
});

/** For somebody who booked or wrote: as the first contact, deals and contracts can name them. */
export function addCustomerFor(
  actor: ActorContext,
  person: string | null | undefined,
  input: z.input<typeof NewCustomer>,
): Customer {
  const { name, kind, email = null, phone = null } = NewCustomer.parse(input);
  const customer = customers.create(actor, { name, kind, email, phone, status: 'active' });
  if (email || phone) {
    const contact = { name: person || name, title: null, email, phone };
    addContact(actor, customer.id, { ...contact, preferredChannel: 'any' });
  }
  return customer;
}

/** Whoever is archived is no longer sold to, though an old deal of theirs may still be billed. */
export function customerToSellTo(caller: MemberContext, id: string): Customer {
  const customer = openRecord(caller, customers, id);
  if (customer.status === 'archived') {
    throw conflict('CUSTOMER_ARCHIVED', 'This customer is archived.');
  }
  return customer;
}

/** Those who are reached at this address, themselves or by a contact. */
export function customersAt(
  company: CompanyContext,
  address: string,
  { byContacts }: { byContacts: boolean },
): Customer[] {
  const email = address.toLowerCase();
  const contacts = byContacts ? contactsOf(company).where({ email }) : [];
  const employers = new Set(contacts.map(({ customer_id }) => customer_id));
  return customers
    .all(company)
    .filter(
      (one) =>
        one.status !== 'archived' && (one.email?.toLowerCase() === email || employers.has(one.id)),
    );
}

/** Where an invoice goes when its sender names no address. */
export function billingEmailOf(company: CompanyContext, customerId: string): string | null {
  const [primary] = contactsOf(company).where({ customer_id: customerId, is_primary: true });
  return customers.find(company, customerId)?.email ?? primary?.email ?? null;
}
