/*
 * Turns contacts into rows of cells for a CSV, header first. The fixed columns come before the
 * company's own attributes, and each row follows the order of the header.
 */
import { phoneAsText } from '#contracts/spreadsheet-text.ts';
import type { CsvCell } from '#service/bytes/csv.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { attributesOf } from './attributes.ts';
import type { StoredContact } from './contacts.ts';

/**
 * Name and reader stand in one pair, so moving or adding a column changes header and rows
 * together.
 */
const COLUMNS: [name: string, read: (contact: StoredContact) => CsvCell][] = [
  ['email', ({ email }) => email],
  ['first_name', ({ firstName }) => firstName],
  ['last_name', ({ lastName }) => lastName],
  ['company', ({ company }) => company],
  ['phone', ({ phone }) => phoneAsText(phone)],
  ['language', ({ locale }) => locale],
  ['timezone', ({ timezone }) => timezone],
  ['tags', ({ tags }) => tags.join(', ')],
  ['status', ({ status }) => status],
  ['consent_source', ({ consent }) => consent.source],
  ['consent_at', ({ consent }) => consent.at],
  ['created_at', ({ createdAt }) => createdAt],
];

/** Under names that an import finds again by itself. */
export function contactRows(
  company: CompanyContext,
  contacts: readonly StoredContact[],
): CsvCell[][] {
  // Read once for header and rows, so that both have the same attributes in the same order.
  const attributes = attributesOf(company).all();
  const header = [...COLUMNS.map(([name]) => name), ...attributes.map(({ key }) => key)];
  // A value that a contact lacks still takes its cell. With two attributes each row has 14 cells,
  // 12 of them fixed.
  const rows = contacts.map((contact) => [
    ...COLUMNS.map(([, read]) => read(contact)),
    ...attributes.map(({ key }) => contact.attributes[key]),
  ]);
  return [header, ...rows];
}
