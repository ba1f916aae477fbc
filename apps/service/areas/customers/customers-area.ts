/*
 * Joins customers and deals into one area: their record kinds, routes, assistant help and sample
 * data.
 */
import type { Area } from '#service/frame/area.ts';
import { contactsAndDealsOf } from './customer-360.ts';
import { customerHelp } from './customer-help.ts';
import { customers } from './customers.ts';
import { deals, passOnDeals } from './deals.ts';
import { serveCustomers } from './routes/customer-routes.ts';
import { serveDeals } from './routes/deal-routes.ts';
import { addSampleCustomers } from './sample/sample-customers.ts';
import { addSampleDeals } from './sample/sample-deals.ts';

export const customersArea: Area = {
  name: 'customers',
  edition: 3,
  recordKinds: [customers, deals],
  assistant: customerHelp,
  aboutCustomer: contactsAndDealsOf,
  mount({ company }) {
    serveCustomers(company);
    serveDeals(company);
  },
  memberLeft: passOnDeals,
  // Customers go first, because each sample deal looks up a contact of its customer and would
  // otherwise name nobody.
  addSample(company) {
    addSampleCustomers(company);
    addSampleDeals(company);
  },
};
