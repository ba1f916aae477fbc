/*
 * Fills a company with sample currencies, payment instructions, invoices and expenses. Invoices
 * are taken through the real steps of `invoice-life.ts` by actors set some days back, so statuses,
 * sums and payment records come about as they do in use. Expenses are simply stored in their final
 * state. The calendar's today is the fixed point from which due days and expense days are counted.
 */
import { addDays } from '#contracts/calendar-days.ts';
import { isInvoiceOpen, outstandingMinor } from '#rules/finance/open-and-overdue-invoices.ts';
import { addCurrency } from '#service/areas/finance/currencies.ts';
import { expenses, invoices } from '#service/areas/finance/finance-records.ts';
import { draftInvoice } from '#service/areas/finance/invoices/drafting.ts';
import { watchDueDay } from '#service/areas/finance/invoices/falling-overdue.ts';
import * as life from '#service/areas/finance/invoices/invoice-life.ts';
import { savePaymentInstructions } from '#service/areas/finance/settings/payment-instructions.ts';
import { companyCalendar } from '#service/directory/company-day.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { sampleId } from '#service/sample/ids.ts';
import { sampleActor, samplePerson } from '#service/sample/people.ts';
import { INVOICE_STORIES, type InvoiceStory } from './invoice-stories.ts';

const TERM_DAYS = 30;
const VAT_BP = 500;

/**
 * Description, amount in minor units, currency, status, who submitted it, and how many days ago.
 * `as const` keeps the roles and statuses as literal types.
 */
const EXPENSES = [
  ['Design software, yearly licences', '432000', 'USD', 'approved', 'admin', 47],
  ['Client dinner', '118000', 'AED', 'rejected', 'sales', 21],
  ['طباعة لوحات العرض', '86000', 'AED', 'reimbursed', 'sales', 11],
  ['Stone and veneer samples', '64050', 'USD', 'approved', 'manager', 4],
  ['Taxis for site visits', '21500', 'AED', 'submitted', 'employee', 1],
] as const;

export function addSampleFinance(company: CompanyContext): void {
  // Added ahead of the stories and expenses that use them.
  for (const code of ['AED', 'KWD']) addCurrency(company, code);
  savePaymentInstructions(company, {
    accountName: 'Cedar & Palm Interiors LLC',
    bankName: 'Gulf Harbour Bank, Dubai',
    iban: 'AE00 0000 0012 3456 7890 123',
    swift: 'GHBKAEXX',
  });
  for (const story of INVOICE_STORIES) addInvoice(company, story);

  for (const [description, amount, currency, status, by, daysAgo] of EXPENSES) {
    expenses.create(sampleActor(company, by, { daysAgo }), {
      ...{ description, amount, currency, status },
      name: description,
      incurred_on: addDays(companyCalendar(company).today, -daysAgo),
      submitted_by: samplePerson(by).accountId,
    });
  }
}

function addInvoice(company: CompanyContext, story: InvoiceStory): void {
  const { currency, daysAgo, reached } = story;
  // Its own `daysAgo` hides the story's on purpose of use: drafting and the payments fall on
  // different days.
  const daniel = (daysAgo: number) => sampleActor(company, 'finance', { daysAgo });
  // For what no member does: the customer's viewing and the falling overdue.
  const nobody = (daysAgo: number) => ({ ...daniel(daysAgo), account: undefined });
  const owner = sampleActor(company, 'owner', { daysAgo });

  // The due day is today plus 30 less the age: nine days ago for a story of 39 days, 25 days ahead
  // for one of 5.
  const draft = draftInvoice(daniel(daysAgo), {
    id: sampleId(`invoice ${story.key}`),
    customerId: sampleId(`customer ${story.customer}`),
    currency,
    dueOn: addDays(companyCalendar(company).today, TERM_DAYS - daysAgo),
    items: story.lines.map(([description, quantity, unitAmount]) => ({
      description,
      quantity,
      unitAmount,
    })),
    discount: story.discount,
    taxRateBp: VAT_BP,
    notes: story.notes,
  });
  if (reached === 'draft') return;
  // Read anew before a step, since `draft` still holds the invoice as it was before issuing, and
  // the steps decide by status and `paid`.
  const current = () => invoices.find(company, draft.id) ?? draft;

  life.issue(owner, draft);
  if (reached === 'void') life.voidInvoice(owner, current(), 'Written at last year’s rate');
  if (reached === 'sent' || reached === 'viewed') life.markSent(owner, current());
  // Viewed the day after it was issued, so a story that reaches `viewed` must be at least one day
  // old.
  if (reached === 'viewed') life.markViewed(nobody(daysAgo - 1), current());
  for (const { daysAgo, reference, amount } of story.payments ?? []) {
    // Taken when its turn comes, so earlier payments of the story are already deducted.
    const paid = amount ?? String(outstandingMinor(current()));
    life.pay(daniel(daysAgo), current(), { currency, reference, amount: paid });
  }

  // Paid and void invoices have no due day left to watch.
  if (!isInvoiceOpen(current())) return;
  // The invoice falls overdue on the day after its due day: at 39 days it was due 9 days ago and
  // is marked 8 days ago. At exactly 30 days it is due today and is still watched.
  if (daysAgo > TERM_DAYS) life.markOverdue(nobody(daysAgo - TERM_DAYS - 1), current());
  else watchDueDay(company, current());
}
