import { ImportError } from './import-error.ts';

export function rowsToCsv(rows: readonly (readonly string[])[]): string {
  return rows.map((row) => row.map(written).join(',')).join('\r\n');
}

/** Rows copied from a spreadsheet come with tabs; everything else stays as it was written. */
export function pastedTextToCsv(text: string): string {
  const lines = text.split(/\r\n|\r|\n/).filter((line) => line.trim());
  if (lines.length === 0) throw new ImportError('IMPORT_EMPTY');
  if (!lines[0]?.includes('\t')) return lines.join('\r\n');
  return rowsToCsv(lines.map((line) => line.split('\t').map((cell) => cell.trim())));
}

function written(cell: string): string {
  return /[",\r\n]/.test(cell) ? `"${cell.replaceAll('"', '""')}"` : cell;
}
