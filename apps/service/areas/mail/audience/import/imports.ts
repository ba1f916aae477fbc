import type { ImportOptions } from '#contracts/mail/audience/contact-import-calls.ts';
import type { ImportJob } from '#contracts/mail/audience/contact-imports.ts';
import { textOfBytes } from '#rules/reading/text-of-bytes.ts';
import type { StoredBytes } from '#service/bytes/byte-store.ts';
import { delimiterOf, readCsv } from '#service/bytes/csv.ts';
import { DAY_MS } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { companyCollection } from '#service/store/collection.ts';
import { readSheet, type Sheet } from './read-sheet.ts';

export interface StoredImport extends ImportJob {
  fileName: string;
  createdAt: string;
  /** Until the import has ended: it holds people's data. */
  file: StoredBytes | null;
  /** From the moment that it was started. */
  options: ImportOptions | null;
}

export const importsOf = companyCollection<StoredImport>('mail/imports');

/** The page sends UTF-8; other programs may hand over a file as it was saved. */
export function sheetOf(file: Uint8Array): Sheet {
  const csv = textOfBytes(file);
  return readSheet(readCsv(csv, 'IMPORT_UNREADABLE'), delimiterOf(csv) === ';' ? ',' : '.');
}

/** Files that were uploaded and never imported. */
export function forgetAbandoned(company: CompanyContext): void {
  const yesterday = new Date(company.clock.now() - DAY_MS).toISOString();
  const imports = importsOf(company);
  for (const { id, file, createdAt } of imports.where({ status: 'uploaded' })) {
    if (createdAt > yesterday) continue;
    if (file) company.bytes.remove(file);
    imports.remove(id);
  }
}
