/*
 * Lets the assistant answer questions about unpaid and overdue invoices, in English and Arabic.
 * The skill is matched by its word lists, then turns down questions about what the company itself
 * owes by returning undefined. Otherwise it filters the open invoices by the customers named and
 * by lateness, and replies with a total, a table and citations.
 */
import type { Invoice } from '#contracts/finance/finance.ts';
import {
  daysLate,
  isInvoiceOverdue,
  outstandingMinor,
} from '#rules/finance/open-and-overdue-invoices.ts';
import { companyCalendar } from '#service/directory/company-day.ts';
import {
  type AssistantHelp,
  type AssistantSkill,
  cite,
  listed,
  paragraphs,
  plainName,
} from '#service/records/assistant-help.ts';
import { OURS, words } from '#service/records/wish.ts';
import { totalInWords } from './currencies.ts';
import { customerName } from './finance-records.ts';
import { openInvoicesOf } from './receivables.ts';

/**
 * Kept apart from the subject words because the answer also tests for it, to tell who owes whom.
 */
const OWE = words('owe يدين يدينون تدين');
const OVERDUE = words('overdue late متأخر متأخرة');

const unpaidInvoices: AssistantSkill = {
  tool: 'get_invoice',
  needs: 'sales.read',
  source: 'crm',
  subject: words('invoice receivable owed فاتورة فواتير مستحقات', OWE),
  knows: words(
    'unpaid not_paid open outstanding due money total amount customer غير_مدفوع غير_مدفوعة مفتوح مفتوحة عميل عملاء i my لي عندي',
    OURS,
    OVERDUE,
  ),
  names: ['customers'],
  answer(asker, { named, says, say, date, table, language }) {
    // "What do we owe?", «فواتير علينا» and "who owes Saffron money?" are the other way round.
    if (says(words('علينا'))) return undefined;
    // "Who" counts only when a customer is named: "who owes us money?" is answered, "who owes
    // Saffron money?" is not.
    if (says(OWE) && says(words(named.length > 0 ? 'we i who من' : 'we i'))) return undefined;
    // So is "owed to Saffron", unlike "are we owed", "owed to us" and "owed by Saffron".
    const [isOurs, isTheirs] = [says(words('us our')), says(words('by'))];
    // "Owed to us" has "us" and "owed by Saffron" has "by", so the two flags differ and the answer
    // goes on. "Owed to Saffron" has neither and "owed by us" has both, so they are equal and it
    // stops.
    if (says(words('owed')) && !says(words('we')) && isOurs === isTheirs) return undefined;
    const { today } = companyCalendar(asker);
    const onlyOverdue = says(OVERDUE);
    // With no customer named, the invoices of all customers pass. With several, one match is
    // enough.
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

    // Adds up what is still outstanding, not the totals, so a part payment lowers the figure. It
    // serves the heading and the single rows.
    const owed = (invoices: Invoice[]) =>
      totalInWords(
        asker,
        invoices.map((one) => ({ ...one, amount: outstandingMinor(one) })),
        language,
      );
    return {
      text: paragraphs(
        whose,
        `${subject}: ${found.length} (${owed(found)})`,
        table(found, {
          [say('Invoice', 'الفاتورة')]: ({ number }) => number,
          [say('Customer', 'العميل')]: (invoice) => customerName(invoice, asker)[0] ?? '—',
          [say('Unpaid', 'المتبقي')]: (invoice) => owed([invoice]),
          [say('Due', 'الاستحقاق')]: ({ due_on }) => date(due_on),
          // An invoice that is not late gives 0, which is shown as a dash.
          [say('Days late', 'أيام التأخير')]: ({ due_on }) => daysLate(due_on, today) || '—',
        }),
      ),
      citations: listed(found).map(({ id, number }) => cite('invoices', { id, name: number })),
    };
  },
};

export const invoiceHelp: AssistantHelp = { skills: [unpaidInvoices] };
