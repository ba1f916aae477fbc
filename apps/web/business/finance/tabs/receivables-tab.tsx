/*
 * Shows what customers still owe, first summed by age and then invoice by invoice. Both tables
 * follow one currency choice, which is kept in the tab because the filter sits above the first
 * table and must also reach the second. The aging figures are a request of their own, dated by the
 * summary's `today`, so the summary has to be there before that part is mounted. The open invoices
 * come straight from the summary.
 */
import { useState } from 'react';
import type { FinanceSummary } from '#business/finance/finance-facts.ts';
import { useFinanceApi } from '#business/finance/finance-hooks.ts';
import { type FinanceKey, useFinanceText } from '#business/finance/finance-texts.ts';
import type { AgingItem, Invoice } from '#contracts/finance/finance.ts';
import { DataTable, type TableColumn } from '#core/kit/lists/data-table.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { Toolbar } from '#core/kit/page/page.tsx';
import { EmptyState } from '#core/kit/page/states.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useReloadOn } from '#core/resources/use-reload-on.ts';
import { useResource } from '#core/resources/use-resource.ts';
import { daysLate, dueDayOf, outstandingMinor } from '#rules/finance/open-and-overdue-invoices.ts';
import { formatMediumDate } from '#rules/texts/formats.ts';
import { useColumns } from './columns.tsx';
import type { TabProps } from './finance-books.ts';
import { CurrencyFilter } from './record-list.tsx';

/**
 * Keyed by plain string rather than by a closed type, so a bucket that isn't listed finds no label
 * and the cell shows the text for unknown instead of failing.
 */
const BUCKET_LABELS = new Map<string, FinanceKey>([
  ['current', 'bucketCurrent'],
  ['1-30', 'bucket30'],
  ['31-60', 'bucket60'],
  ['61-90', 'bucket90'],
  ['90+', 'bucket90plus'],
]);

export function ReceivablesTab(props: TabProps) {
  const { resource, summary } = props.books;
  const { f } = useFinanceText();
  // An empty text means no narrowing, and it is the starting value. The choice lives above
  // ResourceView, so it doesn't depend on the parts below staying mounted.
  const [currency, setCurrency] = useState('');
  return (
    <ResourceView resource={resource} keep>
      {() =>
        summary && (
          <>
            <ReceivablesAging {...props} {...{ summary, currency, setCurrency }} />
            <OpenInvoicesTable {...props} {...{ summary, currency }} />
            {summary.truncated && <p className="app-note">{f('truncatedNote')}</p>}
          </>
        )
      }
    </ResourceView>
  );
}

interface PartProps extends TabProps {
  /**
   * Narrowed from the optional summary in `books`: the tab renders its parts only once it exists,
   * so they needn't check for it.
   */
  summary: FinanceSummary;
  /** Empty for all. */
  currency: string;
}

function ReceivablesAging(props: PartProps & { setCurrency(code: string): void }) {
  const { books, summary, currency, setCurrency } = props;
  const { f } = useFinanceText();
  const api = useFinanceApi();
  // Asks for the aging as of the summary's day, so both tables speak of the same day. A new
  // `today` in the summary leads to a new request.
  const aging = useResource(() => api.receivables({ asOf: summary.today }), [api, summary.today]);
  // The dependencies above don't change when an invoice or payment does, so the page's revision
  // has to trigger this reload.
  useReloadOn(books.revision, aging);

  const items = aging.data?.items ?? [];
  // Aging items have no id of their own, but the table's rows need one. It is put together from
  // currency and bucket, such as 'EUR 31-60', since a bucket can occur once for each currency.
  // This relies on a pair not coming twice.
  const rows = items
    .filter((item) => !currency || item.currency === currency)
    .map((item) => ({ ...item, id: `${item.currency} ${item.bucket}` }));
  const columns: TableColumn<AgingItem>[] = [
    {
      key: 'bucket',
      label: f('aging'),
      className: 'app-td-title',
      render({ bucket }) {
        const label = BUCKET_LABELS.get(bucket);
        return <b>{label ? f(label) : f('st_unknown')}</b>;
      },
    },
    {
      key: 'currency',
      label: f('currency'),
      className: 'fn-code',
      render: (row) => <bdi dir="ltr">{row.currency}</bdi>,
    },
    useColumns(books).money<AgingItem>(f('amount'), (row) => row.amount),
  ];
  // Taken from the unfiltered items. From `rows`, choosing EUR would leave EUR as the only choice
  // and the user couldn't switch straight to USD. Repeated codes are fine, as CurrencyFilter
  // removes them.
  const codes = items.map((item) => item.currency);
  return (
    <>
      <Toolbar end={<CurrencyFilter codes={codes} value={currency} onChange={setCurrency} />}>
        <p className="app-note">{f('agingLead')}</p>
      </Toolbar>
      <Card flush>
        <ResourceView resource={aging} keep>
          {() => (
            <DataTable<AgingItem & { id: string }>
              label={f('aging')}
              rows={rows}
              columns={columns}
              empty={<EmptyState title={f('nothingOutstanding')} />}
            />
          )}
        </ResourceView>
      </Card>
    </>
  );
}

function OpenInvoicesTable({ books, summary, currency, openId, onOpen }: PartProps) {
  const { f, language } = useFinanceText();
  const { number, customer, money, status, isOverdue } = useColumns(books);
  const rows = summary.open.filter((invoice) => !currency || invoice.currency === currency);
  // Leaves out the whole card, title included, as the aging table above already has a text for
  // nothing outstanding. The return has to stay below the hooks, so that their order is the same
  // in every render.
  if (rows.length === 0) return null;

  const due: TableColumn<Invoice> = {
    key: 'due',
    label: f('due'),
    // For an overdue invoice the number of days late replaces the due date, while the others show
    // their day. Both this and the status chip go by the summary's overdue list, so they agree
    // within a row.
    render: (invoice) =>
      isOverdue(invoice)
        ? f('daysLate', { n: daysLate(invoice.due_on, summary.today) })
        : formatMediumDate(dueDayOf(invoice), language),
  };
  // The amount column shows what remains to be paid, unlike the invoice tab, which shows the
  // invoice total.
  return (
    <Card flush title={f('openInvoices')}>
      <DataTable<Invoice>
        label={f('openInvoices')}
        rows={rows}
        columns={[number, customer, due, money<Invoice>(f('remaining'), outstandingMinor), status]}
        currentId={openId}
        onRowClick={({ id }) => onOpen(id)}
      />
    </Card>
  );
}
