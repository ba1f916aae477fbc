/*
 * Builds the column definitions that the finance tables share, and with them the rule for when an
 * invoice counts as overdue. That rule rests on the ids in the loaded summary, not on the row
 * itself, so tables that take their status from here agree with the overview.
 */
import { CustomerName } from '#business/finance/customer-name.tsx';
import { useFinanceText } from '#business/finance/finance-texts.ts';
import { InvoiceNumber } from '#business/finance/invoice-parts.tsx';
import { FinanceStatusChip, Money } from '#business/finance/money-view.tsx';
import type { Invoice, MinorAmount } from '#contracts/finance/finance.ts';
import type { TableColumn } from '#core/kit/lists/data-table.tsx';
import type { TabProps } from './finance-books.ts';

/** The columns that several of the page's tables have. */
export function useColumns({ nameOf, exponents, summary }: TabProps['books']) {
  const { f } = useFinanceText();
  // Before the summary arrives this is an empty set, so nothing counts as overdue and rows show
  // their own status. Ids that aren't in the summary's overdue list are treated the same way.
  const overdueIds = new Set(summary?.overdue.invoices.map(({ id }) => id));
  const isOverdue = ({ id }: { id: string }) => overdueIds.has(id);
  const shownStatus = (row: { id: string; status: string }) =>
    isOverdue(row) ? 'overdue' : row.status;

  const number: TableColumn<Invoice> = {
    key: 'number',
    label: f('number'),
    className: 'app-td-title',
    render: (invoice) => <InvoiceNumber number={invoice.number} />,
  };
  const customer: TableColumn<{ id: string; customer_id?: string }> = {
    key: 'customer',
    label: f('customer'),
    render: ({ customer_id }) => <CustomerName id={customer_id} nameOf={nameOf} />,
  };
  const status: TableColumn<{ id: string; status: string }> = {
    key: 'status',
    label: f('status'),
    render: (row) => <FinanceStatusChip status={shownStatus(row)} />,
  };
  // A function, because the tables differ in the heading and in which amount they show. The key is
  // fixed to 'amount', so a table can hold one such column. The currency comes from the row, and
  // the amount stays in minor units until Money renders it with the exponents.
  const money = <Row extends { currency: string }>(
    label: string,
    amountOf: (row: Row) => MinorAmount | bigint,
  ): TableColumn<Row> => ({
    key: 'amount',
    label,
    className: 'app-td-num',
    render: (row) => <Money amount={amountOf(row)} currency={row.currency} exponents={exponents} />,
  });

  return { number, customer, status, money, isOverdue, shownStatus };
}
