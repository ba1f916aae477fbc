/*
 * Tells what a customer's invoices add up to: the sums outstanding, the number overdue and a
 * timeline. The sums and the count come from open invoices only, while the timeline covers all
 * invoices of the customer.
 */
import type { CustomerFacts } from '#contracts/customers/customers.ts';
import { sumByCurrency } from '#rules/finance/money.ts';
import {
  isInvoiceOpen,
  isInvoiceOverdue,
  outstandingMinor,
} from '#rules/finance/open-and-overdue-invoices.ts';
import { companyCalendar } from '#service/directory/company-day.ts';
import type { MemberContext } from '#service/frame/context.ts';
import { may } from '#service/frame/route.ts';
import { timelineOf } from '#service/records/activity.ts';
import { invoices } from './finance-records.ts';

/**
 * Gives some invoice events another name on the customer's timeline; an event not listed keeps its
 * own.
 */
const TOLD_AS: Readonly<Record<string, string>> = {
  'invoice.partially_paid': 'invoice.payment_recorded',
  'invoice.cancelled': 'invoice.voided',
};

export function invoicesOfCustomer(caller: MemberContext, customerId: string): CustomerFacts {
  // Without the right to sales the answer is empty facts, not a refusal.
  if (!may(caller, 'sales.read')) return {};
  const { today } = companyCalendar(caller);
  const own = invoices.all(caller).filter(({ customer_id }) => customer_id === customerId);
  // Narrowed once, so that the sums and the overdue count speak of the same invoices.
  const open = own.filter(isInvoiceOpen);
  return {
    summary: {
      outstanding: sumByCurrency(open.map((one) => ({ ...one, amount: outstandingMinor(one) }))),
      overdueInvoices: open.filter((one) => isInvoiceOverdue(one, today)).length,
    },
    timeline: timelineOf(caller, ...own.map(({ id }) => id)).map((event) => ({
      ...event,
      event_type: TOLD_AS[event.event_type] ?? event.event_type,
    })),
  };
}
