/*
 * Shows amounts of money and finance statuses in the reader's language. Money formats a single
 * amount, and MoneyList puts several in a row by means of it. FinanceStatusChip looks up the text
 * and the colour tone of a status.
 */
import { Fragment } from 'react';
import type { MinorAmount } from '#contracts/finance/finance.ts';
import { Chip } from '#core/kit/page/chip.tsx';
import type { Tone } from '#core/kit/styles/tone.ts';
import {
  currencyExponent,
  type ExponentMap,
  formatMoney,
  type MoneyItem,
} from '#rules/finance/money.ts';
import { financeStatusKey, useFinanceText } from './finance-texts.ts';
import './money-view.css';

const NO_BREAK_SPACE = '\u00a0';

interface MoneyProps {
  amount: MinorAmount | bigint | null | undefined;
  currency: string;
  exponents?: ExponentMap;
  exponent?: number;
}

export function Money({ amount, currency, exponents, exponent }: MoneyProps) {
  const { language } = useFinanceText();
  // An exponent given directly wins, even when it is 0, since ?? passes over just null and
  // undefined; otherwise the currency decides.
  const digits = exponent ?? currencyExponent(currency, exponents);
  // The first hyphen becomes a true minus sign.
  const text = formatMoney(amount, currency, language, digits).replace('-', '−');
  // No-break spaces would hold the whole amount on one line. It is split there and put together
  // again with a <wbr> after each, so a narrow column can still break it between its parts.
  const [first, ...rest] = text.split(NO_BREAK_SPACE);
  return (
    <bdi className="fn-money">
      {first}
      {rest.map((part) => (
        <Fragment key={part}>
          {NO_BREAK_SPACE}
          <wbr />
          {part}
        </Fragment>
      ))}
    </bdi>
  );
}

interface MoneyListProps {
  items: readonly MoneyItem[];
  exponents?: ExponentMap;
}

/**
 * The currency is the key of an item, so it should occur once in the list. The dots between
 * amounts are hidden from screen readers.
 */
export function MoneyList({ items, exponents }: MoneyListProps) {
  if (items.length === 0) return '—';
  return (
    <span className="fn-money-list">
      {items.map((item, index) => (
        <Fragment key={item.currency}>
          {index > 0 && <span aria-hidden="true"> · </span>}
          <Money {...item} exponents={exponents} />
        </Fragment>
      ))}
    </span>
  );
}

const STATUS_TONES: [Tone, string[]][] = [
  ['success', ['paid', 'recorded', 'approved', 'reimbursed']],
  ['danger', ['overdue', 'failed', 'rejected']],
  ['muted', ['void', 'cancelled', 'refunded', 'draft']],
  ['warning', ['partially_paid', 'submitted']],
];

/**
 * A status not listed above, such as 'issued', gets the tone 'info'.
 */
function financeStatusTone(status: string): Tone {
  return STATUS_TONES.find(([, statuses]) => statuses.includes(status))?.[0] ?? 'info';
}

export function FinanceStatusChip({ status }: { status: string }) {
  const { f } = useFinanceText();
  return (
    <Chip dot tone={financeStatusTone(status)}>
      {f(financeStatusKey(status))}
    </Chip>
  );
}
