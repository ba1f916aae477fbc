/*
 * Turns one row of cells into the record of a person, guided by a list of targets that runs
 * parallel to the row: the target at place 3 says what the cell at place 3 means. Blank cells are
 * dropped first, then values are cut to length, recognised or split. An optional field without a
 * usable value is left out of the result, while tags and attributes are there even when empty.
 */
import type { Language } from '#contracts/language.ts';
import type { ImportTarget } from '#contracts/mail/audience/contact-imports.ts';
import { CONTACT_LENGTHS } from '#contracts/mail/audience/contacts.ts';
import { isValidTimeZone } from '#contracts/time-zones.ts';
import { addressIn } from './import-rules.ts';

/** What a row says of a person. What its cells leave empty is not there. */
export interface ImportedPerson {
  email: string;
  firstName?: string;
  lastName?: string;
  company?: string;
  phone?: string;
  locale?: Language;
  timezone?: string;
  tags: string[];
  attributes: Record<string, string>;
}

/** Several columns may lead to one target: tags add up, of all else the first value counts. */
export function readPerson(
  row: readonly string[],
  targets: readonly ImportTarget[],
): ImportedPerson {
  // `flatMap` drops the empty array that stands in for another target, a blank cell or a row
  // shorter than the targets, so index 0 is the first filled cell.
  const cellsOf = (wanted: ImportTarget) =>
    targets.flatMap((target, place) => (target === wanted && row[place]?.trim()) || []);
  const text = (target: ImportTarget, max: number) => cellsOf(target)[0]?.slice(0, max);
  // The time zone is the first valid one among its cells, while the language is judged by the
  // first filled cell alone.
  const known = {
    firstName: text('first_name', CONTACT_LENGTHS.name),
    lastName: text('last_name', CONTACT_LENGTHS.name),
    company: text('company', CONTACT_LENGTHS.company),
    phone: text('phone', CONTACT_LENGTHS.phone),
    locale: languageOf(cellsOf('locale')[0]),
    timezone: cellsOf('timezone').find(isValidTimeZone),
  };
  const attributes = targets.flatMap((target) => {
    const value = target.startsWith('attr:') && cellsOf(target)[0];
    return value ? [[target.slice('attr:'.length), value] as const] : [];
  });
  return {
    email: addressIn(cellsOf('email')[0] ?? ''),
    ...Object.fromEntries(Object.entries(known).filter(([, value]) => value !== undefined)),
    tags: [...new Set(cellsOf('tags').flatMap(tagsIn))],
    attributes: Object.fromEntries(attributes),
  };
}

function tagsIn(cell: string): string[] {
  // Cut before `readPerson` removes duplicates, so two long tags that agree up to the limit become
  // one.
  const tags = cell.split(/[,;،|]/).map((tag) => tag.trim().slice(0, CONTACT_LENGTHS.tag));
  return tags.filter(Boolean);
}

/** "ar-SA", "Arabic" and "عربي" alike. */
function languageOf(cell = ''): Language | undefined {
  // The `\b` lets "ar-SA" pass but not "Armenian".
  if (/^(ar\b|arabic|ال?عربي)/i.test(cell)) return 'ar';
  return /^(en\b|english|ال?[إا]نجليزي)/i.test(cell) ? 'en' : undefined;
}
