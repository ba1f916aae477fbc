/*
 * Turns a chosen file into CSV: a workbook goes through the sheet reader and rowsToCsv, a text is
 * only decoded.
 */
import { textOfBytes } from '#rules/reading/text-of-bytes.ts';
import { rowsToCsv } from './csv-text.ts';
import { ImportError } from './import-error.ts';
import { readFirstSheetRows } from './workbook.ts';

export const IMPORT_FILE_ACCEPT =
  '.csv,.txt,.xlsx,text/csv,text/plain,application/vnd.openxmlformats-officedocument.spreadsheetml.sheet';

export interface ImportText {
  csv: string;
  fileName: string;
}

/** A chosen file as CSV. Text stays as it is: the service finds out how it is divided. */
export async function readImportFile(file: File): Promise<ImportText> {
  const isWorkbook = /\.xlsx$/i.test(file.name);
  // Either name or type is enough: notes.md sent as text/plain passes, people.xls without a type
  // does not.
  const isText = /\.(csv|txt)$/i.test(file.name) || file.type.startsWith('text/');
  if (!isWorkbook && !isText) throw new ImportError('IMPORT_UNSUPPORTED_FILE');
  const bytes = new Uint8Array(await file.arrayBuffer());
  const csv = isWorkbook ? rowsToCsv(await readFirstSheetRows(bytes)) : textOfBytes(bytes);
  // A sheet whose rows are all blank yields no rows and so ends here too.
  if (!csv.trim()) throw new ImportError('IMPORT_EMPTY');
  return { csv, fileName: file.name };
}
