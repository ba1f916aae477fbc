import { z } from 'zod';
import { visibleName } from '#contracts/names.ts';
import type { CompanyRecord } from '#contracts/records/records.ts';
import { EmailAddress } from '#service/directory/accounts.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { defineRecordKind } from '#service/records/record-kind.ts';

export interface Customer extends CompanyRecord {
  kind: 'business' | 'individual';
  email: string | null;
  phone: string | null;
  address?: string | null;
  tax_number?: string | null;
}

export const NewCustomer = z.object({
  name: visibleName({ max: 180 }),
  kind: z.enum(['business', 'individual']).default('business'),
  email: EmailAddress.nullable().default(null),
  phone: z.string().trim().max(40).nullable().default(null),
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
  searchTexts: ({ email, phone }) => [email, phone],
});

/** Where an invoice goes when its sender names no address. */
export function billingEmailOf(company: CompanyContext, customerId: string): string | null {
  return customers.find(company, customerId)?.email ?? null;
}
