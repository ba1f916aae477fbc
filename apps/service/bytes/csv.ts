import { CsvError, parse } from 'csv-parse/sync';
import { BYTE_ORDER_MARK, withoutFormula } from '#contracts/spreadsheet-text.ts';
import { Refusal } from '#service/frame/refusals.ts';

export type CsvCell = string | number | boolean | null | undefined;

const DELIMITERS = [',', ';', '\t'];

/**
 * The rows as they stand, the header first; they may differ in length. Empty ones are left out.
 * The header decides between comma, semicolon and tab. An open quote is refused with `code`.
 */
export function readCsv(text: string, code = 'CSV_INVALID'): string[][] {
  try {
    return parse(text, {
      bom: true,
      delimiter: delimiterOf(text),
      record_delimiter: ['\r\n', '\n', '\r'],
      relax_column_count: true,
      relax_quotes: true,
      skip_records_with_empty_values: true,
    });
  } catch (cause) {
    if (!(cause instanceof CsvError)) throw cause;
    throw new Refusal(400, code, 'The list cannot be read as CSV.', { cause });
  }
}

function delimiterOf(text: string): string {
  const [header = ''] = text
    .trim()
    .replace(/"[^"]*"/g, 'x')
    .split(/[\r\n]/, 1);
  const columnsBy = (delimiter: string) => header.split(delimiter).length;
  return DELIMITERS.reduce((best, next) => (columnsBy(next) > columnsBy(best) ? next : best));
}

/** For `download`. A text that would run as a formula gets an apostrophe in front. */
export function writeCsv(rows: readonly (readonly CsvCell[])[]): string {
  return BYTE_ORDER_MARK + rows.map((row) => `${row.map(written).join(',')}\r\n`).join('');
}

function written(cell: CsvCell): string {
  if (typeof cell !== 'string') return String(cell ?? '');
  const text = withoutFormula(cell);
  return /[",;\t\r\n]/.test(text) ? `"${text.replaceAll('"', '""')}"` : text;
}
