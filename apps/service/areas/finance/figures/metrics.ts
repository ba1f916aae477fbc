/*
 * Computes the figures behind the metric keys. A measure reads one kind of record, keeps those
 * whose status counts and whose day lies in the period, and reduces them to a series. Money ends
 * as an entry per currency, a count as a single entry without one. No permissions are checked
 * here, so callers do that first.
 */
import type { Metric, MetricKey } from '#contracts/finance/finance.ts';
import { dayInZone } from '#contracts/time-zones.ts';
import { type MoneyItem, sumByCurrency } from '#rules/finance/money.ts';
import { deals } from '#service/areas/customers/deals.ts';
import {
  expenses,
  invoices,
  issueDayOf,
  payments,
  type StoredInvoice,
} from '#service/areas/finance/finance-records.ts';
import type { CompanyContext } from '#service/frame/context.ts';

/** Both days are included, and are days of that time zone. */
interface Period {
  from: string;
  to: string;
  timezone: string;
}

/**
 * The period carries the time zone, because records that hold a moment instead of a day are placed
 * by it.
 */
type Measure = (company: CompanyContext, period: Period) => Metric['series'];

export const METRICS: Record<MetricKey, Measure> = {
  'sales.won': (company, period) => seriesOf(closedIn(company, period, 'won')),
  'sales.deals_won': (company, period) => countOf(closedIn(company, period, 'won')),
  'sales.deals_lost': (company, period) => countOf(closedIn(company, period, 'lost')),
  'sales.invoiced': (company, period) =>
    seriesOf(issuedIn(company, period).map((each) => ({ ...each, amount: each.total }))),
  'sales.invoices': (company, period) => countOf(issuedIn(company, period)),
  'sales.tax': (company, period) =>
    seriesOf(issuedIn(company, period).map((each) => ({ ...each, amount: each.tax_amount }))),
  'finance.received': receivedIn,
  'finance.expenses': (company, period) =>
    seriesOf(
      expenses
        .all(company)
        .filter(({ status }) => status === 'approved' || status === 'reimbursed')
        .filter(({ incurred_on }) => includes(period, incurred_on)),
    ),
};

/**
 * Shared by the metric and the overview's month, so both count alike. The day recorded with the
 * payment wins, and the moment of creation stands in where there is none.
 */
export function receivedIn(company: CompanyContext, period: Period) {
  return seriesOf(
    payments
      .all(company)
      .filter(({ status }) => status === 'recorded')
      .filter(({ recorded_on, created_at }) =>
        includes(period, recorded_on ?? dayInZone(created_at, period.timezone)),
      ),
  );
}

function issuedIn(company: CompanyContext, period: Period): StoredInvoice[] {
  return invoices
    .all(company)
    .filter(({ status }) => status !== 'void')
    .filter((invoice) => {
      // A draft has no issue day yet and drops out here, although its status passes the filter
      // above.
      const day = issueDayOf(invoice, period.timezone);
      return day && includes(period, day);
    });
}

function closedIn(company: CompanyContext, period: Period, outcome: 'won' | 'lost') {
  return deals
    .all(company)
    .filter(({ status }) => status === outcome)
    .filter(
      ({ closed_at }) => closed_at && includes(period, dayInZone(closed_at, period.timezone)),
    );
}

/**
 * Yields an entry even for no records, with the value "0".
 */
function countOf(records: readonly unknown[]) {
  return [{ value: String(records.length) }];
}

/**
 * Compares as text, which matches calendar order as long as both sides are written YYYY-MM-DD.
 */
function includes({ from, to }: Period, day: string): boolean {
  return from <= day && day <= to;
}

/**
 * A currency without items gets no entry, so an empty period shows up as an absent value and not
 * as zero.
 */
function seriesOf(items: readonly MoneyItem[]) {
  return sumByCurrency(items).map(({ currency, amount }) => ({ currency, value: amount }));
}
