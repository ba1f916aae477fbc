import { toLatinDigits } from '#rules/texts/digits.ts';

const WRITTEN_DAY = /^(\d{1,2})[./-](\d{1,2})[./-](\d{4})$/;

/**
 * Spreadsheets save dates the way that their country writes them. The whole column shows which
 * number is the month; where either could be, the day comes first, as in most countries.
 */
export function dayReader(column: readonly string[]): (cell: string) => string {
  const partsOf = (cell: string) => WRITTEN_DAY.exec(toLatinDigits(cell.trim()));
  const isMonthFirst = column.some((cell) => Number(partsOf(cell)?.[2]) > 12);
  return (cell) => {
    const [, first = '', second = '', year] = partsOf(cell) ?? [];
    if (!year) return cell;
    const [month, day] = isMonthFirst ? [first, second] : [second, first];
    return `${year}-${month.padStart(2, '0')}-${day.padStart(2, '0')}`;
  };
}
