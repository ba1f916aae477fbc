/*
 * Gives the finance start view: a row of key figures above the latest overdue invoices and
 * payments. Most of it reads the one summary in `books`, so the cards share a single loading
 * state, while the two month figures each fetch their own metric and reload when the page's
 * revision rises. Permissions decide which cards are rendered, and a card that isn't rendered
 * doesn't run its hooks either.
 */
import { ClockAlert, FileText, HandCoins, Hourglass, Receipt } from 'lucide-react';
import type { ReactNode } from 'react';
import { CustomerName } from '#business/finance/customer-name.tsx';
import { sumOfSeries } from '#business/finance/finance-facts.ts';
import {
  useFinancePermissions,
  useMetric,
  usePaymentDay,
} from '#business/finance/finance-hooks.ts';
import { useFinanceText } from '#business/finance/finance-texts.ts';
import { Money, MoneyList } from '#business/finance/money-view.tsx';
import type { MetricKey, RecentPayment } from '#contracts/finance/finance.ts';
import { ListEntry } from '#core/kit/lists/list-entry.tsx';
import { Card, StatCard } from '#core/kit/page/card.tsx';
import { EmptyState } from '#core/kit/page/states.tsx';
import type { Tone } from '#core/kit/styles/tone.ts';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useReloadOn } from '#core/resources/use-reload-on.ts';
import type { MoneyItem } from '#rules/finance/money.ts';
import { daysLate, outstandingMinor } from '#rules/finance/open-and-overdue-invoices.ts';
import { formatCount, formatMediumDate } from '#rules/texts/formats.ts';
import type { TabProps } from './finance-books.ts';
import './overview-tab.css';

/**
 * Limits the rows of the overdue card. The count in the figure above comes from the summary and
 * isn't limited: with 9 overdue invoices the figure says 9 and the card lists 6.
 */
const OVERDUE_SHOWN = 6;

/**
 * Sales rights bring the overdue invoices, finance rights the recent payments, so a user with one
 * of them sees one card. The note at the end appears when the summary says it is truncated.
 */
export function OverviewTab(props: TabProps) {
  const { f } = useFinanceText();
  const { salesRead, financeRead } = useFinancePermissions();
  return (
    <>
      <Figures {...props} />
      <div className="app-halves fn-latest">
        {salesRead && <OverdueCard {...props} />}
        {financeRead && <RecentPaymentsCard {...props} />}
      </div>
      {props.books.summary?.truncated && <p className="app-note">{f('truncatedNote')}</p>}
    </>
  );
}

function Figures({ books }: TabProps) {
  const { f, language } = useFinanceText();
  const { salesRead, financeRead, analytics } = useFinancePermissions();
  const { summary, exponents } = books;
  // Counts as loading only while there is no summary yet. A later reload leaves the old figures
  // standing instead of blanking the cards.
  const loading = books.resource.state === 'loading' && !summary;
  // The default covers a summary that hasn't arrived, when the amounts are undefined. MoneyList
  // takes several items, as amounts in different currencies can't be added into one.
  const total = (items: MoneyItem[] = []) => <MoneyList items={items} exponents={exponents} />;
  // Returns a list because the card's foot takes one: a single entry once the summary is there,
  // none before, so no count is shown for figures that aren't known.
  const count = (label: string, value: number | undefined, tone: Tone) =>
    summary ? [{ label, value: formatCount(value, language), tone }] : [];
  // Both a count of 0 and a missing summary give the muted tone. For a count of exactly 0 the card
  // also prints a plain 0 instead of a money list that has no items.
  const overdueTone = summary?.overdue.count ? 'danger' : 'muted';
  return (
    <div className="app-stats">
      {salesRead && analytics && (
        <MonthFigure
          metric="sales.invoiced"
          icon={<FileText />}
          label={f('invoicedThisMonth')}
          books={books}
        />
      )}
      {financeRead && (
        <StatCard
          icon={<HandCoins />}
          tone="success"
          label={f('receivedThisMonth')}
          value={total(summary?.receivedThisMonth)}
          loading={loading}
        />
      )}
      {salesRead && (
        <>
          <StatCard
            icon={<Hourglass />}
            tone="purple"
            label={f('outstanding')}
            value={total(summary?.outstanding)}
            foot={count(f('openInvoices'), summary?.openCount, 'primary')}
            loading={loading}
          />
          <StatCard
            icon={<ClockAlert />}
            tone={overdueTone}
            label={f('overdue')}
            value={summary?.overdue.count === 0 ? '0' : total(summary?.overdue.amounts)}
            foot={count(f('overdueInvoices'), summary?.overdue.count, overdueTone)}
            loading={loading}
          />
        </>
      )}
      {financeRead && analytics && (
        <MonthFigure
          metric="finance.expenses"
          icon={<Receipt />}
          tone="warning"
          label={f('expensesThisMonth')}
          books={books}
        />
      )}
    </div>
  );
}

