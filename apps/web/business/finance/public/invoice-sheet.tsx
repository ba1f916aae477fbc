/*
 * Lays out an invoice as its customer sees it: the head with company and dates, the billed party,
 * the lines with their sums, the notes and how to pay. InvoiceSheet splits the public view among
 * these parts, which only render what they are given. The pieces shared with the rest of finance
 * come from invoice-parts and money-view.
 */
import { useFinanceText } from '#business/finance/finance-texts.ts';
import {
  InvoiceLines,
  InvoiceNumber,
  PaymentInstructionsView,
  Total,
  Totals,
} from '#business/finance/invoice-parts.tsx';
import { FinanceStatusChip, Money } from '#business/finance/money-view.tsx';
import type { PublicInvoiceView } from '#contracts/finance/finance.ts';
import { WrittenText } from '#core/kit/page/written-text.tsx';
import { isolateText } from '#rules/texts/bidi.ts';
import { formatMediumDate } from '#rules/texts/formats.ts';

/**
 * How to pay is shown only while something is outstanding and the company has given instructions.
 * Amounts are strings here, so the test is against '0' and not for a falsy value, as the string
 * '0' is truthy.
 */
export function InvoiceSheet({ view }: { view: PublicInvoiceView }) {
  const { f } = useFinanceText();
  const { invoice, items, paymentInstructions } = view;
  return (
    <article className="fn-sheet" aria-label={`${f('invoice')} ${invoice.number}`}>
      <SheetHead {...view} />
      <BilledParty {...view.customer} />
      <div className="fn-sheet-sums">
        <InvoiceLines items={items} currency={invoice.currency} exponent={invoice.exponent} />
        <SheetTotals {...invoice} />
      </div>
      {invoice.notes && (
        <p className="fn-written">
          <WrittenText>{invoice.notes}</WrittenText>
        </p>
      )}
      {paymentInstructions && invoice.outstanding !== '0' && (
        <section className="fn-sheet-pay">
          <h2>{f('howToPay')}</h2>
          <PaymentInstructionsView instructions={paymentInstructions} reference={invoice.number} />
        </section>
      )}
      <footer className="app-note">{f('poweredBy')}</footer>
    </article>
  );
}

/**
 * The status passes through forCustomer first, so 'sent' and 'viewed' both show as 'issued', while
 * 'paid' or 'overdue' stay as they are.
 */
function SheetHead({ company, invoice }: PublicInvoiceView) {
  const { f, language } = useFinanceText();
  // Without issuedAt its line is left out. The due date is cut to its first ten characters, which
  // in an ISO text are the day without the time.
  const { number, status, issuedAt, dueOn } = invoice;
  return (
    <header>
      <div>
        {company.logoUrl && <img src={company.logoUrl} alt="" />}
        <h1>
          <bdi>{company.name}</bdi>
        </h1>
      </div>
      <div className="fn-sheet-facts">
        <h2 data-page-title="">
          {f('invoice')} <InvoiceNumber number={number} />
        </h2>
        <FinanceStatusChip status={forCustomer(status)} />
        {issuedAt && <p>{f('issuedOnDate', { date: formatMediumDate(issuedAt, language) })}</p>}
        <p>{`${f('dueDate')}: ${formatMediumDate(dueOn.slice(0, 10), language)}`}</p>
      </div>
    </header>
  );
}

/** How far its mail has come is the company's affair. */
const forCustomer = (status: string) => (/^(sent|viewed)$/.test(status) ? 'issued' : status);

/**
 * Address and tax number are optional, and each is left out with its surroundings when empty.
 * Customer data stands in <bdi>, so that its direction does not disturb the text around it.
 */
function BilledParty({ name, address, taxNumber }: PublicInvoiceView['customer']) {
  const { f } = useFinanceText();
  return (
    <section className="fn-sheet-party">
      <span className="app-eyebrow">{f('invoiceFor')}</span>
      <b>
        <bdi>{name}</bdi>
      </b>
      {address && (
        <p className="fn-written">
          <bdi>{address}</bdi>
        </p>
      )}
      {taxNumber && (
        <p>
          {f('taxNumber')}: <bdi dir="ltr">{taxNumber}</bdi>
        </p>
      )}
    </section>
  );
}

/**
 * Discount, tax and the paid amount get a row only when they are not '0'; subtotal, total and
 * amount due are always there.
 */
function SheetTotals(invoice: PublicInvoiceView['invoice']) {
  const { f, language } = useFinanceText();
  const { currency, exponent, discount, taxAmount, paid } = invoice;
  // Takes bigint as well as string because the discount comes as a positive amount and is negated
  // for display: '500' becomes -500n.
  const money = (amount: string | bigint) => <Money {...{ amount, currency, exponent }} />;
  // The rate comes in hundredths of a percent: 1250 is shown as 12.5%, with the decimal sign of
  // the language. It is isolated so that number and percent sign stay together within text of
  // either direction.
  const rate = isolateText(`${(invoice.taxRateBp / 100).toLocaleString(language)}%`);
  return (
    <Totals>
      <Total label={f('subtotal')}>{money(invoice.subtotal)}</Total>
      {discount !== '0' && <Total label={f('discount')}>{money(-BigInt(discount))}</Total>}
      {taxAmount !== '0' && <Total label={`${f('tax')} (${rate})`}>{money(taxAmount)}</Total>}
      <Total bold label={f('total')}>
        {money(invoice.total)}
      </Total>
      {paid !== '0' && <Total label={f('paidAmount')}>{money(paid)}</Total>}
      <Total bold label={f('amountDue')}>
        {money(invoice.outstanding)}
      </Total>
    </Totals>
  );
}
