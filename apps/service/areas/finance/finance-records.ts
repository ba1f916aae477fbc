/*
 * Defines how invoices, payments and expenses are stored, which permission reading them takes and
 * which records they link to. Invoice lines lie in a collection of their own, under the invoice's
 * id. The customer's name is looked up when needed and not copied into the record, so related
 * texts follow a renamed customer.
 */
import type {
  Expense,
  Invoice,
  InvoiceLine,
  MinorAmount,
  Payment,
} from '#contracts/finance/finance.ts';
import { dayInZone } from '#contracts/time-zones.ts';
import type { MemberContext } from '#service/frame/context.ts';
import { namedFor } from '#service/records/readable-records.ts';
import { defineRecordKind } from '#service/records/record-kind.ts';
import { companyCollection } from '#service/store/collection.ts';

export interface StoredInvoice extends Invoice {
  /**
   * Starts at "0" when the invoice is drafted.
   */
  paid: MinorAmount;
  deal_id: string | null;
  subtotal: MinorAmount;
  discount: MinorAmount;
  /**
   * In hundredths of a percent: 750 is 7.5 %.
   */
  tax_rate_bp: number;
  tax_amount: MinorAmount;
  notes: string | null;
  /** An account id. */
  created_by: string | null;
  void_reason?: string;
}

/** Those that were issued before their day was kept have that of `timezone`. */
export function issueDayOf({ issued_on, issued_at }: Invoice, timezone: string) {
  // The stored day comes first because it stays put when the company changes its time zone. A
  // draft has neither field, so callers must expect no day.
  return issued_on ?? (issued_at && dayInZone(issued_at, timezone));
}

export const invoices = defineRecordKind<StoredInvoice>({
  collection: 'invoices',
  noun: 'invoice',
  toRead: 'sales.read',
  relatedTexts: customerName,
  // The deal's id is null for an invoice that came from no deal.
  links: ({ customer_id, deal_id }) => [
    { collection: 'customers', id: customer_id },
    { collection: 'deals', id: deal_id },
  ],
});

/** Apart from the invoice's record, which lists read whole. */
export const invoiceLinesOf = companyCollection<{ id: string; items: InvoiceLine[] }>(
  'invoice-lines',
);

export const payments = defineRecordKind<Payment>({
  collection: 'payments',
  noun: 'payment',
  toRead: 'finance.read',
  isSearched: false,
  relatedTexts: customerName,
  links: ({ customer_id, invoice_id }) => [
    { collection: 'customers', id: customer_id },
    { collection: 'invoices', id: invoice_id },
  ],
});

export const expenses = defineRecordKind<Expense>({
  collection: 'expenses',
  noun: 'expense',
  toRead: 'finance.read',
});

export function customerName(
  { customer_id }: { customer_id: string },
  caller: MemberContext,
): string[] {
  // Looked up on behalf of the caller. Where nothing is found the list is empty, so users of its
  // first entry need a fallback.
  const customer = namedFor(caller, 'customers', customer_id);
  return customer ? [customer.name] : [];
}
