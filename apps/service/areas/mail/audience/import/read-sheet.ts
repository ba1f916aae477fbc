import { z } from 'zod';
import { CONTACT_LENGTHS } from '#contracts/mail/mail-limits.ts';
import type { DecimalSign } from '#rules/reading/numbers.ts';
import { targetNamed } from './column-names.ts';

const ADDRESS = z.email().max(CONTACT_LENGTHS.email);

/** Copied along with Arabic text and phone numbers. Inside words, U+200C is a letter's business. */
const DIRECTION_MARKS = /[\u200B\u200E\u200F\u202A-\u202E\u2066-\u2069\uFEFF]/g;
/** What a formula leaves where it fails, in the languages of spreadsheets. */
const FORMULA_ERROR = /^#(?:N\/[AD]|NV|[\p{Lu}\d/¡¿]+[!?])$/u;
/** Not everybody in an address book has an address. */
export const ROWS_LOOKED_AT = 50;

const NAMED_ADDRESS = /^(.*?)<([^<>]+)>/;

export interface Sheet {
  columns: string[];
  rows: string[][];
  /** Spreadsheets divide cells by semicolons where the comma belongs to numbers. */
  decimal: DecimalSign;
}

/** Without what comes along from links and address books. Of several addresses, the first. */
export function addressIn(cell: string): string {
  const [, inBrackets] = cell.match(/<([^<>]+)>/) ?? [];
  const [first = ''] = (inBrackets ?? cell).trim().split(/(?:[\s,;/]|:::)+(?=\S+@)/);
  return first.replace(/^mailto:/i, '').replace(/[\s,;.]+$/, '');
}

export function isAddress(cell: string): boolean {
  return cell.includes('@') && ADDRESS.safeParse(addressIn(cell)).success;
}

/** Without a header, the columns are named by letters. */
export function readSheet(written: readonly string[][], decimal: DecimalSign = '.'): Sheet {
  const cleaned = written.map((row) =>
    row.map((cell) => (FORMULA_ERROR.test(cell) ? '' : cell.replace(DIRECTION_MARKS, ''))),
  );
  const cells = recipientsIn(cleaned) ?? cleaned;
  const place = headerPlace(cells);
  const header = cells[place] ?? [];
  const rows = cells.slice(place + 1);
  const width = rows.reduce((widest, { length }) => Math.max(widest, length), header.length);
  const taken = new Set<string>();
  const columns = Array.from({ length: width }, (_, place) => {
    const name = header[place]?.trim() || lettersOf(place);
    let free = name;
    for (let count = 2; taken.has(free); count++) free = `${name} (${count})`;
    taken.add(free);
    return free;
  });
  return { columns, rows, decimal };
}

/** Copied from a mail, where one line names many people: nothing but addresses, some with a name. */
function recipientsIn(rows: readonly string[][]): string[][] | undefined {
  const cells = rows.flat().filter((cell) => cell.trim());
  const isLine = rows.some((row) => row.filter(isAddress).length > 1);
  if (!cells.every(isAddress) || !(isLine || cells.some((cell) => NAMED_ADDRESS.test(cell))))
    return undefined;
  const people = cells.map((cell) => {
    const [, name = '', address = cell] = cell.match(NAMED_ADDRESS) ?? [];
    return [name.replace(/^["'\s]+|["'\s]+$/g, ''), address];
  });
  return [['Name', 'Email'], ...people];
}

/**
 * Above the first address may stand the table's title, names for groups of columns, and people
 * without an address. The header is the row with most names that are known, then with most cells.
 */
function headerPlace(rows: readonly string[][]): number {
  const first = rows.findIndex((row) => row.some(isAddress));
  const weights = rows
    .slice(0, first < 0 ? 1 : first)
    .slice(0, ROWS_LOOKED_AT)
    .map((row) => {
      const named = row.filter((cell) => targetNamed(cell)).length;
      return 1000 * named + row.filter((cell) => cell.trim()).length;
    });
  return weights.indexOf(Math.max(...weights));
}

/** A, B … Z, AA, as spreadsheets name them. */
function lettersOf(place: number): string {
  const before = place >= 26 ? lettersOf(Math.floor(place / 26) - 1) : '';
  return before + String.fromCharCode(65 + (place % 26));
}
