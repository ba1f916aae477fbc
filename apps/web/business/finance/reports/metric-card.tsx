/*
 * Defines the finance metrics and shows one of them as a card. MetricCard asks for its metric's
 * series in the chosen period and formats it as amounts or as counts, as the definition says. The
 * definitions hold just keys, labels and looks, while the numbers come through useMetric.
 */
import {
  FileCheck,
  FileText,
  HandCoins,
  Handshake,
  type LucideIcon,
  Percent,
  Receipt,
  ThumbsDown,
  ThumbsUp,
} from 'lucide-react';
import { useMetric } from '#business/finance/finance-hooks.ts';
import { type FinanceKey, useFinanceText } from '#business/finance/finance-texts.ts';
import { MoneyList } from '#business/finance/money-view.tsx';
import type { MetricKey, PeriodKind } from '#contracts/finance/finance.ts';
import { StatCard } from '#core/kit/page/card.tsx';
import type { Tone } from '#core/kit/styles/tone.ts';
import type { ExponentMap } from '#rules/finance/money.ts';
import { formatCount } from '#rules/texts/formats.ts';

interface MetricDefinition {
  key: MetricKey;
  label: FinanceKey;
  icon: LucideIcon;
  tone: Tone;
  /**
   * True for values in minor units of a currency, false for plain counts.
   */
  money: boolean;
}

/**
 * A further metric needs a row here, with a key from the MetricKey contract and a label among the
 * finance texts.
 */
export const METRICS: readonly MetricDefinition[] = [
  { key: 'sales.won', label: 'metricWon', icon: Handshake, tone: 'success', money: true },
  {
    key: 'sales.deals_won',
    label: 'metricDealsWon',
    icon: ThumbsUp,
    tone: 'success',
    money: false,
  },
  {
    key: 'sales.deals_lost',
    label: 'metricDealsLost',
    icon: ThumbsDown,
    tone: 'muted',
    money: false,
  },
  { key: 'sales.invoiced', label: 'metricInvoiced', icon: FileText, tone: 'primary', money: true },
  { key: 'sales.tax', label: 'metricTax', icon: Percent, tone: 'purple', money: true },
  { key: 'sales.invoices', label: 'metricInvoices', icon: FileCheck, tone: 'info', money: false },
  {
    key: 'finance.received',
    label: 'metricReceived',
    icon: HandCoins,
    tone: 'success',
    money: true,
  },
  { key: 'finance.expenses', label: 'metricExpenses', icon: Receipt, tone: 'warning', money: true },
];

interface MetricCardProps {
  metric: MetricDefinition;
  period: PeriodKind;
  exponents?: ExponentMap;
}

export function MetricCard({ metric, period, exponents }: MetricCardProps) {
  const { f, language } = useFinanceText();
  // Data may be missing, while loading for example; the series is then empty and both kinds of
  // metric fall back to a dash.
  const { state, data } = useMetric(metric.key, period);
  const series = data?.series ?? [];
  // Money values are passed on as they came, without Number(), so large amounts are not rounded
  // here. A missing currency becomes an empty string.
  const amounts = series.map(({ value, currency = '' }) => ({ currency, amount: value }));
  // Several values are joined in one text, such as '3 · 5'. An empty series gives an empty string,
  // which is why the card uses || and not ?? for the dash; a count of zero is the text '0' and is
  // still shown.
  const counts = series.map(({ value }) => formatCount(Number(value), language)).join(' · ');
  return (
    <StatCard
      icon={<metric.icon />}
      tone={metric.tone}
      label={f(metric.label)}
      value={metric.money ? <MoneyList items={amounts} exponents={exponents} /> : counts || '—'}
      loading={state === 'loading'}
    />
  );
}
