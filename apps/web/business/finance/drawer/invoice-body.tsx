/*
 * Shows one invoice in full: its facts, the lines with their totals, the payments and the way to
 * pay. `InvoiceBody` receives the whole detail and passes it down to the sections, which leave
 * themselves or single rows out when there is nothing to show. Amounts are displayed as they come
 * in the detail; nothing is added up here. Only the customer's name is fetched separately, since
 * the invoice carries just an id.
 */
import { DealInvoicesNotice } from '#business/finance/deal-invoices-notice.tsx';
import {
  useCompanyDay,
  useFinanceApi,
  useFinancePermissions,
  usePaymentDay,
} from '#business/finance/finance-hooks.ts';
import { useFinanceText } from '#business/finance/finance-texts.ts';
import {
  InvoiceLines,
  PaymentInstructionsView,
  Total,
  Totals,
} from '#business/finance/invoice-parts.tsx';
import { FinanceStatusChip, Money } from '#business/finance/money-view.tsx';
import type { Invoice, InvoiceDetail } from '#contracts/finance/finance.ts';
import { ListEntry } from '#core/kit/lists/list-entry.tsx';
import { CardLink, KeyValueList } from '#core/kit/page/card.tsx';
import { PanelSection } from '#core/kit/panels/panel-parts.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { dueDayOf } from '#rules/finance/open-and-overdue-invoices.ts';
import { formatMediumDate } from '#rules/texts/formats.ts';

interface InvoiceBodyProps {
  detail: InvoiceDetail;
  /**
   * Called from the link beside "how to pay", which only finance admins see.
   */
  onSetInstructions(): void;
}

export function InvoiceBody({ detail, onSetInstructions }: InvoiceBodyProps) {
  const { f } = useFinanceText();
  const { invoice, exponent } = detail;
  // Spread into each amount of the lines and totals, so that they all use the same currency and
  // number of decimals.
  const money = { currency: invoice.currency, exponent };
  // A missing tax amount counts as '0', and the row is left out for exactly that string. The
  // comparison is textual, unlike that of the discount below.
  const { tax_amount = '0' } = invoice;
  // Converted because the discount is compared with zero and shown negated: '500' becomes 500n and
  // appears as -500n. A missing or zero discount gives 0n and no row.
  const discount = BigInt(invoice.discount ?? 0);
  return (
    <>
      <InvoiceFacts invoice={invoice} />
      <PanelSection title={f('lineItems')}>
        <InvoiceLines items={detail.items} {...money} />
        <Totals>
          {discount > 0n && (
            <Total label={f('discount')}>
              <Money amount={-discount} {...money} />
            </Total>
          )}
          {tax_amount !== '0' && (
            <Total label={f('tax')}>
              <Money amount={tax_amount} {...money} />
            </Total>
          )}
          <Total bold label={f('total')}>
            <Money amount={invoice.total} {...money} />
          </Total>
          <Total label={f('paid')}>
            <Money amount={detail.paid} {...money} />
          </Total>
          <Total bold label={f('remaining')}>
            <Money amount={detail.outstanding} {...money} />
          </Total>
        </Totals>
      </PanelSection>
      <Payments detail={detail} />
      {(detail.payable || invoice.status === 'draft') && (
        <HowToPay detail={detail} onSetInstructions={onSetInstructions} />
      )}
    </>
  );
}

function InvoiceFacts({ invoice }: { invoice: Invoice }) {
  const { f, language } = useFinanceText();
  const api = useFinanceApi();
  const { crmRead } = useFinancePermissions();
  const { customer_id, issued_at, issued_on, sent_at, viewed_at, overdue_at } = invoice;
  // Without the right to read customers no request is made and the data is null. The facts then
  // show a dash, as they also do while the name is still loading.
  const customer = useResource(
    async () => (crmRead ? api.customer(customer_id) : null),
    [api, crmRead, customer_id],
  );
  const dayOf = useCompanyDay();
  // For points in time, such as `sent_at`: the time is first turned into the company's day and
  // then formatted. `issued_on` and the due day are days already and skip the first step.
  const day = (time: string) => formatMediumDate(dayOf(time), language);
  // Entries with an empty value are filtered out when the list is rendered, so an invoice that was
  // never sent has no such row. Customer, status and currency are elements and therefore stay,
  // even when the customer's name is only a dash.
  const facts = [
    { label: f('customer'), value: <bdi>{customer.data?.name ?? '—'}</bdi> },
    {
      label: f('status'),
      value: (
        <>
          <FinanceStatusChip status={invoice.status} />
          {viewed_at && <div>{f('viewedAt', { date: day(viewed_at) })}</div>}
          {overdue_at && <div>{f('overdueSince', { date: day(overdue_at) })}</div>}
        </>
      ),
    },
    { label: f('currency'), value: <bdi dir="ltr">{invoice.currency}</bdi> },
    { label: f('dueDate'), value: formatMediumDate(dueDayOf(invoice), language) },
    {
      label: f('issuedOn'),
      value: issued_on ? formatMediumDate(issued_on, language) : issued_at && day(issued_at),
    },
    { label: f('sendInvoice'), value: sent_at && f('sentAt', { date: day(sent_at) }) },
  ];
  // The notice about other invoices of the same deal appears on drafts only, while a duplicate can
  // still be dropped before it is issued. The invoice itself is excluded by its id, or it would be
  // reported as its own duplicate.
  return (
    <PanelSection>
      {invoice.status === 'draft' && (
        <DealInvoicesNotice dealId={invoice.deal_id} except={invoice.id} />
      )}
      <KeyValueList items={facts.filter(({ value }) => value)} />
    </PanelSection>
  );
}

function Payments({ detail: { payments, exponent } }: { detail: InvoiceDetail }) {
  const { f, language } = useFinanceText();
  const dayOf = usePaymentDay();
  // Missing payments and an empty list differ: without a list the section disappears, while an
  // empty one says that there are no payments.
  if (!payments) return null;
  return (
    <PanelSection title={f('paymentsOnInvoice')}>
      {payments.length === 0 ? (
        <p className="app-note">{f('noPaymentsOnInvoice')}</p>
      ) : (
        <ul className="app-list fn-rows">
          {payments.map((payment) => (
            <li key={payment.id}>
              <ListEntry
                title={payment.reference}
                note={formatMediumDate(dayOf(payment), language)}
              />
              <Money amount={payment.allocated} currency={payment.currency} exponent={exponent} />
              <FinanceStatusChip status={payment.status} />
            </li>
          ))}
        </ul>
      )}
    </PanelSection>
  );
}

function HowToPay({ detail, onSetInstructions }: InvoiceBodyProps) {
  const { f } = useFinanceText();
  // Decides both whether the link for setting instructions is shown and which note stands in when
  // there are none.
  const { financeAdmin } = useFinancePermissions();
  const { paymentInstructions, invoice } = detail;
  return (
    <PanelSection>
      <div className="fn-row-end">
        <h3>{f('howToPay')}</h3>
        {financeAdmin && <CardLink onClick={onSetInstructions}>{f('setInstructions')}</CardLink>}
      </div>
      {paymentInstructions ? (
        <PaymentInstructionsView instructions={paymentInstructions} reference={invoice.number} />
      ) : (
        <p className="app-note">{f(financeAdmin ? 'noInstructionsAdmin' : 'noInstructions')}</p>
      )}
    </PanelSection>
  );
}
