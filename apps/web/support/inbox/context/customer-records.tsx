import type { ReactNode } from 'react';
import { Link } from 'react-router';
import { useBookingPermissions, useBookingsApi } from '#business/bookings/bookings-api.ts';
import { openInvoicesOfCustomer } from '#business/finance/finance-facts.ts';
import { useFinanceOverview, useFinancePermissions } from '#business/finance/finance-hooks.ts';
import { isInvoiceOverdue, outstandingMinor } from '#business/finance/invoice-rules.ts';
import { Money } from '#business/finance/money-view.tsx';
import { recordPath } from '#core/dashboard/record-paths.ts';
import { PanelSection } from '#core/kit/page/panel-parts.tsx';
import { companyHomePath } from '#core/session/paths.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { useSupportResource } from '#support/live/use-support-resource.ts';
import { formatDateTime } from '#support/model/support-formats.ts';
import { SupportError } from '#support/parts/support-states.tsx';
import { supportTextKey, useSupportText } from '#support/support-texts.ts';

const MOST_ROWS = 4;

/** `path` lies below the company's home. */
export function RecordLink({
  path,
  title,
  children,
}: {
  path: string;
  title: string;
  children: ReactNode;
}) {
  const { organizationId } = useWorkspace();
  return (
    <Link className="sup-record" to={`${companyHomePath(organizationId)}/${path}`}>
      <bdi>{title}</bdi>
      <small className="app-note">{children}</small>
    </Link>
  );
}

/** Those that are still owed. */
export function CustomerInvoices({ customerId }: { customerId: string }) {
  const { s } = useSupportText();
  const { resource, facts, summary } = useFinanceOverview(useFinancePermissions().salesRead);
  const invoices = openInvoicesOfCustomer(facts, customerId);
  if (invoices.length === 0 && !resource.error) return null;
  return (
    <PanelSection title={s('ixInvoices')} count={invoices.length}>
      {invoices.slice(0, MOST_ROWS).map((invoice) => (
        <RecordLink
          key={invoice.id}
          path={recordPath('invoices', invoice.id)}
          title={invoice.number}
        >
          <Money
            amount={outstandingMinor(invoice)}
            currency={invoice.currency}
            exponents={summary?.exponents}
          />{' '}
          ·{' '}
          {s(
            facts && isInvoiceOverdue(invoice, facts.today)
              ? 'ixOverdue'
              : supportTextKey('ibInv', invoice.status),
          )}
        </RecordLink>
      ))}
      <SupportError error={resource.error} />
    </PanelSection>
  );
}

export function CustomerBookings({ customerId }: { customerId: string }) {
  const { s, language } = useSupportText();
  const api = useBookingsApi();
  const { visible } = useBookingPermissions();
  const { data, error } = useSupportResource(
    async () => (visible ? api.forCustomer(customerId) : null),
    [api, customerId, visible],
  );
  const bookings = data?.items.filter(({ status }) => status !== 'cancelled') ?? [];
  if (bookings.length === 0 && !error) return null;
  return (
    <PanelSection title={s('ixBookings')} count={bookings.length}>
      {bookings.slice(0, MOST_ROWS).map(({ id, title, startsAt }) => (
        <RecordLink key={id} path={`bookings?booking=${id}`} title={title}>
          {s(Date.parse(startsAt) > Date.now() ? 'ixUpcoming' : 'ixPast')} ·{' '}
          {formatDateTime(startsAt, language)}
        </RecordLink>
      ))}
      <SupportError error={error} />
    </PanelSection>
  );
}
