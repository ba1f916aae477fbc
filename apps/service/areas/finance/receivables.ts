import type { AgingItem, Invoice } from '#contracts/finance/finance.ts';
import { sumByCurrency } from '#rules/finance/money.ts';
import {
  daysLate,
  isInvoiceOpen,
  outstandingMinor,
} from '#rules/finance/open-and-overdue-invoices.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { invoices } from './finance-records.ts';
import { watchDueDay } from './invoices/falling-overdue.ts';

const BUCKETS = [
  { bucket: 'current', from: 0, to: 0 },
  { bucket: '1-30', from: 1, to: 30 },
  { bucket: '31-60', from: 31, to: 60 },
  { bucket: '61-90', from: 61, to: 90 },
  { bucket: '90+', from: 91, to: Number.POSITIVE_INFINITY },
];

/** The longest due first. */
export function openInvoicesOf(company: CompanyContext): Invoice[] {
  return invoices
    .all(company)
    .filter(isInvoiceOpen)
    .sort((one, other) => one.due_on.localeCompare(other.due_on));
}

/** The company has moved to another time zone, where their due days end earlier or later. */
export function watchDueDaysAnew(company: CompanyContext): void {
  for (const invoice of openInvoicesOf(company))
    if (!invoice.overdue_at) watchDueDay(company, invoice);
}

/** What is owed now, by how late it is on the day `asOf`. */
export function agingOf(company: CompanyContext, asOf: string): AgingItem[] {
  const debts = openInvoicesOf(company).map((invoice) => ({
    currency: invoice.currency,
    amount: outstandingMinor(invoice),
    late: daysLate(invoice.due_on, asOf),
  }));
  return BUCKETS.flatMap(({ bucket, from, to }) => {
    const sums = sumByCurrency(debts.filter(({ late }) => from <= late && late <= to));
    return sums.map((sum) => ({ ...sum, bucket }));
  }).sort((one, other) => one.currency.localeCompare(other.currency));
}
