import { toLatinDigits, withoutMarks } from '#rules/reading/typed-digits.ts';

export type DecimalSign = '.' | ',';

/** A currency's sign, its code, or another short word for what is counted. */
const UNIT = String.raw`(?:\p{Sc}|%|\p{L}[\p{L}\p{Sc}.]{1,4})`;
const AMOUNT = new RegExp(
  String.raw`^(?:${UNIT}\s*)?(?<sign>[-+(]?)\s*(?:${UNIT}\s*)?(?<digits>\d[\d.,]*|[.,]\d+)(?<end>[-)]?)\s*${UNIT}?$`,
  'u',
);
const SCIENTIFIC = /^[+-]?\d(?:[.,]\d+)?e[+-]?\d{1,3}$/i;
const GROUPED = /^\d{1,3}(?:[.,]\d{2,3})*[.,]\d{3}$/;

/**
 * "1,234.5", "1.234,50 €" and "١٬٢٣٤٫٥" alike. Of "1.200" and "1,200" nobody can say what they are:
 * `decimal` tells what the others in their column have. Without it both are read as in English.
 */
export function readNumber(written: string, decimal: DecimalSign = '.'): number | undefined {
  const text = plainOf(written);
  if (SCIENTIFIC.test(text)) return Number(text.replace(',', '.'));
  const { sign = '', digits = '', end = '' } = AMOUNT.exec(text)?.groups ?? {};
  if (!digits) return undefined;
  const mark = decimalIn(digits) ?? decimal;
  const [whole = '', fraction = '', ...more] = digits.split(mark);
  const isWhole = /^\d*$/.test(whole) || GROUPED.test(whole);
  if (more.length > 0 || !isWhole || !/^\d*$/.test(fraction)) return undefined;
  const amount = Number(`${whole.replace(/[.,]/g, '')}.${fraction || 0}`);
  return /[-(]/.test(sign + end) ? -amount : amount;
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

/** Nothing where a single sign stands before three digits: it may divide thousands as well. */
function decimalIn(digits: string): DecimalSign | undefined {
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
      .replace(/٫/g, ',')
      .replace(/٬/g, "'")
      .replace(/\u2212/g, '-')
      // "12,-" has no cents.
      .replace(/(?<=\d)[.,][-–—]+/, '')
      .trim()
      .replace(/(?<=\d)[\s'’](?=\d{3}(?!\d))/g, '')
  );
}
