/*
 * Provides the searchable, filterable and paged table behind the invoice, payment and expense
 * tabs. The search text goes along with the request, while status and currency are applied to the
 * rows that come back, and the narrowed pager then feeds both the table and the button for more. A
 * change elsewhere on the page raises the revision in `books`, which reloads the records.
 */
import { SearchX } from 'lucide-react';
import { type ReactNode, useState } from 'react';
import { financeStatusKey, useFinanceText } from '#business/finance/finance-texts.ts';
import type { RecordsByCollection } from '#contracts/records/record-lists.ts';
import { useNarrowedPages } from '#core/async/use-narrowed-pages.ts';
import { DataTable, type TableColumn } from '#core/kit/lists/data-table.tsx';
import { LoadMore } from '#core/kit/lists/load-more.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { SearchInput, Select } from '#core/kit/page/fields.tsx';
import { Toolbar } from '#core/kit/page/page.tsx';
import { EmptyState } from '#core/kit/page/states.tsx';
import { useCompanyRecords } from '#core/resources/company-records.ts';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useReloadOn } from '#core/resources/use-reload-on.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import type { TabProps } from './finance-books.ts';

type FinanceCollection = 'invoices' | 'payments' | 'expenses';

/**
 * An empty text in a field means that this filter is off.
 */
interface FinanceFilters {
  search: string;
  status: string;
  currency: string;
}

/**
 * The row type follows from the collection's name, so statusOf and the columns are checked against
 * the records that this collection really holds.
 */
interface RecordListProps<Name extends FinanceCollection, Row = RecordsByCollection[Name]>
  extends Pick<TabProps, 'books'> {
  collection: Name;
  label: string;
  searchLabel: string;
  statuses: readonly string[];
  /**
   * Supplied by the caller because the status shown can differ from the stored one, as for overdue
   * invoices.
   */
  statusOf(row: Row): string;
  columns: TableColumn<Row>[];
  /** For a company that has no such record at all. */
  empty: ReactNode;
  currentId?: string;
  onRowClick?(row: Row): void;
}

/** The service searches; status and currency narrow its answer here. */
export function RecordList<Name extends FinanceCollection>(props: RecordListProps<Name>) {
  // What isn't named here, such as the columns, the label and the row click, stays in `table` and
  // is handed to DataTable as it is.
  const { books, collection, searchLabel, statuses, statusOf, empty, ...table } = props;
  const { f } = useFinanceText();
  const [filters, setFilters] = useState<FinanceFilters>({ search: '', status: '', currency: '' });
  // Binds a field to one filter and keeps the other two: setting the status to 'paid' leaves the
  // search text and the currency as they are.
  const control = (name: keyof FinanceFilters) => ({
    value: filters[name],
    onChange: (value: string) => setFilters({ ...filters, [name]: value }),
  });
  const all = useCompanyRecords(useWorkspace().organizationId, collection, filters.search);
  useReloadOn(books.revision, all.resource);
  // A filter that is off lets every row pass, and those that are on must both match. The status is
  // compared through statusOf, so the filter finds what the chip displays.
  const pager = useNarrowedPages(
    all,
    (row) =>
      (!filters.status || statusOf(row) === filters.status) &&
      (!filters.currency || row.currency === filters.currency),
  );
  // Starts from the currencies known to the summary, so they can be chosen before a row with them
  // is loaded. Those of the loaded rows are added, which also covers the time before the summary
  // arrives.
  const codes = [...Object.keys(books.exponents ?? {}), ...all.items.map((row) => row.currency)];
  // An empty table has two meanings: with any filter or search on, nothing matched; with none, the
  // company has no such record, and the caller's own text is shown.
  const isNarrowed = Object.values(filters).some(Boolean);
  const noMatches = <EmptyState icon={<SearchX />} title={f('noMatches')} />;
  return (
    <>
      <Toolbar>
        <SearchInput
          size="sm"
          label={searchLabel}
          placeholder={searchLabel}
          {...control('search')}
        />
        <Select
          size="sm"
          label={f('status')}
          placeholder={f('allStatuses')}
          options={statuses.map((value) => ({ value, label: f(financeStatusKey(value)) }))}
          {...control('status')}
        />
        <CurrencyFilter codes={codes} {...control('currency')} />
      </Toolbar>
      <Card flush>
        <ResourceView resource={pager.resource} keep>
          {() => (
            <>
              <DataTable
                {...table}
                rows={pager.items}
                outOf={all.items.length}
                empty={isNarrowed ? noMatches : empty}
              />
              <LoadMore pager={pager} label={f('loadMore')} />
            </>
          )}
        </ResourceView>
      </Card>
    </>
  );
}

interface CurrencyFilterProps {
  codes: readonly string[];
  value: string;
  onChange(code: string): void;
}

/**
 * Accepts codes with repeats and in any order. Codes USD, EUR, USD with GBP chosen offer EUR, GBP,
 * USD. The empty value for no choice is dropped from the options, as the placeholder stands for
 * it.
 */
export function CurrencyFilter({ codes, ...control }: CurrencyFilterProps) {
  const { f } = useFinanceText();
  // The chosen one stays on offer when its last row is gone, or the field would show "all".
  const offered = [...new Set([...codes, control.value])].filter(Boolean).sort();
  return (
    <Select
      size="sm"
      label={f('currency')}
      placeholder={f('allCurrencies')}
      options={offered.map((value) => ({ value, label: value }))}
      {...control}
    />
  );
}
