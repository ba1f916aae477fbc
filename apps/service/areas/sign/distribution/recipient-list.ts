/*
 * Turns a CSV text or a set of members into people, each with values for a template's fields. Both
 * ways in share one path: mapColumns gives each heading a meaning, then readRows applies these
 * meanings to the rows. A fault of the CSV as a whole is thrown as a Refusal, while a faulty row
 * is kept with an error code and the other rows go on. Whether the values can be written into the
 * PDF is a separate, asynchronous step over a finished list.
 */
import { MAX_EMAIL_LENGTH } from '#contracts/email-address.ts';
import { LANGUAGES, type Language } from '#contracts/language.ts';
import { Email } from '#contracts/sign/requests/values.ts';
import type { SignField } from '#contracts/sign/sign.ts';
import type { BulkColumn } from '#contracts/sign/sign-enterprise.ts';
import { SIGN_ENTERPRISE_LIMITS as LIMITS, MAX_NAME_LENGTH } from '#contracts/sign/sign-limits.ts';
import { hasLostLetters } from '#rules/reading/lost-letters.ts';
import { withoutMarks } from '#rules/reading/typed-digits.ts';
import { readYesNo } from '#rules/reading/yes-no.ts';
import { findValueFault, tidyValue } from '#rules/sign/field-rules.ts';
import { cleanDisplayText } from '#rules/sign/sender-names.ts';
import { jobOf } from '#service/areas/hr/departments.ts';
import { identify } from '#service/areas/sign/envelope/drafts.ts';
import { canWriteAmong } from '#service/areas/sign/pdf/demand-writable.ts';
import { readCsv } from '#service/bytes/csv.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { Refusal } from '#service/frame/refusals.ts';

export interface ListedPerson {
  name: string;
  email: string;
  /**
   * Set by listMembers alone; people read from a CSV have none.
   */
  userId?: string;
  locale?: Language;
  /** By the id of the template's field. */
  values: Record<string, string>;
  /**
   * Null means that the row passed the checks made so far.
   */
  errorCode: string | null;
  errorMessage: string | null;
}

export interface RecipientList {
  columns: BulkColumn[];
  people: ListedPerson[];
}

/** The template's fields, and the role that each listed person takes. */
interface Form {
  fields: readonly SignField[];
  roleId: string;
}

/**
 * Fields of these types match no heading by label, so a column named after one is ignored.
 */
const NOT_FROM_A_LIST: readonly SignField['type'][] = [
  'signature',
  'initials',
  'date_signed',
  'radio',
];

/**
 * Compared with headings that were trimmed and lowercased, so a new entry must be in lower case to
 * match.
 */
const HEADERS = {
  name: ['name', 'full name', 'الاسم', 'الاسم الكامل'],
  email: [
    'email',
    'e-mail',
    'email address',
    'e-mail address',
    'البريد الإلكتروني',
    'البريد الالكتروني',
  ],
  locale: ['locale', 'language', 'اللغة'],
  title: ['title', 'job title', 'المسمى الوظيفي'],
  company: ['company', 'الشركة'],
};

/** How cells begin: "ar", "Arabic", "ar-AE", but not "Armenian". */
const LANGUAGE_WORDS: Record<Language, RegExp> = {
  en: /^(en|(ال)?[إا]نجليزي)/,
  ar: /^(ar(?!m)|(ال)?عربي)/,
};

/**
 * A column with one of these targets fills fields of the paired type whatever their label says.
 */
const FIELD_TYPES: Partial<Record<BulkColumn['target'], SignField['type']>> = {
  name: 'full_name',
  email: 'email',
  title: 'title',
  company: 'company',
};

