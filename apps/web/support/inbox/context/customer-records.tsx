/*
 * Shows a linked customer's unpaid invoices, deals, bookings and agreements beside a conversation.
 * The sections for invoices, deals and bookings fetch their own data and check their own
 * permission, so one that fails or is not permitted leaves the rest standing. They hand their rows
 * to RecordSection, which shortens the list, shows the error, or disappears when it has neither.
 */
import type { ReactNode } from 'react';
import { useBookingPermissions, useBookingsApi } from '#business/bookings/bookings-api.ts';
import { useCustomer360, useDealsApi } from '#business/customers/customer-hooks.ts';
import {
  useCurrencySettings,
  useFinancePermissions,
  useUnpaidInvoices,
} from '#business/finance/finance-hooks.ts';
import type { DisplayableError } from '#core/errors/errors.tsx';
import { CardLink } from '#core/kit/page/card.tsx';
import { PanelSection } from '#core/kit/panels/panel-parts.tsx';
import { useMay, useWorkspace } from '#core/session/workspace.tsx';
import { currencyExponent, formatMoney, type MoneyItem } from '#rules/finance/money.ts';
import { isInvoiceOverdue, outstandingMinor } from '#rules/finance/open-and-overdue-invoices.ts';
import { recordPath } from '#rules/records/record-paths.ts';
import { isolateText } from '#rules/texts/bidi.ts';
import { formatDateTime, formatMediumDate } from '#rules/texts/formats.ts';
import { useSupportResource } from '#support/live/use-support-resource.ts';
import { SupportError } from '#support/parts/support-states.tsx';
import { supportTextKey, useSupportText } from '#support/support-texts.ts';
import { RecordLink } from './record-link.tsx';

/**
 * Limits the rows drawn, not the count in the heading: with 5 rows the heading says 5, three are
 * shown, and a link leads to the rest.
 */
const MOST_ROWS = 3;

interface OfCustomer {
  customerId: string;
}

interface WithMoney extends OfCustomer {
  /**
   * Made once in CustomerRecords, so that invoices and deals follow the same currency settings and
   * language.
   */
  money(item: MoneyItem): string;
}

/** What the other areas know of a linked customer, each as far as the member may read it. */
export function CustomerRecords({
  customerId,
  bookingsMade,
}: OfCustomer & { bookingsMade: number }) {
  const { s, language } = useSupportText();
  const { exponents } = useCurrencySettings();
  // Used for the agreements only; its error therefore appears in their section and not in the
  // others.
  const { data, error } = useCustomer360(customerId);
  // The result is isolated so that its direction does not disturb the text around it, as in a
  // right-to-left language.
  const money: WithMoney['money'] = ({ amount, currency }) =>
    isolateText(formatMoney(amount, currency, language, currencyExponent(currency, exponents)));
  return (
    <>
      <Invoices customerId={customerId} money={money} />
      <Deals customerId={customerId} money={money} />
      <Bookings key={bookingsMade} customerId={customerId} />
      <RecordSection customerId={customerId} title={s('ixAgreements')} error={error}>
        {data?.agreements.map(({ id, name, status }) => (
          <RecordLink key={id} path={recordPath('sign_envelopes', id)} title={name}>
            {s(supportTextKey('ibSign', status))}
          </RecordLink>
        ))}
      </RecordSection>
    </>
  );
}

