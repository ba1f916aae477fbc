/*
 * Binds the customer and deal endpoints to one organization, so callers pass only what a single
 * call needs. Each function returns a plain object of calls, typed by CustomerCalls through the
 * route text, so a route and its entry in that contract must change together.
 */
import type { CustomerCalls } from '#contracts/customers/customer-calls.ts';
import { fetchRecord } from '#core/resources/company-records.ts';
import { productApi } from '#core/service/product-api.ts';

/** The lists come from `useCompanyRecords`. */
export function customerApi(organizationId: string) {
  const call = productApi.calls<CustomerCalls>(organizationId);
  return {
    // Goes through fetchRecord with the customers collection, unlike customer below, which calls
    // its own endpoint.
    record: (id: string) => fetchRecord(organizationId, 'customers', id),
    customer: call('GET company/crm/customers/:id'),
    view360: call('GET company/crm/customers/:id/360'),
    createCustomer: call('POST company/customers'),
    updateCustomer: call('PATCH company/crm/customers/:id'),
    addContact: call('POST company/crm/customers/:id/contacts'),
    updateContact: call('PATCH company/crm/contacts/:id'),
    removeContact: call('DELETE company/crm/contacts/:id'),
  };
}

export function dealsApi(organizationId: string) {
  const call = productApi.calls<CustomerCalls>(organizationId);
  return {
    board: call('GET company/crm/deals/board'),
    // The same way to a single record as in customerApi, here from the deals collection.
    record: (id: string) => fetchRecord(organizationId, 'deals', id),
    create: call('POST company/crm/deals'),
    update: call('PATCH company/crm/deals/:id'),
    close: call('POST company/crm/deals/:id/close'),
  };
}
