/*
 * Binds the finance endpoints, and the one record lookup finance needs, to an organization.
 * Callers get one function per endpoint, with the paths and types checked against the shared
 * contracts.
 */
import type { FinanceCalls } from '#contracts/finance/finance-calls.ts';
import type { RecordCalls } from '#contracts/records/record-calls.ts';
import { productApi } from '#core/service/product-api.ts';

/** The lists come from `useCompanyRecords`. */
export function financeApi(organizationId: string) {
  const call = productApi.calls<FinanceCalls & RecordCalls>(organizationId);
  // Each call builds a new object. `useFinanceApi` therefore memoizes it by organization; hooks
  // that list the api as a dependency would otherwise see a change on every render.
  return {
    createInvoice: call('POST company/invoices'),
    invoiceDetail: call('GET company/invoices/:id/detail'),
    issue: call('POST company/invoices/:id/issue'),
    // A draft is issued first.
    send: call('POST company/invoices/:id/send', { steps: 2 }),
    voidInvoice: call('POST company/invoices/:id/void'),
    recordPayment: call('POST company/payments'),
    currencies: call('GET company/finance/currencies'),
    changeCurrencies: call('PUT company/finance/currencies'),
    paymentInstructions: call('GET company/payment-instructions'),
    savePaymentInstructions: call('POST company/payment-instructions', { repeatable: true }),
    overview: call('GET company/finance/overview'),
    receivables: call('GET company/reports/receivables'),
    metric: call('GET company/metrics/:key'),
    // Fixes the first path parameter, so callers give only the id: `customer('c1')` fills
    // `:collection` with 'customers' and `:id` with 'c1'.
    customer: (id: string) => call('GET company/records/:collection/:id')('customers', id),
  };
}

export function fetchCurrencies(organizationId: string) {
  return financeApi(organizationId).currencies();
}
