/*
 * Lists a customer's unpaid invoices with what is still owed and how late each one is. The hook
 * supplies the invoices together with `today`, and each row compares its invoice with that day to
 * choose its note and its chip.
 */
import { Amount } from '#business/customers/amounts.tsx';
import { ListCard } from '#business/customers/parts.tsx';
import { useUnpaidInvoices } from '#business/finance/finance-hooks.ts';
import { useFinanceText } from '#business/finance/finance-texts.ts';
import { FinanceStatusChip } from '#business/finance/money-view.tsx';
import type { Invoice } from '#contracts/finance/finance.ts';
import { ListEntry } from '#core/kit/lists/list-entry.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import {
  daysLate,
  dueDayOf,
  isInvoiceOverdue,
  outstandingMinor,
} from '#rules/finance/open-and-overdue-invoices.ts';
import { formatCount, formatMediumDate } from '#rules/texts/formats.ts';

interface UnpaidInvoicesCardProps {
  customerId: string;
  version: number;
  onOpen(id: string): void;
}

export function UnpaidInvoicesCard({ customerId, version, onOpen }: UnpaidInvoicesCardProps) {
  const { f } = useFinanceText();
  // One `today` is shared by all rows, so they cannot disagree about the current day within a
  // render.
  const { resource, today, invoices } = useUnpaidInvoices(customerId, true, version);
  // The callback ignores its argument: the resource governs when the card is drawn, while the rows
  // come from `invoices`.
  return (
    <ResourceView resource={resource} keep>
      {() => (
        <ListCard
          title={f('unpaidInvoices')}
          empty={f('noUnpaidInvoices')}
          rows={invoices.map((invoice) => (
            <InvoiceRow key={invoice.id} {...{ today, invoice, onOpen }} />
          ))}
        />
      )}
    </ResourceView>
  );
}

interface InvoiceRowProps {
  invoice: Invoice;
  today: string;
  onOpen(id: string): void;
}

function InvoiceRow({ invoice, today, onOpen }: InvoiceRowProps) {
  const { f, language } = useFinanceText();
  // Decides two things at once: the note counts days late instead of naming the due day, and the
  // chip shows 'overdue' in place of the invoice's own status. Keeping one flag stops the two from
  // contradicting each other.
  const isOverdue = isInvoiceOverdue(invoice, today);
  const note = isOverdue
    ? f('daysLate', { n: formatCount(daysLate(invoice.due_on, today), language) })
    : f('dueOn', { date: formatMediumDate(dueDayOf(invoice), language) });
  // The amount is the part still outstanding, not the invoice total, so it can differ from the
  // figure on the invoice.
  return (
    <li>
      <ListEntry title={invoice.number} note={note} onOpen={() => onOpen(invoice.id)} />
      <Amount of={{ amount: outstandingMinor(invoice), currency: invoice.currency }} />
      <FinanceStatusChip status={isOverdue ? 'overdue' : invoice.status} />
    </li>
  );
}
