/*
 * Sets up the invoice, payment and expense tabs on top of the shared RecordList, which does the
 * loading, filtering and paging. Each tab supplies its columns, its statuses and the text for a
 * company without such records. Invoices can be opened by a click on their row; payments and
 * expenses share one component and have no row click.
 */
import { FileText, Receipt } from 'lucide-react';
import type { ReactNode } from 'react';
import { usePaymentDay } from '#business/finance/finance-hooks.ts';
import { useFinanceText } from '#business/finance/finance-texts.ts';
import {
  EXPENSE_STATUSES,
  type Expense,
  INVOICE_STATUSES,
  type Invoice,
  PAYMENT_STATUSES,
  type Payment,
} from '#contracts/finance/finance.ts';
import type { TableColumn } from '#core/kit/lists/data-table.tsx';
import { EmptyState } from '#core/kit/page/states.tsx';
import { dueDayOf } from '#rules/finance/open-and-overdue-invoices.ts';
import { formatMediumDate } from '#rules/texts/formats.ts';
import { useColumns } from './columns.tsx';
import type { TabProps } from './finance-books.ts';
import { RecordList } from './record-list.tsx';

export function InvoicesTab({ books, openId, onOpen, action }: TabProps & { action: ReactNode }) {
  const { f, language } = useFinanceText();
  // The derived status goes both to the chip and, as statusOf, to the filter, so the two can't
  // disagree. An invoice in the summary's overdue list is found under 'overdue' and no longer
  // under its own status.
  const { number, customer, money, status, shownStatus } = useColumns(books);
  const due: TableColumn<Invoice> = {
    key: 'due',
    label: f('due'),
    className: 'app-td-muted',
    render: (invoice) => formatMediumDate(dueDayOf(invoice), language),
  };
  return (
    <RecordList
      books={books}
      collection="invoices"
      label={f('tabInvoices')}
      searchLabel={f('searchInvoices')}
      statuses={INVOICE_STATUSES}
      statusOf={shownStatus}
      columns={[number, customer, money<Invoice>(f('total'), (row) => row.total), status, due]}
      currentId={openId}
      onRowClick={({ id }) => onOpen(id)}
      empty={
        <EmptyState
          icon={<FileText />}
          title={f('noInvoicesYet')}
          lead={f('noInvoicesLead')}
          action={action}
        />
      }
    />
  );
}

/**
 * What differs between the two kinds apart from their columns. `as const` keeps the text keys as
 * literals, so they can be checked as keys where `f` takes them.
 */
const KINDS = {
  payments: {
    label: 'tabPayments',
    search: 'searchPayments',
    heading: 'reference',
    statuses: PAYMENT_STATUSES,
  },
  expenses: {
    label: 'tabExpenses',
    search: 'searchExpenses',
    heading: 'description',
    statuses: EXPENSE_STATUSES,
  },
} as const;

type Entry = Payment | Expense;

export function FinanceRecordsTab({ kind, books }: TabProps & { kind: keyof typeof KINDS }) {
  const { f, language } = useFinanceText();
  const { customer, money, status } = useColumns(books);
  const dayOf = usePaymentDay();
  const { label, search, heading, statuses } = KINDS[kind];
  // One column list serves both record types, so cells that differ tell them apart by a property
  // that just one type has. The customer column is put in for payments alone.
  const columns: TableColumn<Entry>[] = [
    {
      key: 'name',
      label: f(heading),
      className: 'app-td-title',
      // `||` rather than `??`, so an empty text falls through as well: a payment with an empty
      // reference shows its name, and a dash if that is empty too. The bdi element keeps text of
      // another writing direction from reordering what stands around it.
      render: (row) => (
        <b>
          <bdi>{('reference' in row ? row.reference : row.description) || row.name || '—'}</bdi>
        </b>
      ),
    },
    ...(kind === 'payments' ? [customer] : []),
    money<Entry>(f('amount'), (row) => row.amount),
    status,
    {
      key: 'date',
      label: f('date'),
      className: 'app-td-muted',
      // An expense carries its own day, of which the first ten characters are kept, the length of
      // a YYYY-MM-DD day. A payment has its day worked out by the shared payment-day hook, as in
      // the overview's recent payments.
      render: (row) =>
        formatMediumDate(
          'incurred_on' in row ? row.incurred_on.slice(0, 10) : dayOf(row),
          language,
        ),
    },
  ];
  // The kind is known at run time only, so the type argument is the union of both collections and
  // the columns are typed for either record.
  return (
    <RecordList<'payments' | 'expenses'>
      collection={kind}
      label={f(label)}
      searchLabel={f(search)}
      statusOf={(row) => row.status}
      {...{ books, statuses, columns }}
      empty={
        <EmptyState
          icon={<Receipt />}
          title={f('noFinanceRecords')}
          lead={f('noFinanceRecordsLead')}
        />
      }
    />
  );
}