interface MonthFigureProps extends Pick<TabProps, 'books'> {
  metric: MetricKey;
  icon: ReactNode;
  label: string;
  tone?: Tone;
}

/**
 * A component of its own so that the metric is requested just when Figures renders it, which takes
 * the analytics right besides the matching read right. Calling the hook in Figures would run it
 * for users without them.
 */
function MonthFigure({ metric, books, ...card }: MonthFigureProps) {
  const resource = useMetric(metric, 'month');
  // The metric isn't part of the summary, so it needs its own reload after a change on the page.
  // Without this the month figure would lag behind the cards beside it.
  useReloadOn(books.revision, resource);
  // The metric arrives as a series, while the card wants one total, so the series is summed up
  // here. Until data arrives the empty series stands in, and the loading flag covers the card.
  // During a refresh that flag is off and the old total remains visible.
  const items = sumOfSeries(resource.data?.series ?? []);
  return (
    <StatCard
      {...card}
      value={<MoneyList items={items} exponents={books.exponents} />}
      loading={resource.state === 'loading' && !resource.isRefreshing}
    />
  );
}

function OverdueCard({ books, onOpen }: TabProps) {
  const { f } = useFinanceText();
  const { summary, exponents, nameOf } = books;
  // Stays undefined until the summary arrives, which ListCard accepts. The slice takes the first
  // rows in the order the summary delivers; nothing is sorted here.
  const rows = summary?.overdue.invoices.slice(0, OVERDUE_SHOWN).map((invoice) => {
    // Lateness is measured against the summary's own `today`, not the browser's clock, so it fits
    // the list of overdue invoices from the same summary.
    const late = f('daysLate', { n: daysLate(invoice.due_on, summary.today) });
    return (
      <li key={invoice.id}>
        <ListEntry
          title={invoice.number}
          note={<CustomerName id={invoice.customer_id} nameOf={nameOf} after={late} />}
          onOpen={() => onOpen(invoice.id)}
        />
        <Money amount={outstandingMinor(invoice)} currency={invoice.currency} {...{ exponents }} />
      </li>
    );
  });
  return <ListCard title={f('overdueInvoices')} empty={f('noOverdue')} {...{ books, rows }} />;
}

function RecentPaymentsCard(props: TabProps) {
  const { f } = useFinanceText();
  const { books } = props;
  const rows = books.summary?.recentPayments.map((payment) => (
    <RecentPaymentRow key={payment.id} payment={payment} {...props} />
  ));
  return <ListCard title={f('recentPayments')} empty={f('noPaymentsYet')} {...{ books, rows }} />;
}

/**
 * The row can be opened only if the user may read sales and the payment belongs to an invoice,
 * since opening means showing that invoice. Otherwise onOpen is undefined. A finance reader
 * without sales rights still sees the payment and its amount.
 */
function RecentPaymentRow({ payment, books, onOpen }: TabProps & { payment: RecentPayment }) {
  const { language } = useFinanceText();
  const { salesRead } = useFinancePermissions();
  const dayOf = usePaymentDay();
  const { reference, customer_id, invoice_id, amount, currency } = payment;
  return (
    <li>
      <ListEntry
        title={reference}
        note={
          <CustomerName
            id={customer_id}
            nameOf={books.nameOf}
            after={formatMediumDate(dayOf(payment), language)}
          />
        }
        onOpen={salesRead && invoice_id ? () => onOpen(invoice_id) : undefined}
      />
      <Money amount={amount} currency={currency} exponents={books.exponents} />
    </li>
  );
}

interface ListCardProps extends Pick<TabProps, 'books'> {
  title: string;
  empty: string;
  /**
   * Undefined while there is no summary, as against an empty list when there is nothing to show.
   */
  rows: ReactNode[] | undefined;
}

/**
 * The frame that both lists share. ResourceView decides from the summary's resource when the
 * content is shown; inside it, missing and empty rows both lead to the empty text, so no bare list
 * element is rendered.
 */
function ListCard({ title, empty, books, rows }: ListCardProps) {
  return (
    <Card flush title={title}>
      <ResourceView resource={books.resource} keep>
        {() => (rows?.length ? <ul className="app-list">{rows}</ul> : <EmptyState title={empty} />)}
      </ResourceView>
    </Card>
  );
}
