/*
 * Connects the calls on invoices and payments to the steps that carry them out. A member's route
 * names the right it requires, which matters because the steps themselves check none. Where a
 * caller acts on an existing invoice, the record is opened, compared with what the caller last
 * saw, and only then changed. The one public route has no member behind it: its token tells both
 * the company and the invoice.
 */
import type { Hono } from 'hono';
import {
  FINANCE_CALLS,
  type NewInvoice,
  PUBLIC_INVOICE_CALLS,
} from '#contracts/finance/finance-calls.ts';
import { outstandingMinor } from '#rules/finance/open-and-overdue-invoices.ts';
import { customers, customerToSellTo } from '#service/areas/customers/customers.ts';
import { invoices, type StoredInvoice } from '#service/areas/finance/finance-records.ts';
import type { MemberContext } from '#service/frame/context.ts';
import { conflict, notFound } from '#service/frame/refusals.ts';
import { forAnybody, type PublicEnv, requires, type ServiceEnv } from '#service/frame/route.ts';
import { serving } from '#service/frame/serving.ts';
import { refuseUnseen } from '#service/frame/versions.ts';
import { logAudit } from '#service/records/audit.ts';
import { findKind, openRecord } from '#service/records/readable-records.ts';
import { draftInvoice } from './drafting.ts';
import { watchDueDay } from './falling-overdue.ts';
import { issue, markViewed, pay, voidInvoice } from './invoice-life.ts';
import { invoiceLinks, send } from './invoice-mail.ts';
import { tellApprovers } from './invoice-news.ts';
import { invoiceDetail, publicView } from './invoice-views.ts';

export function serveInvoices(company: Hono<ServiceEnv>): void {
  const serve = serving(company, FINANCE_CALLS);

  serve('POST company/invoices', requires('sales.create'), (c, { input }) => {
    // Throws on a wrong customer or deal, so it has to come before the draft is made and the
    // approvers are told.
    checkParties(c.var, input);
    const draft = draftInvoice(c.var, input);
    tellApprovers(c.var, draft);
    return draft;
  });

  serve('GET company/invoices/:id/detail', requires('sales.read'), (c, { id }) =>
    invoiceDetail(c.var, openRecord(c.var, invoices, id)),
  );

  serve('POST company/invoices/:id/issue', requires('sales.approve'), (c, { id, input }) => {
    const issued = issue(c.var, asSeen(c.var, id, input.version));
    // Without this an invoice issued here would not fall overdue by itself. The route for sending
    // needs no such line, as `send` does it for a draft that it issues.
    watchDueDay(c.var, issued);
    return issued;
  });

  serve('POST company/invoices/:id/send', requires('sales.approve'), (c, { id, input }) =>
    send(c.var, asSeen(c.var, id, input.version), input.to),
  );

  serve('POST company/invoices/:id/void', requires('sales.approve'), (c, { id, input }) => {
    const closed = voidInvoice(c.var, asSeen(c.var, id, input.version), input.reason);
    // The action is named after the status reached: `invoice.cancelled` for a draft,
    // `invoice.void` for an issued invoice.
    logAudit(c.var, `invoice.${closed.status}`, `invoice:${id}`, closed.number, input.reason);
    return closed;
  });

  serve('POST company/payments', requires('finance.create'), (c, { input, seen }) => {
    const invoice = openRecord(c.var, invoices, input.invoiceId);
    // What is compared is the amount still owed, not the version. A customer's viewing leaves that
    // amount as it was, while another payment changes it.
    refuseUnseen({ outstanding: String(outstandingMinor(invoice)) }, seen);
    return pay(c.var, invoice, input);
  });
}

export function servePublicInvoices(api: Hono<PublicEnv>): void {
  const serve = serving(api, PUBLIC_INVOICE_CALLS);
  serve('GET product/invoices/public/:token', forAnybody, (c, { token }) => {
    const grant = invoiceLinks.peek(c.var, token);
    // A token without a grant and a grant whose invoice is gone get the same answer.
    if (!grant) throw notFound();
    // The grant supplies the organization, which turns the visitor's context into one that company
    // records can be looked up with.
    const company = { ...c.var, organizationId: grant.organizationId };
    const invoice = invoices.find(company, grant.invoiceId);
    if (!invoice) throw notFound();
    // This GET writes on the first visit. The view is built from the record that `markViewed`
    // returns, so the customer already reads the new status.
    return publicView(company, markViewed(company, invoice));
  });
}

/** The invoice, if it is still as the caller saw it. */
function asSeen(caller: MemberContext, id: string, version: number): StoredInvoice {
  const invoice = openRecord(caller, invoices, id);
  refuseUnseen({ version: invoice.version }, { version });
  return invoice;
}

function checkParties(caller: MemberContext, { customerId, dealId }: NewInvoice): void {
  // Without a deal the customer has to pass `customerToSellTo`. With one, it is enough that the
  // caller can open both records and that they belong together.
  if (!dealId) {
    customerToSellTo(caller, customerId);
    return;
  }
  openRecord(caller, customers, customerId);
  const deal = openRecord(caller, findKind(caller, 'deals'), dealId);
  // Deals are fetched by kind, so their type does not promise a `customer_id`; a deal without that
  // field counts as a mismatch.
  if (!('customer_id' in deal) || deal.customer_id !== customerId) {
    throw conflict('DEAL_CUSTOMER_MISMATCH', 'The deal belongs to another customer.');
  }
}
