import type { MinorAmount } from '#contracts/finance/finance.ts';
import {
  currencyExponent,
  decimalToMinor,
  type ExponentMap,
  isCurrencyCode,
  type MoneyItem,
  minorToDecimal,
  parseMoneyToMinor,
  readMoney,
} from './money.ts';

/**
 * What a field of money holds: the text, and the currency that stood beside it when it was written.
 * "12.500" is twelve and a half in dinars, and thousands in dollars.
 */
export interface TypedAmount {
  text: string;
  /** Empty as long as none stood there. */
  currency: string;
}

export const NO_AMOUNT: TypedAmount = { text: '', currency: '' };

/** A stored amount, as a field begins with it. */
export function writtenAmount({ amount, currency }: MoneyItem, exponents?: ExponentMap) {
  return { text: minorToDecimal(amount, currencyExponent(currency, exponents)), currency };
}

/**
 * The same number beside any currency. One that does not fit it stays as it was written, and gives
 * null. So does a blank one, and each while no currency stands there.
 */
export function amountIn(
  currency: string,
  { text, currency: written }: TypedAmount,
  exponents?: ExponentMap,
): { text: string; minor: MinorAmount | null } {
  if (!isCurrencyCode(currency)) return { text, minor: null };
  const exponent = currencyExponent(currency, exponents);
  if (!written || written === currency) {
    return { text, minor: parseMoneyToMinor(text, exponent, currency) };
  }
  const number = readMoney(text, currencyExponent(written, exponents), written);
  const minor = number && decimalToMinor(number.replace(/(\.\d*?)0+$/, '$1'), exponent);
  return minor ? { text: minorToDecimal(minor, exponent), minor } : { text, minor: null };
}