export function readRecipientList(csv: string, form: Form): RecipientList {
  // If nothing was read, the header defaults to an empty list and the text is refused as having no
  // recipient.
  const [header = [], ...rows] = readCsv(csv, 'SIGN_BULK_CSV_INVALID');
  const refuse = (code: string, message: string) => new Refusal(400, code, message);
  if (rows.length === 0) throw refuse('SIGN_BULK_EMPTY', 'The list has no recipient.');
  if (rows.length > LIMITS.bulkMaxRows)
    throw refuse('SIGN_BULK_TOO_MANY_ROWS', 'The list is too long.');
  if (header.length > LIMITS.bulkMaxColumns)
    throw refuse('SIGN_BULK_TOO_MANY_COLUMNS', 'The list is too wide.');
  const columns = mapColumns(header, form);
  if (!columns.some(({ target }) => target === 'email'))
    throw refuse('SIGN_BULK_NO_EMAIL_COLUMN', 'The list needs an "email" column.');
  if (!columns.some(({ target }) => target === 'name'))
    throw refuse('SIGN_BULK_NO_NAME_COLUMN', 'The list needs a "name" column.');
  return { columns, people: readRows(rows, columns, form) };
}

export function listMembers(
  company: CompanyContext,
  userIds: readonly string[],
  form: Form,
): RecipientList {
  // Repeated ids are dropped before the rows are built. The members and the people read from them
  // stay in the same order and number, which lets the last line pair them by index.
  const members = [...new Set(userIds)];
  const rows = members.map((userId) => {
    const { name, email } = identify(company, { name: '', email: '', userId });
    return [name, email, jobOf(company, userId).position ?? ''];
  });
  // Goes through the same mapping as a CSV heading, so the title column is ignored when the form
  // has no field for it.
  const columns = mapColumns(['name', 'email', 'title'], form);
  const people = readRows(rows, columns, form);
  return { columns, people: people.map((one, index) => ({ ...one, userId: members[index] })) };
}

/** Refuses the rows whose values the signed file could not show. */
export async function withWritableRows({ columns, people }: RecipientList): Promise<RecipientList> {
  const textOf = ({ values }: ListedPerson) => Object.values(values).join('');
  // Asked once with the text of all rows together; the function it returns then judges each row.
  const canWrite = await canWriteAmong(people.map(textOf).join(''));
  const refusal = {
    errorCode: 'SIGN_FIELD_LETTERS',
    errorMessage: 'The signed document cannot show some of these letters.',
  };
  // A row that already has an error keeps it.
  const checked = people.map((person) =>
    person.errorCode || canWrite(textOf(person)) ? person : { ...person, ...refusal },
  );
  return { columns, people: checked };
}

/** Of two columns that mean the same, the first counts. */
function mapColumns(header: readonly string[], form: Form): BulkColumn[] {
  const taken = new Set<string>();
  return header.map((column) => {
    const meaning = meaningOf(plain(column), form);
    // The meaning as text serves as the key. "Name" and "Full name" both give the target "name"
    // with a null field, so the second is ignored and its cells are never read.
    const identity = JSON.stringify(meaning);
    if (taken.has(identity)) return { column, target: 'ignored', field: null };
    taken.add(identity);
    return { column, ...meaning };
  });
}

function meaningOf(word: string, form: Form): Omit<BulkColumn, 'column'> {
  const targets = Object.keys(HEADERS) as (keyof typeof HEADERS)[];
  const target = targets.find((one) => HEADERS[one].includes(word));
  // These two are of use only to a field.
  const needsField = target === 'title' || target === 'company';
  // Without a field to fill, the column is reported as ignored, not as a title or company that
  // goes nowhere.
  if (needsField && fieldsFilledBy({ column: word, target, field: null }, form).length === 0)
    return { target: 'ignored', field: null };
  if (target) return { target, field: null };
  // The column takes the label in the field's own spelling, so headings that differ only in case
  // or outer spaces count as the same. Other fields with that label are found later by
  // fieldsFilledBy.
  const field = form.fields.find((one) => isLabelled(one, word));
  return field ? { target: 'field', field: field.label } : { target: 'ignored', field: null };
}

