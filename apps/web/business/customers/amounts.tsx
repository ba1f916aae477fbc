import { createContext, type ReactNode, use, useMemo } from 'react';
import { useCurrencySettings } from '#business/finance/finance-hooks.ts';
import { Money, MoneyList } from '#business/finance/money-view.tsx';
import type { CurrencySettings } from '#contracts/finance/finance.ts';
import { type ExponentMap, type MoneyItem, sumByCurrency } from '#rules/finance/money.ts';

interface Currencies {
  settings: CurrencySettings | null;
  exponents: ExponentMap;
  isSettled: boolean;
}

const CurrenciesContext = createContext<Currencies | null>(null);

/** One load for the whole page, so that every amount on it counts in the same digits. */
export function CurrenciesProvider({ children }: { children: ReactNode }) {
  const { resource, exponents, isSettled } = useCurrencySettings();
  const settings = resource.data;
  // The same until something changes, or every amount would be written again with the page.
  const currencies = useMemo(
    () => ({ settings, exponents, isSettled }),
    [settings, exponents, isSettled],
  );
  return <CurrenciesContext value={currencies}>{children}</CurrenciesContext>;
}

export function useCurrencies(): Currencies {
  const currencies = use(CurrenciesContext);
  if (!currencies) throw new Error('useCurrencies must be used inside a CurrenciesProvider');
  return currencies;
}

export function Amount({ of: { amount, currency } }: { of: MoneyItem }) {
  return <Money amount={amount} currency={currency} exponents={useCurrencies().exponents} />;
}

export function Sums({ of }: { of: readonly MoneyItem[] }) {
  return <MoneyList items={sumByCurrency(of)} exponents={useCurrencies().exponents} />;
}
