import type { ImportOptions } from '#contracts/mail/audience/contact-import-calls.ts';
import type { AnswerMeaning, ImportCount } from '#contracts/mail/audience/contact-imports.ts';
import {
  acceptConsent,
  endConsent,
  hearFromFile,
} from '#service/areas/mail/audience/consent/consent.ts';
import { findSuppression } from '#service/areas/mail/audience/consent/suppressions.ts';
import { attributesOf } from '#service/areas/mail/audience/contacts/attributes.ts';
import {
  addContact,
  supplementContact,
} from '#service/areas/mail/audience/contacts/contact-writing.ts';
import { addressOf, findContact } from '#service/areas/mail/audience/contacts/contacts.ts';
import { joinList } from '#service/areas/mail/audience/contacts/memberships.ts';
import { isListInUse } from '#service/areas/mail/audience/lists/contact-lists.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { defineJob } from '#service/jobs/job.ts';
import { keptInMemory } from '#service/store/memory.ts';
import { meaningOfRow } from './column-answers.ts';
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
  /** By address, since one row may say yes and another no. */
  meanings: ReadonlyMap<string, AnswerMeaning>;
}

/** Between two turns of an import, so that a long list is not read again for each of them. */
const lastSheetIn = keptInMemory((): { importId?: string; sheet?: JudgedSheet } => ({}));

export const importing = defineJob<Progress, JudgedSheet>({
  name: 'mail/importing',
  async prepare(company, { importId }) {
    const last = lastSheetIn(company);
    if (last.importId === importId && last.sheet) return last.sheet;
    const job = importsOf(company).get(importId);
    const read = sheetOf(job.file ? company.bytes.read(job.file) : new Uint8Array());
    const sheet = { ...read, rows: joinDoubles(read, job), meanings: meaningsByAddress(read, job) };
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

/** Of several answers the first of these counts. */
const STRONGEST_FIRST = ['left', 'declines', 'wants', 'silent'] as const;

function meaningsByAddress(sheet: Sheet, job: StoredImport): Map<string, AnswerMeaning> {
  const meanings = new Map<string, AnswerMeaning>();
  const { columnAnswers = [], options } = job;
  if (!options?.wantsMail) return meanings;
  const meaningOf = meaningOfRow(sheet, columnAnswers, options.wantsMail);
  const addressOfRow = addressReader(job);
  for (const row of sheet.rows) {
    const address = addressOfRow(row);
    const heard = [meanings.get(address), meaningOf(row)];
    const strongest = STRONGEST_FIRST.find((meaning) => heard.includes(meaning));
    if (strongest) meanings.set(address, strongest);
  }
  return meanings;
}

/** The first row of a person counts. What it lacks is taken from the others, names only as a whole. */
function joinDoubles({ rows }: Sheet, job: StoredImport): string[][] {
  const targets = job.columns.map((column) => job.options?.mapping[column]);
  const isName = (place: number) => /^(first|last)_name$/.test(targets[place] ?? '');
  const addressOfRow = addressReader(job);
  const people = new Map<string, string[]>();
  return rows.map((row) => {
    const address = addressOfRow(row);
    const first = people.get(address);
    if (!first) {
      const person = [...row];
      if (isAddress(address)) people.set(address, person);
      return person;
    }
    const isNamed = first.some((cell, place) => isName(place) && cell.trim());
    for (const [place, cell] of row.entries()) {
      if (!first[place]?.trim()) first[place] = isNamed && isName(place) ? '' : cell;
      else if (targets[place] === 'tags') first[place] += `;${cell}`;
    }
    return row;
  });
}

function addressReader({ options, columns }: StoredImport): (row: readonly string[]) => string {
  const place = columns.findIndex((column) => options?.mapping[column] === 'email');
  return (row) => addressOf(addressIn(row[place] ?? ''));
}

function end(company: CompanyContext, job: StoredImport, outcome: Partial<StoredImport>): void {
  delete lastSheetIn(company).sheet;
  if (job.file) company.bytes.remove(job.file);
  importsOf(company).save({ ...job, ...outcome, file: null, columnAnswers: undefined });
}

function importRows(
  company: CompanyContext,
  job: StoredImport,
  sheet: JudgedSheet,
  { from, next }: { from: number; next: number },
): Pick<StoredImport, 'totals' | 'gaps'> {
  const { options, columns, fileName } = job;
  if (!options) throw new Error('The import was never started.');
  const targets = columns.map((column) => options.mapping[column] ?? 'skip');
  const addressOfRow = addressReader(job);
  const seen = new Set(sheet.rows.slice(0, from).map(addressOfRow));
  const read = rowReader(sheet, targets, attributesOf(company).all());
  const tally = resumeTally(job);
  for (const row of sheet.rows.slice(from, next)) {
    const address = addressOfRow(row);
    const { person, misfits } = read(row);
    tally.count('rows');
    if (!isAddress(address)) tally.count('invalid', nameOfRow(row));
    else if (seen.has(address)) tally.count('duplicate', address);
    else {
      const meaning = sheet.meanings.get(address);
      const outcome = importPerson(company, person, options, { meaning, fileName });
      tally.count(outcome, address);
      const contact = findContact(company, address);
      if (contact && !contact.archived && outcome !== 'suppressed')
        tally.reach(address, contact.status === 'subscribed');
      if (outcome === 'new' || outcome === 'updated')
        for (const place of misfits) tally.misfit(columns[place] ?? '', row[place] ?? '');
    }
    seen.add(address);
  }
  return tally.result();
}

const SAID = { wants: 'yes', declines: 'no', left: undefined, silent: undefined } as const;

function importPerson(
  company: CompanyContext,
  { email, ...profile }: ImportedPerson,
  { listId, updateExisting, consentSource = '' }: ImportOptions,
  { meaning, fileName }: { meaning: AnswerMeaning | undefined; fileName: string },
): ImportCount {
  const said = meaning && SAID[meaning];
  if (meaning === 'left')
    endConsent(company, { email, subject: fileName, isFromFile: true }, 'unsubscribed');
  const suppression = findSuppression(company, email);
  const isBack = suppression?.isFromFile && said === 'yes';
  if (suppression && !isBack) return 'suppressed';
  const former = findContact(company, email);
  // Only whoever adds them by hand knows that they are wanted back.
  if (former?.archived) return 'duplicate';
  const isKept = former && updateExisting === 'skip';
  const given = { source: consentSource, reference: fileName };
  const status = meaning ? 'pending' : 'subscribed';
  const known =
    former ??
    addContact(company, email, profile, { ...given, source: 'import', consentSource, status });
  // Who is to be left as they are has still said no.
  const isHeard = !isKept || said === 'no';
  const hear = () =>
    meaning ? hearFromFile(company, known, said, given) : acceptConsent(company, known, given);
  const heard = isHeard ? hear() : known;
  if (heard !== known || (former && !isKept))
    supplementContact(company, heard, isKept ? {} : profile);
  if (isListInUse(company, listId)) joinList(company, listId, [known.id]);
  if (!former) return 'new';
  return isKept && heard === known ? 'duplicate' : 'updated';
}
