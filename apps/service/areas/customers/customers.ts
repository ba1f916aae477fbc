import { z } from 'zod';
import { EmailAddress } from '#contracts/accounts/account-fields.ts';
import { CRM_LENGTHS } from '#contracts/customers/customer-limits.ts';
import { CUSTOMER_KINDS, type Customer } from '#contracts/customers/customers.ts';
import { visibleName } from '#contracts/names.ts';
import type { ActorContext, CompanyContext } from '#service/frame/context.ts';
import { defineRecordKind } from '#service/records/record-kind.ts';
import { addContact, contactsOf } from './contacts.ts';

export const NewCustomer = z.object({
  name: visibleName({ max: CRM_LENGTHS.name }),
  kind: z.enum(CUSTOMER_KINDS).default('business'),
  email: EmailAddress.nullable().default(null),
  phone: z.string().trim().max(CRM_LENGTHS.phone).nullable().default(null),
});

export const customers = defineRecordKind<Customer>({
  collection: 'customers',
  noun: 'customer',
  toRead: 'crm.read',
  toArchive: 'crm.update',
  creation: {
    permission: 'crm.create',
    fieldsFrom: (body) => ({ ...NewCustomer.parse(body), status: 'active' }),
  },
  searchTexts: ({ email, phone, legal_name = null, tags = [] }) => [
    email,
    phone,
    legal_name,
    ...tags,
  ],
});

/** For somebody who booked or wrote: as the first contact, deals and contracts can name them. */
export function addCustomerFor(
  actor: ActorContext,
  person: string | null | undefined,
  input: z.input<typeof NewCustomer>,
): Customer {
  const customer = customers.create(actor, { ...NewCustomer.parse(input), status: 'active' });
  const { id, name, email, phone } = customer;
  if (email || phone) {
    const contact = { name: person || name, title: null, email, phone };
    addContact(actor, id, { ...contact, preferredChannel: 'any' });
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
