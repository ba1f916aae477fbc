import type { Invoice } from '#contracts/finance/finance.ts';
import {
  daysLate,
  isInvoiceOverdue,
  outstandingMinor,
} from '#rules/finance/open-and-overdue-invoices.ts';
import { recordPath } from '#rules/records/record-paths.ts';
import { formatMediumDate } from '#rules/texts/formats.ts';
import { customers } from '#service/areas/customers/customers.ts';
import { companyCalendar } from '#service/directory/company-day.ts';
import type { MemberContext } from '#service/frame/context.ts';
import { may } from '#service/frame/route.ts';
import {
  type AssistantHelp,
  type AssistantSkill,
  asking,
  paragraphs,
  replyTable,
  sayingIn,
} from '#service/records/assistant-help.ts';
import { matchesQuery } from '#service/records/listing.ts';
import { totalInWords } from './currencies.ts';
import { customerName } from './finance-records.ts';
import { openInvoicesOf } from './receivables.ts';

const MOST_LISTED = 10;
const ASKS_FOR_OVERDUE = /\b(overdue|late)\b|متأخر/i;

const unpaidInvoices: AssistantSkill = {
  tool: 'get_invoice',
  needs: 'sales.read',
  source: 'crm',
  words: asking(/\b(invoices|receivables|owes?)\b|فواتير|كم فاتورة|مستحقات/),
  answer(asker, { text, language }) {
    const say = sayingIn(language);
    const { today } = companyCalendar(asker);
    const onlyOverdue = ASKS_FOR_OVERDUE.test(text);
    const found = ofNamedCustomers(asker, text).filter(
      (invoice) => !onlyOverdue || isInvoiceOverdue(invoice, today),
    );
    const subject = onlyOverdue
      ? say('Overdue invoices', 'الفواتير المتأخرة')
      : say('Unpaid invoices', 'الفواتير غير المدفوعة');
    if (found.length === 0) return { text: `${subject}: ${say('none.', 'لا يوجد.')}` };

    const owed = (invoices: Invoice[]) =>
      totalInWords(
        asker,
        invoices.map((one) => ({ ...one, amount: outstandingMinor(one) })),
        language,
      );
    const listed = found.slice(0, MOST_LISTED);
    const head = say(
      'Invoice,Customer,Unpaid,Due,Days late',
      'الفاتورة,العميل,المتبقي,الاستحقاق,أيام التأخير',
    );
    const rows = listed.map((invoice) => [
      invoice.number,
      customerName(invoice, asker)[0] ?? '—',
      owed([invoice]),
      formatMediumDate(invoice.due_on, language),
      daysLate(invoice.due_on, today) || '—',
    ]);
    return {
      text: paragraphs(
        `${subject}: ${found.length} (${owed(found)})`,
        replyTable(head.split(','), rows),
      ),
      citations: listed.map(({ id, number }) => ({
        type: 'invoice',
        id,
        label: number,
        href: recordPath('invoices', id),
      })),
    };
  },
};

export const invoiceHelp: AssistantHelp = { skills: [unpaidInvoices] };

/** The open invoices of the customers that the question names, or else of all. */
function ofNamedCustomers(asker: MemberContext, text: string): Invoice[] {
  const known = may(asker, 'crm.read') ? customers.all(asker) : [];
  const named = known.filter(({ name }) => matchesQuery([text], name)).map(({ id }) => id);
  return openInvoicesOf(asker).filter(
    ({ customer_id }) => named.length === 0 || named.includes(customer_id),
  );
}
