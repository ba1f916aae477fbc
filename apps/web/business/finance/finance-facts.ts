/*
 * Turns loaded finance facts into the figures the screens show, without fetching anything. Open
 * invoices are first reduced to those with money still owing and sorted; the totals, the overdue
 * part and a customer's own list all build on that result. Amounts are summed per currency.
 * `periodRange` separately gives the day range for metrics.
 */
import { todayIso } from '#contracts/calendar-days.ts';
import type { FinanceOverviewFacts, Invoice, PeriodKind } from '#contracts/finance/finance.ts';
import { dayInZone } from '#contracts/time-zones.ts';
import { currencyExponentMap, sumByCurrency } from '#rules/finance/money.ts';
import { isInvoiceOverdue, outstandingMinor } from '#rules/finance/open-and-overdue-invoices.ts';

/**
 * Narrowed to one property so that `useUnpaidInvoices` can pass a customer's invoices without a
 * whole overview.
 */
type OpenInvoices = Pick<FinanceOverviewFacts, 'openInvoices'>;

export type FinanceSummary = ReturnType<typeof buildFinanceSummary>;

export function buildFinanceSummary(facts: FinanceOverviewFacts) {
  const { today, timezone, truncated } = facts;
  const open = stillOwing(facts);
  // Compares with the day given in the facts, not the device clock, and keeps the due-date order
  // of `open`.
  const overdue = open.filter((invoice) => isInvoiceOverdue(invoice, today));
  const received = facts.receivedThisMonth ?? [];
  // `sales` and `finance` record whether each part was supplied, since absent data otherwise looks
  // like an empty list or zero total. Payments run newest first, with the id breaking ties;
  // `toSorted` leaves the facts unchanged.
  return {
    today,
    timezone,
    truncated,
    exponents: currencyExponentMap(facts.currencies),
    sales: Boolean(facts.openInvoices),
    finance: Boolean(facts.receivedThisMonth),
    open,
    openCount: open.length,
    outstanding: owedFor(open),
    overdue: { count: overdue.length, amounts: owedFor(overdue), invoices: overdue },
    receivedThisMonth: sumOfSeries(received),
    recentPayments: facts.recentPayments.toSorted(
      (one, other) =>
        other.created_at.localeCompare(one.created_at) || other.id.localeCompare(one.id),
    ),
  };
}

export function openInvoicesOfCustomer(facts: OpenInvoices | null, customerId: string): Invoice[] {
  return stillOwing(facts).filter(({ customer_id }) => customer_id === customerId);
}

/** Entries without a currency are left out. */
export function sumOfSeries(series: readonly { value: string; currency?: string }[]) {
  return sumByCurrency(series.map(({ value, currency = '' }) => ({ currency, amount: value })));
}

/** From the first day of the period until today, as days of that zone or else of this device. */
export function periodRange(kind: PeriodKind, now = new Date(), timeZone?: string) {
  const to = timeZone ? dayInZone(now, timeZone) : todayIso(now);
  const month = Number(to.slice(5, 7));
  // The quarter steps back to its first month: June gives 6 - (5 % 3) = 4, March gives 3 - (2 % 3)
  // = 1.
  const first = { year: 1, quarter: month - ((month - 1) % 3), month }[kind];
  // The year is cut from the same zoned day as the month, so both ends agree around New Year.
  return { from: `${to.slice(0, 4)}-${String(first).padStart(2, '0')}-01`, to };
}

function stillOwing(facts: OpenInvoices | null): Invoice[] {
  // `filter` returns a copy, so sorting does not reorder the caller's array. Amounts are bigint,
  // hence `0n`; the id keeps the order stable for equal due dates.
  return (facts?.openInvoices ?? [])
    .filter((invoice) => outstandingMinor(invoice) > 0n)
    .sort((one, other) => one.due_on.localeCompare(other.due_on) || one.id.localeCompare(other.id));
}

function owedFor(invoices: readonly Invoice[]) {
  return sumByCurrency(
    invoices.map((invoice) => ({ currency: invoice.currency, amount: outstandingMinor(invoice) })),
  );
}
