/*
 * Answers the finance overview, the receivables ageing report and single metrics over a company's
 * own routes. Each route names the permissions it needs. The overview and the metrics then check
 * further, because what a caller may see there depends on the part or the key. The sums come from
 * the metrics table and the receivables helpers, and nothing here writes.
 */
import type { Hono } from 'hono';
import {
  type FinanceOverviewFacts,
  METRIC_PERMISSIONS,
  type MetricKey,
} from '#contracts/finance/finance.ts';
import { FINANCE_CALLS } from '#contracts/finance/finance-calls.ts';
import { currenciesOf } from '#service/areas/finance/currencies.ts';
import { payments } from '#service/areas/finance/finance-records.ts';
import { agingOf, openInvoicesOf } from '#service/areas/finance/receivables.ts';
import { companyCalendar } from '#service/directory/company-day.ts';
import type { MemberContext } from '#service/frame/context.ts';
import { notFound } from '#service/frame/refusals.ts';
import { demand, may, requires, type ServiceEnv } from '#service/frame/route.ts';
import { serving } from '#service/frame/serving.ts';
import { newestFirst } from '#service/records/listing.ts';
import { METRICS, receivedIn } from './metrics.ts';

const MAX_OPEN_INVOICES = 500;
const RECENT_PAYMENTS = 6;

export function serveFigures(company: Hono<ServiceEnv>): void {
  const serve = serving(company, FINANCE_CALLS);

  serve('GET company/finance/overview', requires('sales.read', 'finance.read'), (c) =>
    overviewFor(c.var),
  );

  serve(
    'GET company/reports/receivables',
    [requires('sales.read'), requires('finance.read')],
    (c, { input }) => ({ items: agingOf(c.var, input.asOf) }),
  );

  // The route asks for analytics.read, and the metric's own permission is demanded on top, so a
  // caller from sales is still refused finance.received.
  serve('GET company/metrics/:key', requires('analytics.read'), (c, { key, input }) => {
    // Comes before the permission lookup, which needs a key that the table knows.
    if (!isMetricKey(key)) throw notFound();
    demand(c.var, METRIC_PERMISSIONS[key]);
    const { from, to, timezone = c.var.company.timezone } = input;
    return { series: METRICS[key](c.var, { from, to, timezone }) };
  });
}

function isMetricKey(key: string): key is MetricKey {
  // Looks at own keys, since `in` would also accept inherited names such as "constructor".
  return Object.hasOwn(METRICS, key);
}

/**
 * Callers may hold just one of the two permissions, so each half is gated by itself. Without
 * sales.read openInvoices is null, which differs from an empty list.
 */
function overviewFor(caller: MemberContext): FinanceOverviewFacts {
  const { today, timezone } = companyCalendar(caller);
  const open = may(caller, 'sales.read') ? openInvoicesOf(caller) : null;
  const seesFinance = may(caller, 'finance.read');
  // From the first of the month up to today: on 2027-03-14 this runs from 2027-03-01 to
  // 2027-03-14.
  const month = { from: `${today.slice(0, 7)}-01`, to: today, timezone };
  const recorded = seesFinance
    ? payments.all(caller).filter(({ status }) => status === 'recorded')
    : [];
  return {
    today,
    timezone,
    currencies: currenciesOf(caller),
    truncated: (open?.length ?? 0) > MAX_OPEN_INVOICES,
    openInvoices: open?.slice(0, MAX_OPEN_INVOICES) ?? null,
    receivedThisMonth: seesFinance ? receivedIn(caller, month) : null,
    recentPayments: newestFirst(recorded, (each) => each.created_at).slice(0, RECENT_PAYMENTS),
  };
}
