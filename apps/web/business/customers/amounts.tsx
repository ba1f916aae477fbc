import { createContext, type ReactNode, use } from 'react';
import { useCurrencySettings } from '#business/finance/finance-hooks.ts';
import { type MoneyItem, sumByCurrency } from '#business/finance/money.ts';
import { Money, MoneyList } from '#business/finance/money-view.tsx';

const CurrenciesContext = createContext<ReturnType<typeof useCurrencySettings> | null>(null);

/** One load for the whole page, so that every amount on it counts in the same digits. */
export function CurrenciesProvider({ children }: { children: ReactNode }) {
  return <CurrenciesContext value={useCurrencySettings()}>{children}</CurrenciesContext>;
}

/** No amount may be typed before `isSettled`. After a failed load the standard digits hold. */
export function useCurrencies() {
  const currencies = use(CurrenciesContext);
  if (!currencies) throw new Error('useCurrencies must be used inside a CurrenciesProvider');
  const { state, data, isRefreshing } = currencies.resource;
  return {
    settings: data,
    exponents: currencies.exponents,
    isSettled: state !== 'loading' || isRefreshing,
  };
}

export function Amount({ of: { amount, currency } }: { of: MoneyItem }) {
  return <Money amount={amount} currency={currency} exponents={useCurrencies().exponents} />;
}

export function Sums({ of }: { of: readonly MoneyItem[] }) {
  return <MoneyList items={sumByCurrency(of)} exponents={useCurrencies().exponents} />;
}
