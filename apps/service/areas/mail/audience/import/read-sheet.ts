import { z } from 'zod';
import { CONTACT_LENGTHS } from '#contracts/mail/mail-limits.ts';
import type { DecimalSign } from '#rules/reading/numbers.ts';
import { readRecipients } from '#rules/reading/recipients.ts';
import { withoutDirectionMarks } from '#rules/reading/typed-digits.ts';
import { targetNamed } from './column-names.ts';

const ADDRESS = z.email().max(CONTACT_LENGTHS.email);

/** What a formula leaves where it fails, in the languages of spreadsheets. */
const FORMULA_ERROR = /^#(?:N\/[AD]|NV|[\p{Lu}\d/¡¿]+[!?])$/u;
/** Not everybody in an address book has an address. */
export const ROWS_LOOKED_AT = 50;

export interface Sheet {
  columns: string[];
  rows: string[][];
  /** Spreadsheets divide cells by semicolons where the comma belongs to numbers. */
  decimal: DecimalSign;
}

/** Address books and people join several by other signs than mails do. */
export function recipientsInCell(cell: string) {
  return readRecipients(cell.replace(/:::|\/(?=\s*\S+@)/g, ';'), isAddress);
}

/** Of several addresses, the first. */
export function addressIn(cell: string): string {
  return recipientsInCell(cell).people[0]?.address ?? cell;
}

export function isAddress(text: string): boolean {
  return ADDRESS.safeParse(text).success;
}

export function hasAddress(cell: string): boolean {
  return cell.includes('@') && recipientsInCell(cell).people.length > 0;
}

/** Without a header, the columns are named by letters. */
export function readSheet(written: readonly string[][], decimal: DecimalSign): Sheet {
  const cleaned = written.map((row) =>
    row.map((cell) => (FORMULA_ERROR.test(cell) ? '' : withoutDirectionMarks(cell))),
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
  if (!rows.every((row) => row.some(hasAddress))) return undefined;
  const lines = rows.map((row) => row.filter((cell) => cell.trim()).join(','));
  const { people, rest } = readRecipients(lines.join('\n'), isAddress);
  const isCopied = people.length > rows.length || people.some(({ name }) => name);
  if (rest.length > 0 || !isCopied) return undefined;
  return [['Name', 'Email'], ...people.map(({ name, address }) => [name, address])];
}

/**
 * Above the first address may stand the table's title, names for groups of columns, and people
 * without an address. The header is the row with most names that are known, then with most cells.
 */
function headerPlace(rows: readonly string[][]): number {
  const first = rows.findIndex((row) => row.some(hasAddress));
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
