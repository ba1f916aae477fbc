import { z } from 'zod';
import type { ImportTarget } from '#contracts/mail/audience/contact-imports.ts';
import { CONTACT_LENGTHS, type ContactAttribute } from '#contracts/mail/audience/contacts.ts';

const ADDRESS = z.email().max(CONTACT_LENGTHS.email);

const DIRECTION_MARKS = /[\u200B-\u200F\u202A-\u202E\u2066-\u2069]/g;
/** Not everybody in an address book has an address. */
const ROWS_LOOKED_AT = 50;

/** What people call a column, in small letters and without blanks, hyphens and underscores. */
const NAMES: Partial<Record<ImportTarget, readonly string[]>> = {
  email: ['email', 'emailaddress', 'mail', 'البريدالإلكتروني', 'البريدالالكتروني', 'البريد'],
  first_name: ['firstname', 'givenname', 'forename', 'name', 'fullname', 'الاسمالأول', 'الاسم'],
  last_name: ['lastname', 'surname', 'familyname', 'اسمالعائلة', 'العائلة', 'اللقب'],
  company: ['company', 'organization', 'organisation', 'الشركة', 'المؤسسة'],
  phone: [
    'phone',
    'phonenumber',
    'mobile',
    'mobilephone',
    'mobilenumber',
    'telephone',
    'tel',
    'الهاتف',
    'الجوال',
    'رقمالجوال',
    'رقمالهاتف',
  ],
  locale: ['language', 'locale', 'lang', 'اللغة'],
  timezone: ['timezone', 'المنطقةالزمنية'],
  tags: ['tags', 'tag', 'labels', 'الوسوم', 'وسوم'],
};

export interface Sheet {
  columns: string[];
  rows: string[][];
}

/** Without what comes along from links, address books and text that runs from right to left. */
export function addressIn(cell: string): string {
  const [, inBrackets] = cell.match(/<([^<>]+)>\s*$/) ?? [];
  return (inBrackets ?? cell)
    .replace(DIRECTION_MARKS, '')
    .trim()
    .replace(/^mailto:/i, '');
}

export function isAddress(cell: string): boolean {
  return ADDRESS.safeParse(addressIn(cell)).success;
}

/** A first row that holds an address is no header: its columns are then named by letters. */
export function readSheet(written: readonly string[][]): Sheet {
  const [first = [], ...others] = withoutTitle(written);
  const hasHeader = !first.some(isAddress);
  const rows = hasHeader ? others : [first, ...others];
  const width = Math.max(first.length, ...rows.map(({ length }) => length));
  const taken = new Set<string>();
  const columns = Array.from({ length: width }, (_, place) => {
    const name = (hasHeader && first[place]?.trim()) || lettersOf(place);
    let free = name;
    for (let count = 2; taken.has(free); count++) free = `${name} (${count})`;
    taken.add(free);
    return free;
  });
  return { columns, rows };
}

/** Above the table may stand its title, or a note for the spreadsheet, alone in its row. */
function withoutTitle(rows: readonly string[][]): readonly string[][] {
  const start = rows.findIndex((row) => row.filter((cell) => cell.trim()).length > 1);
  const hasPeople = rows.slice(0, start).some((row) => row.some(isAddress));
  return start > 0 && !hasPeople ? rows.slice(start) : rows;
}

/** By the names of the columns, and for the address by what stands in them. Each target once. */
export function suggestMapping(
  { columns, rows }: Sheet,
  attributes: readonly ContactAttribute[],
): Record<string, ImportTarget> {
  const free = new Set<ImportTarget>(Object.keys(NAMES) as ImportTarget[]);
  const mapping = new Map<string, ImportTarget>();
  const take = (column: string, target: ImportTarget | undefined) => {
    if (target && !mapping.has(column)) mapping.set(column, target);
    if (target) free.delete(target);
  };
  for (const column of columns) {
    const name = plain(column);
    take(
      column,
      [...free].find((target) => NAMES[target]?.includes(name)),
    );
    const attribute = attributes.find((one) => plain(one.key) === name || plain(one.name) === name);
    take(column, attribute && `attr:${attribute.key}`);
  }
  const firstRows = rows.slice(0, ROWS_LOOKED_AT);
  const byContent = columns.find((_, place) =>
    firstRows.some((row) => isAddress(row[place] ?? '')),
  );
  if (free.has('email') && byContent) mapping.set(byContent, 'email');
  return Object.fromEntries(columns.map((column) => [column, mapping.get(column) ?? 'skip']));
}

/** Exported address books, ours among them, tell who no longer wants mail. */
export function leaversIn(columns: readonly string[]): (row: readonly string[]) => boolean {
  const place = columns.findIndex((column) => plain(column) === 'status');
  return (row) => /^(unsubscribed|bounced|complained)$/i.test(row[place]?.trim() ?? '');
}

function plain(name: string): string {
  return name.toLowerCase().replace(/[\s_-]/g, '');
}

/** A, B … Z, AA, as spreadsheets name them. */
function lettersOf(place: number): string {
  const before = place >= 26 ? lettersOf(Math.floor(place / 26) - 1) : '';
  return before + String.fromCharCode(65 + (place % 26));
}
