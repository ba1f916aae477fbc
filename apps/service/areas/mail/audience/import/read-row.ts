import type { Language } from '#contracts/language.ts';
import type { ContactProfileValues } from '#contracts/mail/audience/contact-calls.ts';
import type { ImportTarget } from '#contracts/mail/audience/contact-imports.ts';
import type { AttributeValue, ContactAttribute } from '#contracts/mail/audience/contacts.ts';
import { CONTACT_LENGTHS } from '#contracts/mail/mail-limits.ts';
import { isValidTimeZone } from '#contracts/time-zones.ts';
import { columnReader } from '#rules/mail/attribute-values.ts';
import { hasLostLetters } from '#rules/reading/lost-letters.ts';
import { toLatinDigits } from '#rules/reading/typed-digits.ts';
import { addressIn, recipientsInCell, type Sheet } from './read-sheet.ts';

/** What a row says of a person. What its cells leave empty is not there. */
export interface ImportedPerson extends Partial<ContactProfileValues> {
  email: string;
  /** As it stands beside the address, in one cell with it. */
  writtenName?: string | undefined;
  tags: string[];
}

interface ReadRow {
  person: ImportedPerson;
  /** Cells that say something else than their column is for, or that could be read in two ways. */
  remarks: { about: 'cells' | 'unclear'; column: string | undefined; example: string }[];
}

/** Undefined for what cannot be taken as it is. */
type Reader = (cell: string) => AttributeValue | string[] | undefined;

/** Of a phone number, spreadsheets keep the first digits only when they take it for an amount. */
const CUT_NUMBER = /^(\d)[.,](\d+)E\+(\d+)$/i;
/** Data tools make amounts of phone numbers as soon as one person has none. */
const WITH_DECIMAL = /^(\d{6,})\.0$/;

/** How address books join what they have several of. */
const SEVERAL = /\s+:::\s+/;

const READERS: Partial<Record<ImportTarget, Reader>> = {
  email: addressIn,
  first_name: upTo(CONTACT_LENGTHS.name),
  last_name: upTo(CONTACT_LENGTHS.name),
  company: upTo(CONTACT_LENGTHS.company),
  phone: (cell) => {
    const [first = ''] = toLatinDigits(cell).split(SEVERAL);
    const [, digit = '', digits = '', power] = first.match(CUT_NUMBER) ?? [];
    if (power) return digits.length === Number(power) ? digit + digits : undefined;
    return upTo(CONTACT_LENGTHS.phone)(first.replace(WITH_DECIMAL, '$1'));
  },
  locale: languageOf,
  timezone: (cell) => (isValidTimeZone(cell) ? cell : undefined),
  tags: tagsIn,
};

/** All other fields are named as their targets. */
const FIELDS: Partial<Record<ImportTarget, string>> = {
  first_name: 'firstName',
  last_name: 'lastName',
};

/** Several columns may lead to one target: tags add up, of all else the first value counts. */
export function rowReader(
  { columns, rows, decimal }: Sheet,
  targets: readonly ImportTarget[],
  attributes: readonly ContactAttribute[],
): (row: readonly string[]) => ReadRow {
  const readers = targets.map((target, place) => {
    const type = attributes.find(({ key }) => target === `attr:${key}`)?.type;
    if (!type) return { target, read: READERS[target], isUnclear: () => false };
    const column = rows.map((row) => row[place] ?? '');
    const { read, isUnclear } = columnReader(type, column, decimal);
    const isLong = (cell: string) => cell.length > CONTACT_LENGTHS.attributeValue;
    return { target, read: (cell: string) => (isLong(cell) ? undefined : read(cell)), isUnclear };
  });
  return (row) => {
    const person: ImportedPerson = { email: '', tags: [] };
    const remarks: ReadRow['remarks'] = [];
    for (const [place, { target, read, isUnclear }] of readers.entries()) {
      const cell = row[place]?.trim();
      if (!cell || !read) continue;
      const column = columns[place];
      // Letters that were lost on the way must not replace what is stored.
      const value = hasLostLetters(cell) ? undefined : read(cell);
      const recipients = target === 'email' ? recipientsInCell(cell).people : [];
      if (value === undefined || recipients.length > 1)
        remarks.push({ about: 'cells', column, example: cell });
      if (value === undefined) continue;
      if (isUnclear(cell))
        remarks.push({ about: 'unclear', column, example: `${cell} = ${value}` });
      if (Array.isArray(value)) person.tags.push(...value);
      else if (target === 'email') {
        person.writtenName ??= upTo(CONTACT_LENGTHS.name)(recipients[0]?.name ?? '');
        person.email ||= String(value);
      } else if (target.startsWith('attr:'))
        person.attributes = { [target.slice('attr:'.length)]: value, ...person.attributes };
      else Object.assign(person, { [FIELDS[target] ?? target]: value, ...person });
    }
    return { person: { ...person, tags: [...new Set(person.tags)] }, remarks };
  };
}

/** By which somebody finds it in the file again. */
export function nameOfRow(row: readonly string[]): string {
  const cells = row.map((cell) => cell.trim()).filter(Boolean);
  return cells.slice(0, 3).join(' ');
}

function upTo(length: number): (cell: string) => string | undefined {
  return (cell) => (cell.length > length ? undefined : cell);
}

function tagsIn(cell: string): string[] | undefined {
  // Some tools put each tag in quotes, or a star before their own groups.
  const tags = cell
    .split(/[,;،|]|:::/)
    .map((tag) => tag.trim().replace(/^(?:"(.*)"|\* (.*))$/, '$1$2'));
  return tags.some(({ length }) => length > CONTACT_LENGTHS.tag) ? undefined : tags.filter(Boolean);
}

/** "ar-SA", "Arabic" and "عربي" alike. */
function languageOf(cell: string): Language | undefined {
  if (/^(ar\b|arab|ال?عربي)/i.test(cell)) return 'ar';
  return /^(en\b|engl|anglais|inglés|inglese|ال?[إا]نجليزي)/i.test(cell) ? 'en' : undefined;
}
