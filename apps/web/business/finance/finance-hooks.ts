import { useMemo } from 'react';
import type { MetricKey, Payment, PeriodKind } from '#contracts/finance/finance.ts';
import { dayInZone, deviceTimeZone } from '#contracts/time-zones.ts';
import { useAllRecords } from '#core/resources/all-records.ts';
import { fetchRecords } from '#core/resources/company-records.ts';
import { useReloadOn } from '#core/resources/use-reload-on.ts';
import { useResource } from '#core/resources/use-resource.ts';
import { useMay, useWorkspace } from '#core/session/workspace.tsx';
import { currencyExponentMap } from '#rules/finance/money.ts';
import { isInvoiceOpen } from '#rules/finance/open-and-overdue-invoices.ts';
import { fetchCurrencies, financeApi } from './finance-api.ts';
import { buildFinanceSummary, openInvoicesOfCustomer, periodRange } from './finance-facts.ts';

export function useFinanceApi() {
  const { organizationId } = useWorkspace();
  return useMemo(() => financeApi(organizationId), [organizationId]);
}

export function useFinancePermissions() {
  const has = useMay();
  return {
    has,
    salesRead: has('sales.read'),
    financeRead: has('finance.read'),
    crmRead: has('crm.read'),
    createInvoice: has('sales.create'),
    approveInvoice: has('sales.approve'),
    recordPayment: has('finance.create'),
    financeAdmin: has('finance.admin'),
    analytics: has('analytics.read'),
  };
}

/**
 * The default currency and every currency's digits, which sales may read too. No amount can be read
 * before they are settled. After a failed load the standard digits hold.
 */
export function useCurrencySettings() {
  const { organizationId } = useWorkspace();
  const resource = useResource(() => fetchCurrencies(organizationId), [organizationId]);
  const { data, state, isRefreshing } = resource;
  const exponents = useMemo(() => currencyExponentMap(data?.currencies), [data]);
  return { resource, exponents, isSettled: state !== 'loading' || isRefreshing };
}

/** On which day of the company's something was: invoices and reports count by these. */
export function useCompanyDay() {
  const { timezone = deviceTimeZone() } = useWorkspace().membership;
  return (time: string | number) => dayInZone(time, timezone);
}

export function usePaymentDay() {
  const dayOf = useCompanyDay();
  return ({ recorded_on, created_at }: Pick<Payment, 'recorded_on' | 'created_at'>) =>
    recorded_on ?? dayOf(created_at);
}

/** What a customer still owes. The overview has only the first of the company's open invoices. */
export function useUnpaidInvoices(customerId: string, enabled = true, reloadKey = 0) {
  const resource = useAllRecords('invoices', { enabled, linkedTo: customerId });
  useReloadOn(reloadKey, resource);
  const today = useCompanyDay()(Date.now());
  const openInvoices = resource.data?.filter(isInvoiceOpen) ?? null;
  return { resource, today, invoices: openInvoicesOfCustomer({ openInvoices }, customerId) };
}

/** An invoice without a number of its own goes on from it: who leaves the field empty sees it first. */
export function useNewestInvoiceNumber() {
  const { organizationId } = useWorkspace();
  const { salesRead } = useFinancePermissions();
  const { data } = useResource(
    async () => (salesRead ? fetchRecords(organizationId, 'invoices', { limit: 10 }) : null),
    [organizationId, salesRead],
  );
  return data?.items.find(({ status }) => status !== 'cancelled')?.number;
}

export function useFinanceOverview(enabled = true, reloadKey = 0) {
  const api = useFinanceApi();
  const resource = useResource(async () => (enabled ? api.overview() : null), [api, enabled]);
  useReloadOn(reloadKey, resource);
  const facts = resource.data;
  const summary = useMemo(() => facts && buildFinanceSummary(facts), [facts]);
  return { resource, facts, summary };
}

export function useMetric(key: MetricKey, kind: PeriodKind) {
  const api = useFinanceApi();
  const { timezone } = useWorkspace().membership;
  return useResource(
    () => api.metric(key, { kind, ...periodRange(kind, new Date(), timezone), timezone }),
    [api, key, kind, timezone],
  );
}
