import { ImportError } from './import-error.ts';

export function rowsToCsv(rows: readonly (readonly string[])[]): string {
  return rows.map((row) => row.map(written).join(',')).join('\r\n');
}

/** Spreadsheets copy a cell of several lines in quotes, and its own quotes doubled. */
const QUOTED_CELL = /(?<=^|[\t\n])"([^"]*(?:""[^"]*)*)"(?=[\t\n]|$)/g;
/** A private character, which stands for nothing in any text. */
const LINE_END = '\ue000';

/** Rows copied from a spreadsheet come with tabs; everything else stays as it was written. */
export function pastedTextToCsv(text: string): string {
  const lines = linesOf(text);
  if (lines.length === 0) throw new ImportError('IMPORT_EMPTY');
  const rows = linesOf(text.replace(/\r\n?/g, '\n').replace(QUOTED_CELL, onOneLine));
  if (!rows[0]?.includes('\t')) return lines.join('\r\n');
  const cellOf = (cell: string) => cell.replaceAll(LINE_END, '\n').trim();
  return rowsToCsv(rows.map((row) => row.split('\t').map(cellOf)));
}

function linesOf(text: string): string[] {
  return text.split(/\r\n|\r|\n/).filter((line) => line.trim());
}

function onOneLine(cell: string, content: string): string {
  if (!content.includes('\n')) return cell;
  return content.replaceAll('""', '"').replaceAll('\t', ' ').replaceAll('\n', LINE_END);
}

function written(cell: string): string {
  return /[",\r\n]/.test(cell) ? `"${cell.replaceAll('"', '""')}"` : cell;
}
