import type { Language } from '#contracts/language.ts';
import type { ImportTarget } from '#contracts/mail/audience/contact-imports.ts';
import type { AttributeValue, ContactAttribute } from '#contracts/mail/audience/contacts.ts';
import { CONTACT_LENGTHS } from '#contracts/mail/mail-limits.ts';
import { isValidTimeZone } from '#contracts/time-zones.ts';
import { attributeValue, styleOf, unclearTest } from '#rules/mail/attribute-values.ts';
import { toLatinDigits } from '#rules/reading/typed-digits.ts';
import { addressIn, recipientsInCell, type Sheet } from './read-sheet.ts';

/** What a row says of a person. What its cells leave empty is not there. */
export interface ImportedPerson {
  email: string;
  /** As it stands beside the address, in one cell with it. */
  writtenName?: string | undefined;
  firstName?: string;
  lastName?: string;
  company?: string;
  phone?: string;
  locale?: Language;
  timezone?: string;
  tags: string[];
  attributes: Record<string, AttributeValue>;
}

interface ReadRow {
  person: ImportedPerson;
  /** Cells that say something else than their column is for, or that could be read in two ways. */
  remarks: { about: 'cells' | 'unclear'; place: number; example: string }[];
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

const FIELDS = {
  first_name: 'firstName',
  last_name: 'lastName',
  company: 'company',
  phone: 'phone',
  locale: 'locale',
  timezone: 'timezone',
} as const;

/** Several columns may lead to one target: tags add up, of all else the first value counts. */
export function rowReader(
  { rows, decimal }: Sheet,
  targets: readonly ImportTarget[],
  attributes: readonly ContactAttribute[],
): (row: readonly string[]) => ReadRow {
  const unclearTests = new Map<number, (cell: string) => boolean>();
  const readers = targets.map((target, place) => {
    const type = attributes.find(({ key }) => target === `attr:${key}`)?.type;
    if (!type) return READERS[target];
    const column = rows.map((row) => row[place] ?? '');
    unclearTests.set(place, unclearTest(type, column));
    const style = styleOf(type === 'text' ? [] : column, decimal);
    return (cell: string) =>
      cell.length > CONTACT_LENGTHS.attributeValue ? undefined : attributeValue(type, cell, style);
  });
  return (row) => {
    const person: ImportedPerson = { email: '', tags: [], attributes: {} };
    const remarks: ReadRow['remarks'] = [];
    for (const [place, target] of targets.entries()) {
      const cell = row[place]?.trim();
      const read = readers[place];
      if (!cell || !read) continue;
      // A letter that was lost on the way must not replace one that is stored.
      const value = cell.includes('\uFFFD') ? undefined : read(cell);
      const recipients = target === 'email' ? recipientsInCell(cell).people : [];
      if (value === undefined || recipients.length > 1)
        remarks.push({ about: 'cells', place, example: cell });
      if (value === undefined) continue;
      if (unclearTests.get(place)?.(cell))
        remarks.push({ about: 'unclear', place, example: `${cell} = ${value}` });
      if (Array.isArray(value)) person.tags.push(...value);
      else if (target === 'email') {
        person.writtenName ??= upTo(CONTACT_LENGTHS.name)(recipients[0]?.name ?? '');
        person.email ||= String(value);
      } else if (target in FIELDS)
        Object.assign(person, { [FIELDS[target as 'phone']]: value, ...person });
      else person.attributes = { [target.slice('attr:'.length)]: value, ...person.attributes };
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
