/*
 * Decides from status, balance and due day whether an invoice is open, sendable or overdue, and
 * how many days late it is. An invoice counts as overdue only while it is open and something is
 * left to pay.
 */
import { daysBetween } from '#contracts/calendar-days.ts';
import type { Invoice, InvoiceStatus } from '#contracts/finance/finance.ts';

const OPEN_INVOICE_STATUSES: readonly InvoiceStatus[] = [
  'issued',
  'sent',
  'viewed',
  'overdue',
  'partially_paid',
];

type Balance = Partial<Pick<Invoice, 'total' | 'paid'>>;

export function isInvoiceOpen({ status }: Pick<Invoice, 'status'>): boolean {
  return OPEN_INVOICE_STATUSES.includes(status);
}

export function isInvoiceSendable(invoice: Pick<Invoice, 'status'>): boolean {
  return invoice.status === 'draft' || isInvoiceOpen(invoice);
}

export function outstandingMinor({ total, paid }: Balance): bigint {
  // Missing or empty amounts count as zero, and an overpaid invoice owes nothing: 500 less 700
  // gives 0.
  const rest = BigInt(total || 0) - BigInt(paid || 0);
  return rest > 0n ? rest : 0n;
}

/** `today` is the company's day, never the device's. */
export function isInvoiceOverdue(
  invoice: Balance & Pick<Invoice, 'status' | 'due_on'>,
  today: string,
): boolean {
  if (!isInvoiceOpen(invoice) || outstandingMinor(invoice) === 0n) return false;
  // Days written as YYYY-MM-DD sort as text. An invoice due today is not yet late.
  return invoice.status === 'overdue' || dueDayOf(invoice) < today;
}

export function dueDayOf({ due_on }: Pick<Invoice, 'due_on'>): string {
  return due_on.slice(0, 10);
}

export function daysLate(due: string, today: string): number {
  const days = Math.round(daysBetween(due.slice(0, 10), today));
  return Number.isNaN(days) ? 0 : Math.max(days, 0);
}
