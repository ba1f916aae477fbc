import type { SentInvoice } from '#contracts/finance/finance.ts';
import { linkIn } from '#contracts/language.ts';
import { formatMoney } from '#rules/finance/money.ts';
import { isInvoiceSendable } from '#rules/finance/open-and-overdue-invoices.ts';
import { mailText } from '#rules/texts/bidi.ts';
import { formatWorkDate } from '#rules/texts/formats.ts';
import { defineTexts } from '#rules/texts/text-table.ts';
import { billingEmailOf } from '#service/areas/customers/customers.ts';
import { exponentOf } from '#service/areas/finance/currencies.ts';
import type { StoredInvoice } from '#service/areas/finance/finance-records.ts';
import { sendOut } from '#service/areas/outbox/outbox.ts';
import { DAY_MS } from '#service/frame/clock.ts';
import type { MemberContext } from '#service/frame/context.ts';
import { conflict } from '#service/frame/refusals.ts';
import { defineTokens } from '#service/frame/tokens.ts';
import { watchDueDay } from './falling-overdue.ts';
import { issue, markSent } from './invoice-life.ts';
import { amountDue } from './invoice-views.ts';

/** Customers come back to an invoice for as long as they must keep their books. */
export const invoiceLinks = defineTokens<{ organizationId: string; invoiceId: string }>('invoice', {
  lifetimeMs: 10 * 366 * DAY_MS,
});

const MAIL = defineTexts({
  subject: ['Invoice {number} from {company}', 'الفاتورة {number} من {company}'],
  text: [
    '{amount} is due by {date}. Open the link to view and print the invoice.',
    'المبلغ المستحق {amount}، وموعد سداده {date}. يمكن عرض الفاتورة وطباعتها عبر الرابط.',
  ],
});

/** Each sending makes a new link, and ends the one before. Without an address nothing is sent. */
export function send(caller: MemberContext, seen: StoredInvoice, address?: string): SentInvoice {
  if (!isInvoiceSendable(seen)) throw conflict('INVOICE_NOT_SENDABLE', 'The invoice is closed.');
  const isDraft = seen.status === 'draft';
  const issued = isDraft ? issue(caller, seen) : seen;
  const to = address ?? billingEmailOf(caller, seen.customer_id);
  const invoice = to ? markSent(caller, issued) : issued;
  if (isDraft) watchDueDay(caller, invoice);

  const grant = { organizationId: caller.organizationId, invoiceId: invoice.id };
  invoiceLinks.revokeWhere(caller, ({ invoiceId }) => invoiceId === invoice.id);
  // In the fragment, which no browser sends to a server or passes on as referrer.
  const fragment = `token=${invoiceLinks.issue(caller, grant)}`;
  // Not left to the mail: many a sender copies the link into a chat.
  const link = linkIn(caller.company.locale, `${caller.origin}/invoice#${fragment}`);
  if (to) sendOut(caller, { channel: 'mail', to, link, ...mailWords(caller, invoice) });
  return { emailed: to !== null, to, link };
}

function mailWords(caller: MemberContext, invoice: StoredInvoice) {
  const { name, locale } = caller.company;
  const { number, currency, due_on } = invoice;
  const amount = formatMoney(amountDue(invoice), currency, locale, exponentOf(caller, currency));
  return {
    replyTo: caller.account.email,
    subject: mailText(MAIL, locale, 'subject', { number, company: name }),
    text: MAIL.text(locale, 'text', {
      amount,
      date: formatWorkDate(due_on, locale, { dateStyle: 'long' }),
    }),
  };
}
