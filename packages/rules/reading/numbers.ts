import { toLatinDigits, withoutMarks } from '#rules/reading/typed-digits.ts';

export type DecimalSign = '.' | ',';

/**
 * What a field holds: a number as plain text, so that money stays exact; nothing; or what is
 * neither. The last must keep its form open: it is not nothing, and not the least number either.
 */
export type TypedDecimal = `${number}` | null | 'unreadable';

/** What the mark in "1.200" and "1,200" does: in both the same, or only this one begins decimals. */
type UnclearMark = DecimalSign | 'thousands' | 'decimals';

const DIGITS = String.raw`(?<digits>\d[\d.,٫]*|[.,٫]\d+)`;

/** In a file, also a short word for what is counted. */
const UNIT = String.raw`(?:\p{Sc}|[%٪]|\p{L}[\p{L}\p{Sc}.]{1,4})`;
const AMOUNT = new RegExp(
  String.raw`^(?:${UNIT}\s*)?(?<sign>[-+(]?)\s*(?:${UNIT}\s*)?${DIGITS}(?<end>[-)]?)\s*${UNIT}?$`,
  'u',
);
/** In a field, words may change the number: "5 mio", "30 min". */
const ARABIC_CURRENCY = String.raw`\p{Script=Arabic}\.\p{Script=Arabic}\.?`;
const SIGN = String.raw`(?:[A-Z]{0,3}\p{Sc}|[%٪]|[A-Z]{3}|${ARABIC_CURRENCY})`;
const TYPED = new RegExp(
  String.raw`^(?:${SIGN}\s*)?(?<sign>-?)\s*(?:${SIGN}\s*)?${DIGITS}\s*${SIGN}?$`,
  'u',
);
const SCIENTIFIC = /^[+-]?\d(?:[.,]\d+)?e[+-]?\d{1,3}$/i;
const GROUPED = /^\d{1,3}(?:[.,]\d{2,3})*[.,]\d{3}$/;

/** Where thousands are out of reach, the mark in "1.250" and "1,250" can only begin decimals. */
export function unclearMarkUpTo(max: number | undefined): UnclearMark {
  return max !== undefined && max < 1000 ? 'decimals' : 'thousands';
}

/** What somebody typed: "1,234.50", "1.234,50 €", "1 234,50" and "١٬٢٣٤٫٥٠" alike. */
export function readDecimal(typed: string, unclear: UnclearMark = 'thousands'): TypedDecimal {
  const text = plainOf(typed);
  if (!text) return null;
  const { sign = '', digits = '' } = TYPED.exec(text)?.groups ?? {};
  const decimal = decimalOf(digits, isPercentage(text) ? 'decimals' : unclear);
  return decimal === undefined ? 'unreadable' : (`${sign}${decimal}` as `${number}`);
}

/** "50 %" of something is no count, size or amount. */
export const isPercentage = (typed: string) => /[%٪]/.test(typed);

/** For a check: neither nothing nor what cannot be read passes any, nor does a percentage. */
export function typedNumber(typed: string): number {
  const read = isPercentage(typed) ? null : readDecimal(typed);
  return read === null ? Number.NaN : Number(read);
}

/**
 * What stands in a file. Of "1.200" and "1,200" nobody can say what they are: `decimal` tells what
 * the others in their column have. Without it they are thousands, as in a field.
 */
export function readNumber(
  written: string,
  decimal: DecimalSign | 'thousands' = 'thousands',
): number | undefined {
  const text = plainOf(written);
  if (SCIENTIFIC.test(text)) return Number(text.replace(',', '.'));
  const { sign = '', digits = '', end = '' } = AMOUNT.exec(text)?.groups ?? {};
  const amount = decimalOf(digits, decimal);
  if (amount === undefined) return undefined;
  return /[-(]/.test(sign + end) ? -Number(amount) : Number(amount);
}

/** What most numbers of a column show to be their decimal sign. */
export function decimalSignOf(column: readonly string[]): DecimalSign | undefined {
  const signs = column.map((cell) => {
    const digits = AMOUNT.exec(plainOf(cell))?.groups?.digits;
    return digits && decimalIn(digits);
  });
  const count = (wanted: DecimalSign) => signs.filter((sign) => sign === wanted).length;
  const [points, commas] = [count('.'), count(',')];
  return points === commas ? undefined : points > commas ? '.' : ',';
}

function decimalOf(digits: string, unclear: UnclearMark): string | undefined {
  if (!digits) return undefined;
  const mark = decimalIn(digits) ?? (unclear === 'decimals' ? /[.,]/ : unclear);
  const [whole = '', fraction = '', ...more] = digits.split(mark);
  const isWhole = /^\d*$/.test(whole) || GROUPED.test(whole);
  if (more.length > 0 || !isWhole || !/^\d*$/.test(fraction)) return undefined;
  const plain = whole.replace(/[.,]/g, '').replace(/^0+(?=\d)/, '') || '0';
  return fraction ? `${plain}.${fraction}` : plain;
}

/** Nothing where a single sign stands before three digits: it may divide thousands as well. */
function decimalIn(digits: string): DecimalSign | '٫' | undefined {
  if (digits.includes('٫')) return '٫';
  const last = digits.lastIndexOf('.') > digits.lastIndexOf(',') ? '.' : ',';
  const other = last === '.' ? ',' : '.';
  const times = digits.split(last).length - 1;
  if (times > 1) return other;
  return times === 0 || /^[1-9]\d{0,2}[.,]\d{3}$/.test(digits) ? undefined : last;
}

/** With Latin digits, and without the blanks and apostrophes that divide thousands. */
function plainOf(written: string): string {
  return (
    withoutMarks(toLatinDigits(written))
      .replace(/٬/g, "'")
      .replace(/\u2212/g, '-')
      // "12,-" has no cents.
      .replace(/(?<=\d)[.,][-–—]+/, '')
      .trim()
      .replace(/(?<=\d)[\s'’](?=\d{3}(?!\d))/g, '')
  );
}
