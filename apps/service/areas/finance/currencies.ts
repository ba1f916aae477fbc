/*
 * Keeps the currencies a company uses, each with the number of decimal digits its amounts are
 * counted in. Adding and demanding a currency ask the same question, whether the code is on
 * record: one adds it when missing, the other refuses. Totals are put into words with the digits
 * stored here.
 */
import type { CompanyCurrency } from '#contracts/finance/finance.ts';
import type { Language } from '#contracts/language.ts';
import type { CompanyRecord } from '#contracts/records/records.ts';
import {
  currencyExponent,
  currencyExponentMap,
  defaultCurrencyExponent,
  formatMoney,
  type MoneyItem,
  sumByCurrency,
} from '#rules/finance/money.ts';
import type { ActorContext, CompanyContext } from '#service/frame/context.ts';
import { conflict } from '#service/frame/refusals.ts';
import { defineRecordKind } from '#service/records/record-kind.ts';

export const currencies = defineRecordKind<CompanyRecord & CompanyCurrency>({
  collection: 'currencies',
  noun: 'currency',
  toRead: 'finance.read',
  isSearched: false,
});

export function currenciesOf(company: CompanyContext): CompanyCurrency[] {
  return currencies.all(company).map(({ code, minor_exponent }) => ({ code, minor_exponent }));
}

/**
 * With an exponent of 2 an amount of 1234 reads as 12.34, with 3 as 1.234.
 */
export function exponentOf(company: CompanyContext, code: string): number {
  return currencyExponent(code, currencyExponentMap(currenciesOf(company)));
}

/** Its digits are fixed now and for good: recorded amounts count in them. */
export function addCurrency(actor: ActorContext, code: string): void {
  // A repeated call changes nothing, so the digits already on record stay.
  if (hasCurrency(actor, code)) return;
  const minor_exponent = defaultCurrencyExponent(code);
  currencies.create(actor, { name: code, status: 'active', code, minor_exponent });
}

export function demandCurrency(company: CompanyContext, code: string): void {
  if (hasCurrency(company, code)) return;
  throw conflict('CURRENCY_NOT_CONFIGURED', 'The company does not use this currency.');
}

/**
 * Compares letter by letter: 'usd' is not found where 'USD' is stored.
 */
function hasCurrency(company: CompanyContext, code: string): boolean {
  return currenciesOf(company).some((currency) => currency.code === code);
}

/** One sum for each currency, in the company's digits. */
export function totalInWords(
  company: CompanyContext,
  items: readonly MoneyItem[],
  language: Language,
): string {
  // Amounts in different currencies are never added together.
  const sums = sumByCurrency(items).map(({ amount, currency }) =>
    formatMoney(amount, currency, language, exponentOf(company, currency)),
  );
  // Without items there is nothing to join, and the empty text becomes '0'.
  return sums.join(' · ') || '0';
}
