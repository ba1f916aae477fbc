/*
 * Moves a single invoice from draft to paid, overdue or closed. A step works out the next status
 * from the record it is given and writes it through `invoices.change`, stamped by the actor's
 * clock or company day where a time is kept. The steps return the changed invoice, except `pay`,
 * which returns the payment. Since they decide by the record passed in, a caller that chains steps
 * has to hand on the newest one. `markSent` and `markOverdue` refuse nothing, so whether the
 * invoice is still open must be settled before they are called.
 */
import type { Payment } from '#contracts/finance/finance.ts';
import type { NewPayment } from '#contracts/finance/finance-calls.ts';
import { isInvoiceOpen, outstandingMinor } from '#rules/finance/open-and-overdue-invoices.ts';
import { invoices, payments, type StoredInvoice } from '#service/areas/finance/finance-records.ts';
import { companyDay } from '#service/directory/company-day.ts';
import { timestamp } from '#service/frame/clock.ts';
import type { ActorContext } from '#service/frame/context.ts';
import { conflict } from '#service/frame/refusals.ts';
import { fixParties } from './addressee.ts';

// The steps from draft to paid. None of them checks a right.

export function issue(actor: ActorContext, invoice: StoredInvoice): StoredInvoice {
  if (invoice.status !== 'draft') throw conflict('INVALID_TRANSITION', 'Only a draft is issued.');
  fixParties(actor, invoice);
  // No payment could ever close an invoice that is discounted to nothing.
  const status = invoice.total === '0' ? 'paid' : 'issued';
  return invoices.change(actor, invoice, 'issued', {
    status,
    issued_at: timestamp(actor.clock),
    issued_on: companyDay(actor),
  });
}

export function markSent(actor: ActorContext, invoice: StoredInvoice): StoredInvoice {
  // Only an issued invoice moves on to sent. One that was viewed, partly paid or overdue keeps its
  // status when it is sent again, and just gets a new `sent_at`.
  const status = invoice.status === 'issued' ? 'sent' : invoice.status;
  return invoices.change(actor, invoice, 'sent', { status, sent_at: timestamp(actor.clock) });
}

export function markViewed(actor: ActorContext, invoice: StoredInvoice): StoredInvoice {
  // The first viewing counts: later ones write nothing, so `viewed_at` keeps its time.
  if (invoice.viewed_at) return invoice;
  // An overdue or partly paid invoice gets its `viewed_at` too, but keeps the status that says
  // more.
  const isUnread = invoice.status === 'issued' || invoice.status === 'sent';
  const status = isUnread ? 'viewed' : invoice.status;
  return invoices.change(actor, invoice, 'viewed', { status, viewed_at: timestamp(actor.clock) });
}

/** A partly paid invoice keeps saying so; its due day tells the rest. */
export function markOverdue(actor: ActorContext, invoice: StoredInvoice): StoredInvoice {
  const status = invoice.status === 'partially_paid' ? invoice.status : 'overdue';
  // Set even where the status stays `partially_paid`: `watchDueDaysAnew` goes by `overdue_at` to
  // pass over invoices that already fell overdue.
  return invoices.change(actor, invoice, 'overdue', { status, overdue_at: timestamp(actor.clock) });
}

export function pay(
  actor: ActorContext,
  invoice: StoredInvoice,
  { amount, currency, reference }: Omit<NewPayment, 'invoiceId'>,
): Payment {
  if (!isInvoiceOpen(invoice)) throw conflict('INVOICE_NOT_PAYABLE', 'The invoice is not open.');
  if (currency !== invoice.currency) {
    throw conflict('CURRENCY_MISMATCH', 'The invoice is in another currency.');
  }
  // Amounts are strings of whole minor units, so BigInt keeps them exact. With 9240 owed, 5000
  // leaves 4240 and the invoice is partly paid, 9240 leaves 0 and it is paid, and 9241 gives -1
  // and is refused.
  const rest = outstandingMinor(invoice) - BigInt(amount);
  if (rest < 0n) throw conflict('OVERPAYMENT', 'This is more than the invoice still owes.');

  const status = rest === 0n ? 'paid' : 'partially_paid';
  const paid = String(BigInt(invoice.paid) + BigInt(amount));
  // The invoice carries its own running sum in `paid`, apart from the payment records, so this
  // change and the new payment belong together.
  invoices.change(actor, invoice, status, { status, paid });
  return payments.create(actor, {
    name: reference,
    status: 'recorded',
    reference,
    amount,
    currency,
    customer_id: invoice.customer_id,
    invoice_id: invoice.id,
    recorded_on: companyDay(actor),
  });
}

export function isVoidable(invoice: StoredInvoice): boolean {
  return invoice.paid === '0' && (invoice.status === 'draft' || isInvoiceOpen(invoice));
}

export function voidInvoice(
  actor: ActorContext,
  invoice: StoredInvoice,
  reason: string,
): StoredInvoice {
  // `isVoidable` would turn this invoice down as well, but under the code for closed ones; asking
  // first gives the caller the real reason.
  if (invoice.paid !== '0') throw conflict('INVOICE_HAS_PAYMENTS', 'The invoice has payments.');
  if (!isVoidable(invoice)) throw conflict('INVOICE_NOT_VOIDABLE', 'The invoice is closed.');
  const isDraft = invoice.status === 'draft';
  const changes = { status: isDraft ? 'cancelled' : 'void', void_reason: reason } as const;
  // The name of the change differs from the status for an issued invoice: `voided` against `void`.
  // For a draft both are `cancelled`, the status that `nextNumber` passes over.
  return invoices.change(actor, invoice, isDraft ? 'cancelled' : 'voided', changes);
}
