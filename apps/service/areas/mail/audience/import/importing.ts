/*
 * Works through an uploaded contact file in the background and turns its rows into contacts,
 * consent and list memberships. Each turn gets the parsed file from memory or from the stored
 * bytes, handles one slice of rows, and either schedules the next slice or ends the import. Rows
 * of the same address are merged while the file is read, before the first slice runs, because a
 * person's rows may fall into different turns. Between turns the stored import carries the totals
 * and notes, and only the row to start from travels with the job.
 */
import type { ImportOptions } from '#contracts/mail/audience/contact-import-calls.ts';
import type { AnswerMeaning, ImportTarget } from '#contracts/mail/audience/contact-imports.ts';
import { endConsent, hearFromFile } from '#service/areas/mail/audience/consent/consent.ts';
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
import { meaningsOfRows } from './column-answers.ts';
import { importsOf, type StoredImport, sheetOf } from './imports.ts';
import { type ImportedPerson, nameOfRow, rowReader } from './read-row.ts';
import { addressIn, isAddress, type Sheet } from './read-sheet.ts';
import { resumeTally } from './tally.ts';

/** So that requests get their turn in between. */
const ROWS_AT_ONCE = 1000;

/**
 * `from` is an index into the entries. It stays right when the file has to be read anew, as rows
 * that are doubles or invalid keep their place too.
 */
interface Progress {
  importId: string;
  from: number;
}

interface Entry {
  address: string;
  cells: string[];
  /** What its person says of marketing mail, unless nobody was asked. */
  meaning: AnswerMeaning | undefined;
  /** Its person stands in a row above. */
  isDouble: boolean;
}

interface ReadFile {
  options: ImportOptions;
  entries: Entry[];
  read: ReturnType<typeof rowReader>;
}

/** By their import, until it has ended: a long list is not read again for each of its turns. */
const filesIn = keptInMemory(() => new Map<string, ReadFile>());

export const importing = defineJob<Progress, ReadFile>({
  name: 'mail/importing',
  async prepare(company, { importId }) {
    const known = filesIn(company).get(importId);
    if (known) return known;
    const { file: stored, options, columns } = importsOf(company).get(importId);
    // Also stops a turn that comes after the end, since ending an import sets its file to null.
    if (!stored || !options) throw new Error('The import was never started.');
    const sheet = sheetOf(company.bytes.read(stored));
    // Columns without a mapping become 'skip', for which there is no reader, so their cells are
    // passed over.
    const targets = columns.map((column) => options.mapping[column] ?? 'skip');
    // Built before the entries: merging rows writes into the sheet's own cells, and attribute
    // columns are to be judged as they stood in the file.
    const read = rowReader(sheet, targets, attributesOf(company).all());
    const file = { options, entries: entriesIn(sheet, targets, options), read };
    filesIn(company).set(importId, file);
    return file;
  },
  run(company, { importId, from }, file) {
    const job = importsOf(company).get(importId);
    const next = from + ROWS_AT_ONCE;
    const result = importEntries(company, job, file, file.entries.slice(from, next));
    // With 2500 entries the turns start at 0, 1000 and 2000; the third reaches 3000 and ends the
    // import. An empty file ends in its first turn.
    if (next >= file.entries.length) return end(company, job, { ...result, status: 'completed' });
    // Saved before the next turn is scheduled, because that turn resumes its tally from the stored
    // import.
    importsOf(company).save({ ...job, ...result });
    importing.schedule(company, { importId, from: next });
  },
  giveUp(company, { importId }) {
    // Read afresh, so a failed import keeps the totals and notes of the turns that were saved.
    const job = importsOf(company).get(importId);
    end(company, job, { status: 'failed', error: 'IMPORT_BROKE_OFF' });
  },
});

function end(company: CompanyContext, job: StoredImport, outcome: Partial<StoredImport>): void {
  filesIn(company).delete(job.id);
  if (job.file) company.bytes.remove(job.file);
  importsOf(company).save({ ...job, ...outcome, file: null, columnAnswers: undefined });
}

function entriesIn(
  sheet: Sheet,
  targets: readonly ImportTarget[],
  { wantsMail }: ImportOptions,
): Entry[] {
  const meanings = wantsMail && meaningsOfRows(sheet, wantsMail);
  const people = new Map<string, Entry>();
  return sheet.rows.map((cells, place) => {
    const address = addressOf(addressIn(cells[targets.indexOf('email')] ?? ''));
    const first = people.get(address);
    // Rows without a valid address never enter the map, so two of them with the same text both
    // count as invalid, not as doubles.
    const entry = { address, cells, meaning: meanings?.[place], isDouble: first !== undefined };
    if (first) supplement(first, entry, targets);
    else if (isAddress(address)) people.set(address, entry);
    return entry;
  });
}

