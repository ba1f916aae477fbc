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
  const name = file.name.toLowerCase();
  if (name.endsWith('.xlsx')) {
    const rows = await readFirstSheetRows(new Uint8Array(await file.arrayBuffer()));
    return filled({ csv: rowsToCsv(rows), fileName: file.name });
  }
  if (/\.(csv|txt)$/.test(name) || file.type.startsWith('text/')) {
    return filled({
      csv: textOfBytes(new Uint8Array(await file.arrayBuffer())),
      fileName: file.name,
    });
  }
  throw new ImportError('IMPORT_UNSUPPORTED_FILE');
}

function filled(text: ImportText): ImportText {
  if (!text.csv.trim()) throw new ImportError('IMPORT_EMPTY');
  return text;
}
