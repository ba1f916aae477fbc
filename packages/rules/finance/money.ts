import type { CompanyCurrency, MinorAmount } from '#contracts/finance/finance.ts';
import type { Language } from '#contracts/language.ts';
import { isPercentage, readDecimal } from '#rules/reading/numbers.ts';
import { formatCurrency, numberFormat } from '#rules/texts/formats.ts';

// No amount passes through a floating-point number, and no two currencies are ever added.

export type ExponentMap = Readonly<Record<string, number>>;

export interface MoneyItem {
  currency: string;
  amount: MinorAmount | bigint;
}

const MAX_EXPONENT = 4;
const USUAL_EXPONENT = 2;
const MINOR_AMOUNT = /^-?\d+$/;
/** The dinars of Tunisia and Libya. */
const COMMA_BEFORE_MILLIMES = ['TND', 'LYD'];

export function isCurrencyCode(code: string): boolean {
  return /^[A-Z]{3}$/.test(code);
}

export function defaultCurrencyExponent(code: string): number {
  if (!isCurrencyCode(code)) return USUAL_EXPONENT;
  const format = numberFormat('en', { style: 'currency', currency: code });
  return format.resolvedOptions().maximumFractionDigits ?? USUAL_EXPONENT;
}

export function currencyExponent(code: string, exponents?: ExponentMap): number {
  const own = exponents?.[code];
  return isExponent(own) ? own : defaultCurrencyExponent(code);
}

export function currencyExponentMap(currencies?: readonly CompanyCurrency[] | null): ExponentMap {
  const exponents: Record<string, number> = {};
  for (const { code, minor_exponent } of currencies ?? []) {
    const exponent = Number(minor_exponent);
    if (isCurrencyCode(code) && Number.isInteger(exponent)) exponents[code] = exponent;
  }
  return exponents;
}

/**
 * What a person typed. Too many decimals are refused, never rounded; zero is accepted, a percentage
 * is not.
 */
export function parseMoneyToMinor(
  text: string,
  exponent: number,
  currency = '',
): MinorAmount | null {
  const decimal = readMoney(text, exponent, currency);
  return decimal === null ? null : decimalToMinor(decimal, exponent);
}

/**
 * The number itself, whether or not the currency has so many decimals. Where it has three, "1.250"
 * has them too, and "1,250" is a thousand, but for those who write their decimals with a comma.
 */
export function readMoney(text: string, exponent: number, currency: string): string | null {
  if (!isExponent(exponent) || isPercentage(text)) return null;
  const unclear = COMMA_BEFORE_MILLIMES.includes(currency) ? 'decimals' : '.';
  const decimal = readDecimal(text, exponent > 2 ? unclear : 'thousands');
  return decimal === null || decimal === 'unreadable' || decimal.startsWith('-') ? null : decimal;
}

export function decimalToMinor(decimal: string, exponent: number): MinorAmount | null {
  const [whole = '', fraction = ''] = decimal.split('.');
  return fraction.length > exponent ? null : String(BigInt(whole + fraction.padEnd(exponent, '0')));
}

export function minorToDecimal(amount: MinorAmount | bigint, exponent: number): string {
  const value = BigInt(amount);
  if (exponent <= 0) return String(value);
  const digits = String(value < 0n ? -value : value).padStart(exponent + 1, '0');
  return `${value < 0n ? '-' : ''}${digits.slice(0, -exponent)}.${digits.slice(-exponent)}`;
}

/** A stored amount or code that cannot be read is shown as it is. */
export function formatMoney(
  amount: MinorAmount | bigint | null | undefined,
  currency: string,
  language: Language,
  exponent?: number,
): string {
  const text = String(amount ?? '');
  if (text === '') return '—';
  if (!MINOR_AMOUNT.test(text) || !isCurrencyCode(currency)) return text;

  const digits = exponent ?? defaultCurrencyExponent(currency);
  const decimal = minorToDecimal(text, digits);
  // Fils are out of use: whole dinars are written without them.
  const hidesDecimals = currency === 'IQD' && !/\.\d*[1-9]/.test(decimal);
  try {
    return formatCurrency(decimal as Intl.StringNumericLiteral, language, {
      currency,
      minimumFractionDigits: hidesDecimals ? 0 : digits,
      maximumFractionDigits: digits,
    });
  } catch {
    return `${decimal} ${currency}`;
  }
}

/** One item for each currency whose sum is not zero, in the order of their codes. */
export function sumByCurrency(
  items: readonly MoneyItem[],
): { currency: string; amount: MinorAmount }[] {
  const sums = new Map<string, bigint>();
  for (const { currency, amount } of items) {
    if (!isCurrencyCode(currency) || !MINOR_AMOUNT.test(String(amount))) continue;
    sums.set(currency, (sums.get(currency) ?? 0n) + BigInt(amount));
  }
  return [...sums]
    .filter(([, sum]) => sum !== 0n)
    .sort(([one], [other]) => one.localeCompare(other, 'en'))
    .map(([currency, sum]) => ({ currency, amount: String(sum) }));
}

function isExponent(value: number | undefined): value is number {
  return value !== undefined && Number.isInteger(value) && value >= 0 && value <= MAX_EXPONENT;
}
