/*
 * Draws the filter bar and the table of customers. The parent owns the search text, the filter and
 * the open customer, and hears of each change through callbacks. The filter is applied here to the
 * pages handed in, while the search text only decides what the empty table says. Open deals come
 * as one flat list and are matched to customers by id, for the filter and for the deals column
 * alike.
 */
import { Building2, Plus } from 'lucide-react';
import { Sums } from '#business/customers/amounts.tsx';
import { ArchivedChip, KindChip } from '#business/customers/customer-chips.tsx';
import type { CustomerFilter } from '#business/customers/customer-rules.ts';
import { useCustomersText } from '#business/customers/customer-texts.ts';
import { Dotted } from '#business/customers/parts.tsx';
import type { Customer, Deal } from '#contracts/customers/customers.ts';
import type { Pager } from '#core/async/use-cursor-pages.ts';
import { useNarrowedPages } from '#core/async/use-narrowed-pages.ts';
import { DataTable, type TableColumn } from '#core/kit/lists/data-table.tsx';
import { LoadMore } from '#core/kit/lists/load-more.tsx';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Person } from '#core/kit/page/avatar.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { Chip } from '#core/kit/page/chip.tsx';
import { SearchInput } from '#core/kit/page/fields.tsx';
import { Toolbar } from '#core/kit/page/page.tsx';
import { EmptyState } from '#core/kit/page/states.tsx';
import { SegmentedControl } from '#core/kit/page/tabs.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useMay } from '#core/session/workspace.tsx';
import { formatCount, formatMediumDate } from '#rules/texts/formats.ts';
import { formatRelativeTime } from '#rules/texts/relative-time.ts';

interface CustomerFiltersProps {
  search: string;
  filter: CustomerFilter;
  onSearch(search: string): void;
  onFilter(filter: CustomerFilter): void;
}

/**
 * Keeps no state of its own. The choice for customers with open deals needs the sales.read right,
 * the same one that adds the deals column to the table, so nobody can filter by something they may
 * not see.
 */
export function CustomerFilters({ search, filter, onSearch, onFilter }: CustomerFiltersProps) {
  const { c } = useCustomersText();
  const may = useMay();
  const label = c('searchCustomers');
  return (
    <Toolbar>
      <SearchInput label={label} placeholder={label} value={search} onChange={onSearch} />
      <SegmentedControl<CustomerFilter>
        label={c('kind')}
        value={filter}
        onChange={onFilter}
        items={[
          { value: '', label: c('allCustomers') },
          { value: 'business', label: c('companies') },
          { value: 'individual', label: c('individuals') },
          ...(may('sales.read') ? [{ value: 'deals' as const, label: c('withOpenDeals') }] : []),
        ]}
      />
    </Toolbar>
  );
}

interface CustomerListProps {
  customers: Pager<Customer>;
  /**
   * Taken as open without looking at their status: the filter, the count and the sums include each
   * deal in here.
   */
  openDeals: readonly Deal[];
  search: string;
  filter: CustomerFilter;
  openId: string | null;
  onOpen(id: string): void;
  /**
   * Left out when the user cannot add a customer from here; the empty table then has no button and
   * another lead text.
   */
  onNew?(): void;
}

export function CustomerList(props: CustomerListProps) {
  const { openDeals, search, filter, openId, onOpen, onNew } = props;
  const { c } = useCustomersText();
  // Goes through the whole list on each call. The filter and the column both use it, so a customer
  // kept by the filter "deals" has at least one deal to show in its row.
  const dealsOf = (id: string) => openDeals.filter((deal) => deal.customer_id === id);
  // "deals" keeps customers with at least one open deal, "business" keeps those whose kind is
  // "business", and no filter keeps everyone. Use the narrowed result below, not props.customers,
  // or the filter has no effect.
  const customers = useNarrowedPages(props.customers, ({ id, kind }) =>
    filter === 'deals' ? dealsOf(id).length > 0 : !filter || kind === filter,
  );
  const columns = useColumns(dealsOf);
  // The search counts too, although it is not applied here, so that a search without a hit does
  // not claim there are no customers yet.
  const isNarrowed = Boolean(search || filter);
  // The button for a new customer stays when only a filter is set, but goes while there is a
  // search text. The lead text is shown only when nothing narrows the list.
  const empty = (
    <EmptyState
      icon={<Building2 />}
      title={c(isNarrowed ? 'noMatchingCustomers' : 'noCustomersYet')}
      lead={!isNarrowed && (onNew ? c('noCustomersLead') : c('fromColleaguesLead'))}
      action={
        onNew &&
        !search && (
          <SecondaryButton icon={<Plus />} onClick={onNew}>
            {c('newCustomer')}
          </SecondaryButton>
        )
      }
    />
  );
  // The footer offers more as long as there is a next cursor, even if the filter leaves few rows
  // of the pages loaded so far.
  return (
    <ResourceView resource={customers.resource} keep>
      {() => (
        <Card flush>
          <DataTable
            label={c('customers')}
            rows={customers.items}
            currentId={openId ?? undefined}
            onRowClick={({ id }) => onOpen(id)}
            footer={customers.nextCursor && <LoadMore pager={customers} label={c('loadMore')} />}
            {...{ columns, empty }}
          />
        </Card>
      )}
    </ResourceView>
  );
}

/**
 * Calls hooks for texts and rights, so it must run on each render of the list, outside any
 * condition.
 */
function useColumns(dealsOf: (customerId: string) => Deal[]): TableColumn<Customer>[] {
  const { c, language } = useCustomersText();
  const may = useMay();
  // Built in any case, but put among the columns below only with the sales.read right.
  const openDeals: TableColumn<Customer> = {
    key: 'deals',
    label: c('openDealsCol'),
    // A customer without open deals gets a dash; one with two gets a chip with 2 and the sums of
    // both.
    render({ id }) {
      const open = dealsOf(id);
      if (open.length === 0) return '—';
      return (
        <span className="cu-line">
          <Chip>{formatCount(open.length, language)}</Chip>
          <Sums of={open} />
        </span>
      );
    },
  };
  return [
    {
      key: 'name',
      label: c('name'),
      className: 'app-td-title',
      // Spreads the customer's fields as props, which is why NameCell is typed with Customer
      // itself.
      render: (row) => <NameCell {...row} />,
    },
    { key: 'kind', label: c('kind'), render: ({ kind }) => <KindChip kind={kind} /> },
    ...(may('sales.read') ? [openDeals] : []),
    {
      key: 'activity',
      label: c('lastActivityCol'),
      className: 'app-td-muted',
      render({ updated_at, created_at }) {
        // A customer without an update time is shown with the time it was created. The cell gives
        // the relative time and keeps the date in its title.
        const time = updated_at || created_at;
        return (
          <time dateTime={time} title={formatMediumDate(time, language)}>
            {formatRelativeTime(time, language)}
          </time>
        );
      },
    },
  ];
}

/**
 * The seed is the id and not the name, so it stays the same when a customer is renamed. Without
 * phone and email there is no second line.
 */
function NameCell({ id, name, phone, email, status }: Customer) {
  return (
    <span className="cu-line">
      <Person name={name} seed={id} meta={(phone || email) && <Dotted parts={[phone, email]} />} />
      <ArchivedChip status={status} />
    </span>
  );
}