function readRows(rows: readonly string[][], columns: BulkColumn[], form: Form): ListedPerson[] {
  // Worked out once for all rows. One column can yield several entries, since it may fill several
  // fields.
  const fills = columns.flatMap((column, index) =>
    fieldsFilledBy(column, form).map((field) => ({ field, index, column: column.column })),
  );
  const seen = new Set<string>();
  return rows.map((row) => {
    // A missing column gives index -1 and a short row ends early; both read as an empty cell.
    const cell = (target: BulkColumn['target']) =>
      row[columns.findIndex((column) => column.target === target)] ?? '';
    const name = cleanDisplayText(cell('name'), MAX_NAME_LENGTH);
    // As copied from a link or from Arabic text. Nobody would see why no mail arrives.
    const address = withoutMarks(cell('email')).replace(/^\s*mailto:/i, '');
    // Lowercased so that duplicates are found whatever their case. The validity check below reads
    // the address before this step, so it judges the address before it is cut to length.
    const email = cleanDisplayText(address, MAX_EMAIL_LENGTH).toLowerCase();
    // The patterns expect lower case, which plain provides. A cell that matches no language leaves
    // the locale undefined.
    const locale = LANGUAGES.find((one) => LANGUAGE_WORDS[one].test(plain(cell('locale'))));
    // Blank cells are dropped here, so they neither raise an error nor appear among the values.
    const filled = fills
      .map((fill) => ({ ...fill, value: valueFor(fill.field, row[fill.index] ?? '') }))
      .filter(({ value }) => value !== '');
    // A locked value that its field refuses could never be put right by the recipient.
    const unfit = filled.find(
      ({ field, value }) => findValueFault(field, value) || hasLostLetters(value),
    );
    // The first fault that applies gives the code, so a row with no name and a bad address reports
    // the name.
    const errorCode =
      (!name && 'NAME_MISSING') ||
      (hasLostLetters(name) && 'NAME_UNREADABLE') ||
      (!Email.safeParse(address).success && 'EMAIL_INVALID') ||
      (seen.has(email) && 'EMAIL_DUPLICATE') ||
      (unfit && 'SIGN_BULK_VALUE_INVALID') ||
      null;
    // Only accepted rows claim their address. If the first of two rows with the same address lacks
    // a name, the second is accepted and not called a duplicate.
    if (!errorCode) seen.add(email);
    // Two columns can fill one field: a field of type title labelled "Position" takes both "Title"
    // and "Position". The later column wins, unless its cell is blank.
    return {
      name,
      email,
      locale,
      values: Object.fromEntries(filled.map(({ field, value }) => [field.id, value])),
      errorCode,
      errorMessage: unfit
        ? `The value under “${unfit.column}” does not fit its field${hintFor(unfit.field)}.`
        : null,
    };
  });
}

function fieldsFilledBy({ column, target }: BulkColumn, { fields, roleId }: Form): SignField[] {
  if (target === 'ignored') return [];
  // "Name" in the countersigner's block asks for their name, not for the listed person's.
  const own = fields.filter(({ recipientId }) => recipientId === roleId);
  const labelled = (among: readonly SignField[]) =>
    among.filter((field) => isLabelled(field, plain(column)));
  // A locale column has no paired type, so it fills a field by label alone.
  if (target !== 'field')
    return own.filter((field) => field.type === FIELD_TYPES[target] || labelled([field]).length);
  // What only a countersigner has is meant for them.
  const mine = labelled(own);
  // With the same label on both sides, only the listed person's fields are filled; the others get
  // the value when that person has none.
  return mine.length > 0 ? mine : labelled(fields);
}

/** Of type or by its label: a column "Title" fills both. */
export function isTitle(field: SignField): boolean {
  return field.type === 'title' || HEADERS.title.some((word) => isLabelled(field, word));
}

function isLabelled({ label, type }: SignField, word: string): boolean {
  // A blank heading must not match a field whose label is blank too.
  return word !== '' && plain(label) === word && !NOT_FROM_A_LIST.includes(type);
}

function valueFor(field: SignField, cell: string): string {
  // A false answer survives the ?? and becomes the text "false". A cell with no answer stays as
  // typed, so that readRows can check it against the field.
  return field.type === 'checkbox' ? String(readYesNo(cell) ?? cell) : tidyValue(field, cell);
}

function hintFor({ type, options }: SignField): string {
  if (type === 'checkbox') return ', which takes “yes” or “no”';
  return type === 'dropdown' ? `, which takes one of: ${options.join(', ')}` : '';
}

function plain(text: string): string {
  return text.trim().toLowerCase();
}
