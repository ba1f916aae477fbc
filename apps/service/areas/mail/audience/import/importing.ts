import type { ImportOptions } from '#contracts/mail/audience/contact-import-calls.ts';
import type { ImportCount } from '#contracts/mail/audience/contact-imports.ts';
import {
  acceptConsent,
  doubtConsent,
  endConsent,
} from '#service/areas/mail/audience/consent/consent.ts';
import { findSuppression } from '#service/areas/mail/audience/consent/suppressions.ts';
import { attributesOf } from '#service/areas/mail/audience/contacts/attributes.ts';
import {
  addContact,
  type ContactOrigin,
  supplementContact,
} from '#service/areas/mail/audience/contacts/contact-writing.ts';
import {
  addressOf,
  findContact,
  type StoredContact,
} from '#service/areas/mail/audience/contacts/contacts.ts';
import { joinList } from '#service/areas/mail/audience/contacts/memberships.ts';
import { isListInUse } from '#service/areas/mail/audience/lists/contact-lists.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { defineJob } from '#service/jobs/job.ts';
import { keptInMemory } from '#service/store/memory.ts';
import { refusalsIn } from './consent-columns.ts';
import { importsOf, type StoredImport, sheetOf } from './imports.ts';
import { type ImportedPerson, nameOfRow, rowReader } from './read-row.ts';
import { addressIn, isAddress, type Sheet } from './read-sheet.ts';
import { resumeTally } from './tally.ts';

/** So that requests get their turn in between. */
const ROWS_AT_ONCE = 1000;

interface Progress {
  importId: string;
  from: number;
}

interface JudgedSheet extends Sheet {
  refusalOf: ReturnType<typeof refusalsIn>;
}

/** Between two turns of an import, so that a long list is not read again for each of them. */
const lastSheetIn = keptInMemory((): { importId?: string; sheet?: JudgedSheet } => ({}));

export const importing = defineJob<Progress, JudgedSheet>({
  name: 'mail/importing',
  async prepare(company, { importId }) {
    const last = lastSheetIn(company);
    if (last.importId === importId && last.sheet) return last.sheet;
    const { file } = importsOf(company).get(importId);
    const read = sheetOf(file ? company.bytes.read(file) : new Uint8Array());
    const sheet = { ...read, refusalOf: refusalsIn(read) };
    Object.assign(last, { importId, sheet });
    return sheet;
  },
  run(company, { importId, from }, sheet) {
    const job = importsOf(company).get(importId);
    const next = from + ROWS_AT_ONCE;
    const result = importRows(company, job, sheet, { from, next });
    if (next >= sheet.rows.length) return end(company, job, { ...result, status: 'completed' });
    importsOf(company).save({ ...job, ...result });
    importing.schedule(company, { importId, from: next });
  },
  giveUp(company, { importId }) {
    const job = importsOf(company).get(importId);
    end(company, job, { status: 'failed', error: 'IMPORT_BROKE_OFF' });
  },
});

function end(company: CompanyContext, job: StoredImport, outcome: Partial<StoredImport>): void {
  delete lastSheetIn(company).sheet;
  if (job.file) company.bytes.remove(job.file);
  importsOf(company).save({ ...job, ...outcome, file: null });
}

function importRows(
  company: CompanyContext,
  { options, columns, fileName, ...job }: StoredImport,
  sheet: JudgedSheet,
  { from, next }: { from: number; next: number },
): Pick<StoredImport, 'totals' | 'gaps'> {
  if (!options) throw new Error('The import was never started.');
  const targets = columns.map((column) => options.mapping[column] ?? 'skip');
  const addressOfRow = (row: string[]) => addressOf(addressIn(row[targets.indexOf('email')] ?? ''));
  const seen = new Set(sheet.rows.slice(0, from).map(addressOfRow));
  const read = rowReader(sheet, targets, attributesOf(company).all());
  const tally = resumeTally(job);
  for (const row of sheet.rows.slice(from, next)) {
    const address = addressOfRow(row);
    const { person, misfits } = read(row);
    tally.count('rows');
    const refusal = isAddress(address) ? sheet.refusalOf(row) : undefined;
    // Also of somebody whom another row, another list or the next file calls subscribed.
    if (refusal === 'left')
      endConsent(company, { email: address, subject: fileName }, 'unsubscribed');
    if (!isAddress(address)) tally.count('invalid', nameOfRow(row));
    else if (seen.has(address)) tally.count('duplicate', address);
    else {
      const status = refusal === 'unasked' ? 'pending' : 'subscribed';
      const outcome = importPerson(company, person, options, { status, reference: fileName });
      tally.count(outcome, address);
      if (outcome === 'new' || outcome === 'updated') {
        if (findContact(company, address)?.status !== 'subscribed') tally.unreached(address);
        for (const place of misfits) tally.misfit(columns[place] ?? '', row[place] ?? '');
      }
    }
    seen.add(address);
  }
  return tally.result();
}

function importPerson(
  company: CompanyContext,
  { email, ...profile }: ImportedPerson,
  { listId, updateExisting, consentSource }: ImportOptions,
  origin: Pick<ContactOrigin, 'status' | 'reference'>,
): ImportCount {
  if (findSuppression(company, email)) return 'suppressed';
  const former = findContact(company, email);
  const exists = former?.archived === false;
  const isKept = exists && updateExisting === 'skip';
  const given = { source: consentSource ?? '', reference: origin.reference };
  const agreed = (contact: StoredContact) =>
    origin.status === 'subscribed'
      ? acceptConsent(company, contact, given)
      : doubtConsent(company, contact);
  const contact = isKept
    ? former
    : exists
      ? supplementContact(company, agreed(former), profile)
      : addContact(company, email, profile, { ...origin, source: 'import', consentSource });
  if (isListInUse(company, listId)) joinList(company, listId, [contact.id]);
  if (isKept) return 'duplicate';
  return exists ? 'updated' : 'new';
}
