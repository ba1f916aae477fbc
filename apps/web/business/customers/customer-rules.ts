import { MAX_CUSTOMER_TAGS } from '#contracts/customers/customer-limits.ts';
import type { CustomerContact, CustomerKind, DealRecord } from '#contracts/customers/customers.ts';
import { compactPhone } from '#contracts/phone-number.ts';
import type { InvoicePrefill } from '#rules/finance/invoice-draft-rules.ts';

/** Empty for all customers; "deals" for those with open deals. */
export type CustomerFilter = '' | CustomerKind | 'deals';

/** The Arabic keyboard has a comma of its own. */
export function parseTags(text: string): string[] {
  const tags = text.split(/[,،]/).map((tag) => tag.trim());
  return tags.filter(Boolean).slice(0, MAX_CUSTOMER_TAGS);
}

/** Those with an address: the deal's contact first, then the primary one. */
export function signersOf(contacts: readonly CustomerContact[], dealPersonId: string | null) {
  const rank = (contact: CustomerContact) =>
    contact.person_id === dealPersonId ? 2 : Number(contact.is_primary);
  return contacts
    .toSorted((one, other) => rank(other) - rank(one))
    .flatMap(({ name, email }) => (email ? { name, email } : []));
}

export function invoiceOfDeal(deal: DealRecord): InvoicePrefill {
  return {
    customerId: deal.customer_id,
    dealId: deal.id,
    sourceName: deal.name,
    currency: deal.currency,
    lines: [{ description: deal.name, quantity: 1, unitMinor: deal.amount }],
  };
}

/** Hotlines are short. An extension is for whoever answers. */
const DIALLED = /^\+?\d{3,15}(?!\d)/;

/** Undefined for what no telephone could dial, such as "ask Sam". */
export function dialLink(phone: string): string | undefined {
  const [number] = DIALLED.exec(compactPhone(phone)) ?? [];
  return number && `tel:${number}`;
}
