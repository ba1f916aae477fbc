import type { ImportTarget } from '#contracts/mail/audience/contact-imports.ts';
import type { ContactAttribute } from '#contracts/mail/audience/contacts.ts';
import { plain, targetNamed } from './column-names.ts';
import { hasAddress, ROWS_LOOKED_AT, type Sheet } from './read-sheet.ts';

/**
 * By the names of the columns, and for the address by what stands in them. Each target once: an
 * address book's empty "Business Phone" leaves it to the mobile number.
 */
export function suggestMapping(
  { columns, rows }: Sheet,
  attributes: readonly ContactAttribute[],
): Record<string, ImportTarget> {
  const mapping = new Map<string, ImportTarget>();
  const isFree = (target: ImportTarget) => ![...mapping.values()].includes(target);
  const take = (column: string, target: ImportTarget | undefined) => {
    if (target && !mapping.has(column) && isFree(target)) mapping.set(column, target);
  };
  const isFilled = (_: string, place: number) => rows.some((row) => row[place]?.trim());
  const filledFirst = [...new Set([...columns.filter(isFilled), ...columns])];
  for (const column of filledFirst) {
    const target = targetNamed(nameOf(column));
    if (target !== 'full_name') take(column, target);
    const attribute = attributes.find(({ key, name }) =>
      [plain(key), plain(name)].includes(plain(nameOf(column))),
    );
    take(column, attribute && `attr:${attribute.key}`);
  }
  // Beside a first name, "Name" is the other one.
  for (const column of filledFirst.filter((one) => targetNamed(nameOf(one)) === 'full_name')) {
    take(column, isFree('first_name') ? 'first_name' : 'last_name');
  }
  const firstRows = rows.slice(0, ROWS_LOOKED_AT);
  const byContent = columns.find((_, place) =>
    firstRows.some((row) => hasAddress(row[place] ?? '')),
  );
  if (isFree('email') && byContent) mapping.set(byContent, 'email');
  return Object.fromEntries(columns.map((column) => [column, mapping.get(column) ?? 'skip']));
}

/** Of two that are named alike, the second has a number behind its name. */
function nameOf(column: string): string {
  return column.replace(/ \(\d+\)$/, '');
}