/** Of several answers the first of these counts. */
const STRONGEST_FIRST = ['left', 'declines', 'wants', 'silent'] as const;

/** The first row of a person counts. What it lacks is taken from the others, names only as a whole. */
function supplement(first: Entry, { cells, meaning }: Entry, targets: readonly ImportTarget[]) {
  const isName = (place: number) => /^(first|last)_name$/.test(targets[place] ?? '');
  // Settled before the loop fills any cell. If the first row says only "Sara" and a later one
  // "Mona Haddad", the last name stays empty instead of making "Sara Haddad".
  const isNamed = first.cells.some((cell, place) => isName(place) && cell.trim());
  for (const [place, cell] of cells.entries()) {
    if (!first.cells[place]?.trim()) first.cells[place] = isNamed && isName(place) ? '' : cell;
    else if (targets[place] === 'tags') first.cells[place] += `;${cell}`;
  }
  // 'wants' above and 'left' below gives 'left', whichever row comes first. If nobody was asked,
  // it stays undefined.
  first.meaning = STRONGEST_FIRST.find((one) => one === first.meaning || one === meaning);
}

function importEntries(
  company: CompanyContext,
  job: StoredImport,
  { options, read }: ReadFile,
  entries: readonly Entry[],
): Pick<StoredImport, 'totals' | 'notes'> {
  const { totals, notes, note } = resumeTally(job);
  for (const { address, cells, meaning, isDouble } of entries) {
    const { person, remarks } = read(cells);
    // Beside a name that has lost its letters, the address is whole.
    person.email ||= address;
    // Doubles are sorted out first: what they had to add is already in the first entry, so
    // importing them again would only repeat it.
    const outcome = isDouble
      ? 'duplicate'
      : isAddress(address)
        ? importPerson(company, person, options, { meaning, fileName: job.fileName })
        : 'invalid';
    totals.rows++;
    totals[outcome]++;
    if (outcome === 'new' || outcome === 'updated')
      for (const { about, example, column } of remarks) note(about, example, column);
    else note(outcome, outcome === 'invalid' ? nameOfRow(cells) : address);
    // Looked up after the import, so that the status counted is the one the row led to. Doubles
    // are left out, which counts each person once.
    const contact = isDouble || outcome === 'suppressed' ? null : findContact(company, address);
    if (contact && !contact.archived)
      note(contact.status === 'subscribed' ? 'reached' : 'unreached', address);
  }
  return { totals, notes };
}

function importPerson(
  company: CompanyContext,
  { email, writtenName, ...profile }: ImportedPerson,
  { listId, updateExisting, consentSource = '' }: ImportOptions,
  { meaning, fileName }: { meaning: AnswerMeaning | undefined; fileName: string },
) {
  // Comes before the suppression lookup, so that the lookup sees whatever this has changed.
  if (meaning === 'left')
    endConsent(company, { email, subject: fileName, isFromFile: true }, 'unsubscribed');
  const suppression = findSuppression(company, email);
  // A file can bring back only those whom a file has suppressed, and only with a clear 'wants';
  // any other suppression stands.
  const isBack = suppression?.isFromFile && meaning === 'wants';
  if (suppression && !isBack) return 'suppressed';
  const former = findContact(company, email);
  // Only whoever adds them by hand knows that they are wanted back.
  if (former?.archived) return 'duplicate';
  const given = { consentSource, reference: fileName };
  const status = meaning ? 'pending' : 'subscribed';
  const isNamed = profile.firstName || profile.lastName;
  // The name beside the address serves new contacts only, and only if no name column gave one.
  // Existing contacts are supplemented from `profile`, which lacks it.
  const whole = isNamed ? profile : { ...profile, firstName: writtenName ?? '' };
  const known = former ?? addContact(company, email, whole, { ...given, source: 'import', status });
  const isKept = former && updateExisting === 'skip';
  // Who is to be left as they are has still said no.
  const isHeard = !isKept || meaning === 'declines';
  const heard = isHeard ? hearFromFile(company, known, meaning, given) : known;
  // `heard` being another object than `known` is the sign that consent has changed. A contact to
  // be left as it is then gets an empty profile, so none of its fields are touched.
  if (heard !== known || (former && !isKept))
    supplementContact(company, heard, isKept ? {} : profile);
  if (isListInUse(company, listId)) joinList(company, listId, [known.id]);
  if (!former) return 'new';
  // An existing contact under 'skip' counts as 'updated' only if a 'declines' changed its consent;
  // otherwise it is a duplicate, even if it has just joined the list.
  return isKept && heard === known ? 'duplicate' : 'updated';
}
