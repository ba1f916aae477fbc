import type { Invoice } from '#contracts/finance/finance.ts';
import {
  daysLate,
  isInvoiceOverdue,
  outstandingMinor,
} from '#rules/finance/open-and-overdue-invoices.ts';
import { formatMediumDate } from '#rules/texts/formats.ts';
import { companyCalendar } from '#service/directory/company-day.ts';
import {
  type AssistantHelp,
  type AssistantSkill,
  cite,
  paragraphs,
  plainName,
  replyTable,
} from '#service/records/assistant-help.ts';
import { OURS, words } from '#service/records/wish.ts';
import { totalInWords } from './currencies.ts';
import { customerName } from './finance-records.ts';
import { openInvoicesOf } from './receivables.ts';

const MOST_LISTED = 10;
const OWE = words('owe يدين يدينون تدين');
const OVERDUE = words('overdue late متأخر');

const unpaidInvoices: AssistantSkill = {
  tool: 'get_invoice',
  needs: 'sales.read',
  source: 'crm',
  subject: words('invoice receivable owed فاتورة فواتير مستحقات', OWE),
  knows: words(
    'unpaid not_paid open outstanding due money total amount customer غير_مدفوع مفتوح عميل عملاء i my لي عندي',
    OURS,
    OVERDUE,
  ),
  names: ['customers'],
  answer(asker, { named, says, say, language }) {
    // "What do we owe?" and "who owes Saffron money?" are the other way round.
    if (says(OWE) && says(words(named.length > 0 ? 'we i who من' : 'we i'))) return undefined;
    const { today } = companyCalendar(asker);
    const onlyOverdue = says(OVERDUE);
    const found = openInvoicesOf(asker).filter(
      (invoice) =>
        (named.length === 0 || named.some(({ id }) => id === invoice.customer_id)) &&
        (!onlyOverdue || isInvoiceOverdue(invoice, today)),
    );
    const whose = named.map(({ name }) => `**${plainName(name)}**`).join(' · ');
    const subject = onlyOverdue
      ? say('Overdue invoices', 'الفواتير المتأخرة')
      : say('Unpaid invoices', 'الفواتير غير المدفوعة');
    if (found.length === 0)
      return { text: paragraphs(whose, `${subject}: ${say('none.', 'لا يوجد.')}`) };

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
        whose,
        `${subject}: ${found.length} (${owed(found)})`,
        replyTable(head.split(','), rows),
      ),
      citations: listed.map(({ id, number }) => cite('invoices', { id, name: number })),
    };
  },
};

export const invoiceHelp: AssistantHelp = { skills: [unpaidInvoices] };
