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
    return filled({ csv: rowsToCsv(rows), fileName: file.name.replace(/\.xlsx$/i, '.csv') });
  }
  if (/\.(csv|txt)$/.test(name) || file.type.startsWith('text/')) {
    return filled({ csv: await textOf(file), fileName: file.name });
  }
  throw new ImportError('IMPORT_UNSUPPORTED_FILE');
}

/** UTF-8, unless the first two bytes say that each letter has two, as in "Unicode text". */
async function textOf(file: File): Promise<string> {
  const bytes = new Uint8Array(await file.arrayBuffer());
  const start = `${bytes[0]} ${bytes[1]}`;
  const encoding = { '255 254': 'utf-16le', '254 255': 'utf-16be' }[start] ?? 'utf-8';
  return new TextDecoder(encoding).decode(bytes);
}

function filled(text: ImportText): ImportText {
  if (!text.csv.trim()) throw new ImportError('IMPORT_EMPTY');
  return text;
}
