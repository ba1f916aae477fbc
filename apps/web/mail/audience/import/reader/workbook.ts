import { ImportError } from './import-error.ts';
import { readZipEntries, type ZipEntries } from './zip-entries.ts';

const RELATIONSHIPS = 'http://schemas.openxmlformats.org/officeDocument/2006/relationships';
const FIRST_SHEET = 'xl/worksheets/sheet1.xml';
/** What spreadsheets end at: "XFD". */
const MAX_COLUMNS = 16_384;
/** One cell far to the right would make every row as long. */
const MAX_CELLS = 50_000_000;

/** The first sheet of a workbook, in rows of equal length. Empty rows are left out. */
export async function readFirstSheetRows(bytes: Uint8Array): Promise<string[][]> {
  const entries = readZipEntries(bytes);
  const sheet = await readPart(entries, await firstSheetName(entries));
  if (!sheet) throw new ImportError('IMPORT_UNREADABLE');
  const strings = await readPart(entries, 'xl/sharedStrings.xml');
  const shared = strings ? elementsIn(strings, 'si').map(textIn) : [];
  const rows = elementsIn(sheet, 'row')
    .map((row) => readRow(row, shared))
    .filter((row) => row.some(Boolean));
  const width = rows.reduce((widest, { length }) => Math.max(widest, length), 0);
  if (width * rows.length > MAX_CELLS) throw new ImportError('IMPORT_UNREADABLE');
  for (const row of rows) while (row.length < width) row.push('');
  return rows;
}

/** 0 for "A1". */
export function cellColumnIndex(reference: string): number {
  const letters = reference.replace(/\d+$/, '');
  return [...letters].reduce((column, letter) => column * 26 + letter.charCodeAt(0) - 64, 0) - 1;
}

/** The first tab, wherever it is stored and whichever was open when the file was saved. */
async function firstSheetName(entries: ZipEntries): Promise<string> {
  const workbook = await readPart(entries, 'xl/workbook.xml');
  const sheet = workbook && elementsIn(workbook, 'sheet')[0];
  const id = sheet?.getAttribute('r:id') ?? sheet?.getAttributeNS(RELATIONSHIPS, 'id');
  const links = id && (await readPart(entries, 'xl/_rels/workbook.xml.rels'));
  if (!links) return FIRST_SHEET;
  const link = elementsIn(links, 'Relationship').find((one) => one.getAttribute('Id') === id);
  const target = link?.getAttribute('Target');
  if (!target) return FIRST_SHEET;
  return target.startsWith('/') ? target.slice(1) : `xl/${target.replace(/^\.\//, '')}`;
}

async function readPart(entries: ZipEntries, name: string): Promise<Document | undefined> {
  const text = await entries.get(name)?.();
  if (text === undefined) return undefined;
  const part = new DOMParser().parseFromString(text, 'application/xml');
  // What was read before the fault would look like a whole, shorter sheet.
  if (part.querySelector('parsererror')) throw new ImportError('IMPORT_UNREADABLE');
  return part;
}

function readRow(row: Element, shared: readonly string[]): string[] {
  const values: string[] = [];
  for (const cell of elementsIn(row, 'c')) {
    const reference = cell.getAttribute('r');
    const column = reference ? cellColumnIndex(reference) : values.length;
    if (!(column >= 0 && column < MAX_COLUMNS)) throw new ImportError('IMPORT_UNREADABLE');
    while (values.length < column) values.push('');
    values[column] = cellValue(cell, shared).trim();
  }
  return values;
}

/** Numbers and dates keep the spelling in which they are stored. */
function cellValue(cell: Element, shared: readonly string[]): string {
  const type = cell.getAttribute('t');
  if (type === 'inlineStr') return textIn(cell);
  const raw = elementsIn(cell, 'v')[0]?.textContent ?? '';
  if (type === 's') return (raw && shared[Number(raw)]) || '';
  if (type === 'b') return raw === '1' ? 'TRUE' : 'FALSE';
  return raw;
}

function textIn(element: Element): string {
  return elementsIn(element, 't')
    .map((text) => text.textContent)
    .join('');
}

/** In their order, whatever prefix a program gives them. Quicker than the browser's own search. */
function elementsIn(node: Document | Element, name: string, found: Element[] = []): Element[] {
  for (let child = node.firstElementChild; child; child = child.nextElementSibling) {
    if (child.localName === name) found.push(child);
    elementsIn(child, name, found);
  }
  return found;
}
