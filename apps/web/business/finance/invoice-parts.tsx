/*
 * Draws the recurring pieces of an invoice: its number, the table of lines, the list of sums and
 * the details for paying. The pieces hold no state; they show what they are given, with amounts
 * formatted by Money. Total gives one row and belongs inside Totals, which provides the list
 * around it.
 */
import type { ReactNode } from 'react';
import type { InvoiceLine, PaymentInstructions } from '#contracts/finance/finance.ts';
import { KeyValueList } from '#core/kit/page/card.tsx';
import { WrittenText } from '#core/kit/page/written-text.tsx';
import { useFinanceText } from './finance-texts.ts';
import { Money } from './money-view.tsx';
import './invoice-parts.css';

// What the editor, the drawer and the customer's page show alike.

/** Beyond it, a line may break at a hyphen. */
const LONG_NUMBER = 20;

/**
 * Up to 20 characters the number gets the class 'fn-number'; from 21 on it goes without. An empty
 * number shows as a dash.
 */
export function InvoiceNumber({ number }: { number: string }) {
  return (
    <b className={number.length > LONG_NUMBER ? undefined : 'fn-number'}>
      <bdi dir="ltr">{number || '—'}</bdi>
    </b>
  );
}

interface InvoiceLinesProps {
  items: readonly InvoiceLine[];
  currency: string;
  /**
   * May be undefined; Money then looks the digits up by currency.
   */
  exponent: number | undefined;
}

/**
 * Currency and exponent are gathered in `money` and spread into both amount cells, so unit price
 * and line total are formatted alike. The index can be the key since the rows keep no state.
 */
export function InvoiceLines({ items, ...money }: InvoiceLinesProps) {
  const { f } = useFinanceText();
  return (
    <div className="fn-lines">
      <table aria-label={f('lineItems')}>
        <thead>
          <tr>
            <th scope="col">{f('description')}</th>
            <th scope="col">{f('quantity')}</th>
            <th scope="col">{f('unitPrice')}</th>
            <th scope="col">{f('lineTotal')}</th>
          </tr>
        </thead>
        <tbody>
          {items.map((item, index) => (
            <tr key={index}>
              <td>
                <bdi>{item.description}</bdi>
              </td>
              <td>
                <bdi dir="ltr">{item.quantity}</bdi>
              </td>
              <td>
                <Money amount={item.unit_amount} {...money} />
              </td>
              <td>
                <Money amount={item.amount} {...money} />
              </td>
            </tr>
          ))}
        </tbody>
      </table>
    </div>
  );
}

export function Totals({ children }: { children: ReactNode }) {
  return <dl className="fn-totals">{children}</dl>;
}

interface TotalProps {
  label: string;
  bold?: boolean;
  children: ReactNode;
}

export function Total({ label, bold, children }: TotalProps) {
  // The attribute is left out when not bold, where false would be written as data-bold="false" and
  // still match a selector for its presence.
  return (
    <div data-bold={bold || undefined}>
      <dt>{label}</dt>
      <dd>{children}</dd>
    </div>
  );
}

/**
 * The order here is the order on show, and each key is also the key of its label. Codes and
 * account numbers read left to right in any language, while names take their direction from their
 * own letters.
 */
export const BANK_FIELDS = [
  { key: 'accountName', dir: 'auto' },
  { key: 'bankName', dir: 'auto' },
  { key: 'iban', dir: 'ltr' },
  { key: 'accountNumber', dir: 'ltr' },
  { key: 'swift', dir: 'ltr' },
] as const;

interface PaymentInstructionsViewProps {
  instructions: PaymentInstructions;
  reference?: string;
}

export function PaymentInstructionsView({ instructions, reference }: PaymentInstructionsViewProps) {
  const { f } = useFinanceText();
  // Fields left empty are skipped: with just an IBAN and a bank name, two rows appear, the bank
  // name first. With none filled, the list is left out.
  const facts = BANK_FIELDS.filter(({ key }) => instructions[key]).map(({ key, dir }) => ({
    label: f(key),
    value: <bdi dir={dir}>{instructions[key]}</bdi>,
  }));
  return (
    <>
      {facts.length > 0 && <KeyValueList items={facts} />}
      {instructions.note && (
        <p className="app-note fn-written">
          <WrittenText>{instructions.note}</WrittenText>
        </p>
      )}
      {reference && <p>{f('useReference', { ref: reference })}</p>}
    </>
  );
}
