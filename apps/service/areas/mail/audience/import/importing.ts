import type { ImportOptions } from '#contracts/mail/audience/contact-import-calls.ts';
import type { ImportCount, ImportTarget } from '#contracts/mail/audience/contact-imports.ts';
import { attributesOf } from '#service/areas/mail/audience/contacts/attributes.ts';
import {
  addContact,
  supplementContact,
} from '#service/areas/mail/audience/contacts/contact-writing.ts';
import { addressOf, findContact } from '#service/areas/mail/audience/contacts/contacts.ts';
import { bringToList } from '#service/areas/mail/audience/contacts/memberships.ts';
import { findSuppression } from '#service/areas/mail/audience/contacts/suppressions.ts';
import { isListInUse } from '#service/areas/mail/audience/lists/contact-lists.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { defineJob } from '#service/jobs/job.ts';
import { addressIn, isAddress, leaversIn, type Sheet } from './import-rules.ts';
import { importsOf, type StoredImport, sheetOf } from './imports.ts';
import { type ImportedPerson, readPerson } from './row-rules.ts';
import { dayReader } from './written-days.ts';

/** So that requests get their turn in between. */
const ROWS_AT_ONCE = 1000;

const NOTHING: Record<ImportCount, number> = {
  rows: 0,
  new: 0,
  updated: 0,
  duplicate: 0,
  invalid: 0,
  suppressed: 0,
  failed: 0,
};

interface Progress {
  importId: string;
  from: number;
}

export const importing = defineJob<Progress, Sheet>({
  name: 'mail/importing',
  async prepare(company, { importId }) {
    const { file } = importsOf(company).get(importId);
    return sheetOf(file ? company.bytes.read(file).toString() : '');
  },
  run(company, { importId, from }, sheet) {
    const job = importsOf(company).get(importId);
    const next = from + ROWS_AT_ONCE;
    const totals = importRows(company, job, sheet, { from, next });
    if (next >= sheet.rows.length) return end(company, job, { status: 'completed', totals });
    importsOf(company).save({ ...job, totals });
    importing.schedule(company, { importId, from: next });
  },
  giveUp(company, { importId }) {
    const job = importsOf(company).get(importId);
    end(company, job, { status: 'failed', error: 'IMPORT_BROKE_OFF' });
  },
});

function end(company: CompanyContext, job: StoredImport, outcome: Partial<StoredImport>): void {
  if (job.file) company.bytes.remove(job.file);
  importsOf(company).save({ ...job, ...outcome, file: null });
}

function importRows(
  company: CompanyContext,
  { options, totals = NOTHING, columns, fileName }: StoredImport,
  { rows }: Sheet,
  { from, next }: { from: number; next: number },
): Record<ImportCount, number> {
  if (!options) throw new Error('The import was never started.');
  const targets = columns.map((column) => options.mapping[column] ?? 'skip');
  const addressOfRow = (row: string[]) => addressOf(addressIn(row[targets.indexOf('email')] ?? ''));
  const seen = new Set(rows.slice(0, from).map(addressOfRow));
  const readDays = daysIn(company, rows, targets);
  const hasLeft = leaversIn(columns);
  const counts = { ...totals };
  for (const row of rows.slice(from, next)) {
    const address = addressOfRow(row);
    counts.rows++;
    if (!isAddress(address)) counts.invalid++;
    else if (seen.has(address)) counts.duplicate++;
    // Whatever became of the column, nobody new is subscribed against what it says.
    else if (hasLeft(row) && !findContact(company, address)) counts.suppressed++;
    else counts[importPerson(company, readPerson(readDays(row), targets), options, fileName)]++;
    seen.add(address);
  }
  return counts;
}

/** Gives the dates of a row in the one way in which contacts keep them. */
function daysIn(
  company: CompanyContext,
  rows: readonly string[][],
  targets: readonly ImportTarget[],
): (row: string[]) => string[] {
  const dates = attributesOf(company).where({ type: 'date' });
  const readers = targets.map((target, place) =>
    dates.some(({ key }) => target === `attr:${key}`)
      ? dayReader(rows.map((row) => row[place] ?? ''))
      : undefined,
  );
  return (row) => row.map((cell, place) => readers[place]?.(cell) ?? cell);
}

function importPerson(
  company: CompanyContext,
  person: ImportedPerson,
  { listId, updateExisting, consentSource }: ImportOptions,
  reference: string,
): ImportCount {
  if (findSuppression(company, person.email)) return 'suppressed';
  const former = findContact(company, person.email);
  const exists = former?.archived === false;
  if (exists && updateExisting === 'skip') return 'duplicate';
  const { email, ...profile } = person;
  const origin = { source: 'import', status: 'subscribed', consentSource, reference } as const;
  const contact = exists
    ? supplementContact(company, former, profile)
    : addContact(company, email, profile, origin);
  if (isListInUse(company, listId)) bringToList(company, listId, contact.id);
  return exists ? 'updated' : 'new';
}
