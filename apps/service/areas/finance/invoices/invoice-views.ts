/*
 * Shapes an invoice for its two kinds of reader: members of the company, and the customer who
 * holds a link. Neither view changes a record. Both take the lines from `invoiceLinesOf` and what
 * is owed from `amountDue`, which the mail uses too, so the three agree on the sum. What a member
 * gets depends on their rights, while the public view is the same for whoever opens it.
 */
import type { InvoiceDetail, PublicInvoiceView } from '#contracts/finance/finance.ts';
import {
  isInvoiceOpen,
  isInvoiceSendable,
  outstandingMinor,
} from '#rules/finance/open-and-overdue-invoices.ts';
import { logoUrlOf } from '#service/areas/companies/brand.ts';
import { billingEmailOf } from '#service/areas/customers/customers.ts';
import { exponentOf } from '#service/areas/finance/currencies.ts';
import {
  invoiceLinesOf,
  issueDayOf,
  payments,
  type StoredInvoice,
} from '#service/areas/finance/finance-records.ts';
import { paymentInstructionsOf } from '#service/areas/finance/settings/payment-instructions.ts';
import { companiesIn } from '#service/directory/companies.ts';
import type { CompanyContext, MemberContext } from '#service/frame/context.ts';
import { may } from '#service/frame/route.ts';
import { addresseeOf, issuerOf } from './addressee.ts';
import { isVoidable } from './invoice-life.ts';

/** A void or cancelled invoice asks for nothing. */
export function amountDue(invoice: StoredInvoice): string {
  // `outstandingMinor` gives a bigint, which JSON cannot carry, hence the string.
  return isInvoiceSendable(invoice) ? String(outstandingMinor(invoice)) : '0';
}

export function invoiceDetail(caller: MemberContext, invoice: StoredInvoice): InvoiceDetail {
  // Spreading `false` adds nothing, so without the right the `payments` or `billingEmail` key is
  // missing altogether rather than empty. `payable` and `voidable` use the same tests as `pay` and
  // `voidInvoice`, so they match what those steps accept for this status.
  return {
    invoice,
    items: invoiceLinesOf(caller).get(invoice.id).items,
    paid: invoice.paid,
    outstanding: amountDue(invoice),
    exponent: exponentOf(caller, invoice.currency),
    ...(may(caller, 'finance.read') && { payments: paymentsOn(caller, invoice) }),
    paymentInstructions: paymentInstructionsOf(caller),
    payable: isInvoiceOpen(invoice),
    voidable: isVoidable(invoice),
    ...(may(caller, 'sales.approve') && {
      billingEmail: billingEmailOf(caller, invoice.customer_id),
    }),
  };
}

function paymentsOn(company: CompanyContext, { id }: StoredInvoice) {
  // A payment belongs to a single invoice, so its whole amount is allocated to it.
  return payments
    .all(company)
    .filter(({ invoice_id }) => invoice_id === id)
    .map((payment) => ({ ...payment, allocated: payment.amount }));
}

/** Field by field: whatever else the records hold stays inside the company. */
export function publicView(company: CompanyContext, invoice: StoredInvoice): PublicInvoiceView {
  // The company as it is today, used for the logo and the time zone; the name comes from
  // `issuerOf`, which is given the invoice as well.
  const issuer = companiesIn(company).get(company.organizationId);
  const { number, status, currency, subtotal, discount, total, paid } = invoice;
  return {
    company: { name: issuerOf(company, invoice), logoUrl: logoUrlOf(issuer) },
    invoice: {
      ...{ number, status, currency, subtotal, discount, total, paid },
      // A day of the company's calendar, or a customer far away would read another date than it did.
      issuedAt: issueDayOf(invoice, issuer.timezone),
      dueOn: invoice.due_on,
      exponent: exponentOf(company, currency),
      taxAmount: invoice.tax_amount,
      taxRateBp: invoice.tax_rate_bp,
      outstanding: amountDue(invoice),
      notes: invoice.notes ?? undefined,
    },
    customer: addresseeOf(company, invoice),
    items: invoiceLinesOf(company).get(invoice.id).items,
    paymentInstructions: paymentInstructionsOf(company) ?? undefined,
  };
}
