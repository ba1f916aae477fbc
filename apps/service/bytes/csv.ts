import { CsvError, parse } from 'csv-parse/sync';
import { BYTE_ORDER_MARK, withoutDisguise, withoutFormula } from '#contracts/spreadsheet-text.ts';
import { isoToZonedLocal } from '#contracts/time-zones.ts';
import { Refusal } from '#service/frame/refusals.ts';

export type CsvCell = string | number | boolean | null | undefined;

const DELIMITERS = [';', '\t', ',', '|'];
/** Enough to see how a list is divided. */
const LINES_JUDGED = 50;

const INSTANT = /^\d{4}-\d\d-\d\dT[\d:.]+Z$/;

/**
 * The rows as they stand, the header first; they may differ in length. Empty ones are left out.
 * An open quote is refused with `code`.
 */
export function readCsv(text: string, code = 'CSV_INVALID'): string[][] {
  try {
    const rows: string[][] = parse(text, {
      bom: true,
      delimiter: delimiterOf(text),
      record_delimiter: ['\r\n', '\n', '\r'],
      relax_column_count: true,
      relax_quotes: true,
      skip_records_with_empty_values: true,
    });
    return rows.map((row) => row.map(withoutDisguise));
  } catch (cause) {
    if (!(cause instanceof CsvError)) throw cause;
    throw new Refusal(400, code, 'The list cannot be read as CSV.', { cause });
  }
}

/** What most lines agree on. A title has none, and notes and amounts have commas of their own. */
export function delimiterOf(text: string): string {
  const lines = text
    .slice(0, 100_000)
    .trim()
    .replace(/"[^"]*"/g, 'x')
    .split(/[\r\n]+/, LINES_JUDGED);
  const judged = DELIMITERS.map((delimiter) => {
    const widths = lines.map((line) => line.split(delimiter).length).filter((width) => width > 1);
    const timesOf = (width: number) => widths.filter((other) => other === width).length;
    const times = Math.max(0, ...widths.map(timesOf));
    return { delimiter, fit: times + Math.max(0, ...widths) / 1000 };
  });
  return judged.reduce((best, next) => (next.fit > best.fit ? next : best)).delimiter;
}

/**
 * For `download`. A text that would run as a formula gets an apostrophe in front. With a time zone,
 * instants are written as its clocks show them, in a form that spreadsheets know as a time.
 */
export function writeCsv(rows: readonly (readonly CsvCell[])[], timezone?: string): string {
  const written = (cell: CsvCell) =>
    typeof cell === 'string' ? writtenText(cell, timezone) : String(cell ?? '');
  return BYTE_ORDER_MARK + rows.map((row) => `${row.map(written).join(',')}\r\n`).join('');
}

function writtenText(cell: string, timezone: string | undefined): string {
  if (timezone && INSTANT.test(cell)) return isoToZonedLocal(cell, timezone).replace('T', ' ');
  const text = withoutFormula(cell);
  return /[",;\t\r\n]/.test(text) ? `"${text.replaceAll('"', '""')}"` : text;
}