/** Those that are still owed. */
function Invoices({ customerId, money }: WithMoney) {
  const { s, language } = useSupportText();
  const { salesRead } = useFinancePermissions();
  // The permission is passed to the hook, which has to be called on every render and so cannot be
  // skipped here.
  const { resource, today, invoices } = useUnpaidInvoices(customerId, salesRead);
  // The amount of the invoice is replaced by what is outstanding before formatting, while its
  // currency is kept. An overdue invoice says so in place of its due date.
  return (
    <RecordSection customerId={customerId} title={s('ixInvoices')} error={resource.error}>
      {invoices.map((invoice) => (
        <RecordLink
          key={invoice.id}
          path={recordPath('invoices', invoice.id)}
          title={invoice.number}
        >
          {s('ixOutstanding', { amount: money({ ...invoice, amount: outstandingMinor(invoice) }) })}{' '}
          ·{' '}
          {isInvoiceOverdue(invoice, today)
            ? s('ixOverdue')
            : s('ixDueOn', { date: formatMediumDate(invoice.due_on, language) })}
        </RecordLink>
      ))}
    </RecordSection>
  );
}

/** The open ones, and those that were closed this month. */
function Deals({ customerId, money }: WithMoney) {
  const { s } = useSupportText();
  const api = useDealsApi();
  const visible = useMay()('sales.read');
  // Without the permission no request is made. The null ends as undefined rows, and the section
  // stays hidden.
  const { data, error } = useSupportResource(
    async () => (visible ? api.board() : null),
    [api, visible],
  );
  // Won and lost deals come apart from the stages, so the three are joined. The board is not asked
  // for one customer, which is why the rows are filtered by customer_id below.
  const deals = data && [...data.stages.flatMap((stage) => stage.deals), ...data.won, ...data.lost];
  return (
    <RecordSection customerId={customerId} title={s('ixDeals')} error={error}>
      {deals
        ?.filter((deal) => deal.customer_id === customerId)
        .map((deal) => (
          <RecordLink key={deal.id} path={recordPath('customers', customerId)} title={deal.name}>
            {money(deal)} · {s(`ibDeal_${deal.status}`)}
          </RecordLink>
        ))}
    </RecordSection>
  );
}

/**
 * CustomerRecords uses bookingsMade as the key of this component, so a new booking mounts it
 * afresh and the list is fetched again.
 */
function Bookings({ customerId }: OfCustomer) {
  const { s, language } = useSupportText();
  const api = useBookingsApi();
  const { visible } = useBookingPermissions();
  const { data, error } = useSupportResource(
    async () => (visible ? api.forCustomer(customerId) : null),
    [api, customerId, visible],
  );
  // Cancelled bookings are left out before counting, so the heading does not include them.
  const bookings = data?.items.filter(({ status }) => status !== 'cancelled');
  // The end decides, not the start: a booking from 10:00 to 11:00 still counts as upcoming at
  // 10:30.
  return (
    <RecordSection customerId={customerId} title={s('ixBookings')} error={error}>
      {bookings?.map(({ id, title, startsAt, endsAt }) => (
        <RecordLink key={id} path={`bookings?booking=${id}`} title={title}>
          {s(Date.parse(endsAt) > Date.now() ? 'ixUpcoming' : 'ixPast')} ·{' '}
          {formatDateTime(startsAt, language)}
        </RecordLink>
      ))}
    </RecordSection>
  );
}

interface RecordSectionProps extends OfCustomer {
  title: string;
  error?: DisplayableError | null;
  /**
   * Undefined while loading, after a failure or without permission. It has to be an array, since
   * the rows are counted and cut.
   */
  children: ReactNode[] | undefined;
}

/** The first few; the customer's own panel has the rest. */
function RecordSection({
  customerId,
  title,
  error = null,
  children: rows = [],
}: RecordSectionProps) {
  const { s } = useSupportText();
  const { go } = useWorkspace();
  // An error alone keeps the section, with a count of 0, so that a failed load is not mistaken for
  // a customer without records.
  if (rows.length === 0 && !error) return null;
  return (
    <PanelSection title={title} count={rows.length}>
      {rows.slice(0, MOST_ROWS)}
      {rows.length > MOST_ROWS && (
        <CardLink onClick={() => go(recordPath('customers', customerId))}>{s('ixSeeAll')}</CardLink>
      )}
      <SupportError error={error} />
    </PanelSection>
  );
}
