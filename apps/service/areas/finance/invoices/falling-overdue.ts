import { addDays } from '#contracts/calendar-days.ts';
import type { Invoice } from '#contracts/finance/finance.ts';
import { zonedLocalToIso } from '#contracts/time-zones.ts';
import { isInvoiceOpen } from '#rules/finance/open-and-overdue-invoices.ts';
import { invoices } from '#service/areas/finance/finance-records.ts';
import { companyCalendar, companyDay } from '#service/directory/company-day.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { defineJob } from '#service/jobs/job.ts';
import { markOverdue } from './invoice-life.ts';
import { tellOfOverdue } from './invoice-news.ts';

export const fallingOverdue = defineJob({
  name: 'finance/overdue',
  run(company, { id }: { id: string }) {
    const invoice = invoices.find(company, id);
    if (!invoice || !isInvoiceOpen(invoice)) return;
    // The company may have changed its time zone since.
    if (companyDay(company) <= invoice.due_on) watchDueDay(company, invoice);
    else tellOfOverdue(company, markOverdue(company, invoice));
  },
});

/** For an invoice that was just issued: it falls overdue when its due day ends for the company. */
export function watchDueDay(company: CompanyContext, { id, due_on }: Invoice): void {
  const at = zonedLocalToIso(`${addDays(due_on, 1)}T00:00`, companyCalendar(company).timezone);
  if (at) fallingOverdue.schedule(company, { id }, { at, key: id });
}
