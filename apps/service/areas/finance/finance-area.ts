/*
 * Gathers what finance offers into the one object that the rest of the service takes: its record
 * kinds, routes, jobs, assistant skills, approvals and the hooks for members and new companies.
 * There is hardly any logic here.
 */
import { companiesIn } from '#service/directory/companies.ts';
import type { Area } from '#service/frame/area.ts';
import { invoicesOfCustomer } from './about-customer.ts';
import { addCurrency, currencies } from './currencies.ts';
import { expenseApprovals } from './expense-approvals.ts';
import { serveFigures } from './figures/figure-routes.ts';
import { expenses, invoices, payments } from './finance-records.ts';
import { invoiceHelp } from './invoice-help.ts';
import { fallingOverdue } from './invoices/falling-overdue.ts';
import { openInvoicesOf, passOnInvoices } from './invoices/invoice-news.ts';
import { serveInvoices, servePublicInvoices } from './invoices/invoice-routes.ts';
import { addSampleFinance } from './sample/sample-finance.ts';
import { serveSettings } from './settings/setting-routes.ts';

export const financeArea: Area = {
  name: 'finance',
  recordKinds: [invoices, payments, expenses, currencies],
  assistant: invoiceHelp,
  approvals: [expenseApprovals],
  aboutCustomer: invoicesOfCustomer,
  jobs: [fallingOverdue],
  memberLeft: passOnInvoices,
  // This openInvoicesOf comes from invoice-news and takes a member. The one in receivables shares
  // its name but takes no member.
  heldBy: (company, member) => ({ invoices: openInvoicesOf(company, member).length }),
  mount({ company, api }) {
    serveInvoices(company);
    serveSettings(company);
    serveFigures(company);
    // Goes on the api and not on the company, since a customer's link carries a token and names no
    // company.
    servePublicInvoices(api);
  },
  // Drafts are refused in a currency that is not configured, so a new company starts with its base
  // currency.
  setUpCompany(company) {
    addCurrency(company, companiesIn(company).get(company.organizationId).baseCurrency);
  },
  addSample: addSampleFinance,
};
