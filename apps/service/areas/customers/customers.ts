import { z } from 'zod';
import { CRM_LENGTHS, CUSTOMER_KINDS, type Customer } from '#contracts/customers/customers.ts';
import { visibleName } from '#contracts/names.ts';
import { EmailAddress } from '#service/directory/accounts.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { defineRecordKind } from '#service/records/record-kind.ts';
import { contactsOf } from './contacts.ts';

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

/** Where an invoice goes when its sender names no address. */
export function billingEmailOf(company: CompanyContext, customerId: string): string | null {
  const [primary] = contactsOf(company).where({ customer_id: customerId, is_primary: true });
  return customers.find(company, customerId)?.email ?? primary?.email ?? null;
}
