import { ImportError } from './import-error.ts';
import { readZipEntries, type ZipEntries } from './zip-entries.ts';

const RELATIONSHIPS = 'http://schemas.openxmlformats.org/officeDocument/2006/relationships';
/** What spreadsheets end at: "XFD". */
const MAX_COLUMNS = 16_384;
/** From the first day of 1900 to that of 1904, where the spreadsheets of older Macs begin. */
const DAYS_TO_1904 = 1462;
const DAY_FORMATS = /^(?:1[4-7]|22|2[7-9]|3[0-6]|5[0-8])$/;
/** One cell far to the right would make every row as long. */
const MAX_CELLS = 50_000_000;

/** The first sheet of a workbook, in rows of equal length. Empty rows are left out. */
export async function readFirstSheetRows(bytes: Uint8Array): Promise<string[][]> {
  const entries = readZipEntries(bytes);
  const workbook = await readPart(entries, 'xl/workbook.xml');
  const sheet = await readPart(entries, await firstSheetName(entries, workbook));
  if (!sheet) throw new ImportError('IMPORT_UNREADABLE');
  const strings = await readPart(entries, 'xl/sharedStrings.xml');
  const shared = strings ? elementsIn(strings, 'si').map(textIn) : [];
  const lateDays = await stylesOfLateDays(entries, workbook);
  const rows = elementsIn(sheet, 'row')
    .map((row) => readRow(row, { shared, lateDays }))
    .filter((row) => row.some(Boolean));
  const width = rows.reduce((widest, { length }) => Math.max(widest, length), 0);
  if (width * rows.length > MAX_CELLS) throw new ImportError('IMPORT_UNREADABLE');
  for (const row of rows) while (row.length < width) row.push('');
  return rows;
}

interface CellParts {
  shared: readonly string[];
  /** Styles whose numbers are days since 1904. */
  lateDays: ReadonlySet<string>;
}

/** Only its style tells a day from any other number. */
async function stylesOfLateDays(entries: ZipEntries, workbook?: Document): Promise<Set<string>> {
  const start = workbook && elementsIn(workbook, 'workbookPr')[0]?.getAttribute('date1904');
  const styles = /^(?:1|true)$/.test(start ?? '') && (await readPart(entries, 'xl/styles.xml'));
  if (!styles) return new Set();
  const own = elementsIn(styles, 'numFmt').filter((format) =>
    /[dy]/i.test((format.getAttribute('formatCode') ?? '').replace(/"[^"]*"|\[[^\]]*\]|\\./g, '')),
  );
  const ownIds = new Set(own.map((format) => format.getAttribute('numFmtId')));
  const cellStyles = elementsIn(styles, 'cellXfs').flatMap((list) => elementsIn(list, 'xf'));
  const places = cellStyles.flatMap((style, place) => {
    const id = style.getAttribute('numFmtId');
    return ownIds.has(id) || DAY_FORMATS.test(id ?? '') ? [String(place)] : [];
  });
  return new Set(places);
}

/** 0 for "A1". */
export function cellColumnIndex(reference: string): number {
  const letters = reference.replace(/\d+$/, '');
  return [...letters].reduce((column, letter) => column * 26 + letter.charCodeAt(0) - 64, 0) - 1;
}

/** The first tab, wherever it is stored and whichever was open when the file was saved. */
async function firstSheetName(entries: ZipEntries, workbook?: Document): Promise<string> {
  const sheet = workbook && elementsIn(workbook, 'sheet')[0];
  const id = sheet?.getAttribute('r:id') ?? sheet?.getAttributeNS(RELATIONSHIPS, 'id');
  const links = id && (await readPart(entries, 'xl/_rels/workbook.xml.rels'));
  const all = links ? elementsIn(links, 'Relationship') : [];
  const link = all.find((one) => one.getAttribute('Id') === id);
  const target = link?.getAttribute('Target') || 'worksheets/sheet1.xml';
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

function readRow(row: Element, parts: CellParts): string[] {
  const values: string[] = [];
  for (const cell of elementsIn(row, 'c')) {
    const reference = cell.getAttribute('r');
    const column = reference ? cellColumnIndex(reference) : values.length;
    if (!(column >= 0 && column < MAX_COLUMNS)) throw new ImportError('IMPORT_UNREADABLE');
    while (values.length < column) values.push('');
    values[column] = cellValue(cell, parts).trim();
  }
  return values;
}

/** Numbers and dates keep the spelling in which they are stored. */
function cellValue(cell: Element, { shared, lateDays }: CellParts): string {
  const type = cell.getAttribute('t');
  if (type === 'inlineStr') return textIn(cell);
  const raw = elementsIn(cell, 'v')[0]?.textContent ?? '';
  if (type === 's') return (raw && shared[Number(raw)]) || '';
  if (type === 'b') return raw === '1' ? 'TRUE' : 'FALSE';
  const isLateDay = (type ?? 'n') === 'n' && raw && lateDays.has(cell.getAttribute('s') ?? '');
  return isLateDay ? String(Number(raw) + DAYS_TO_1904) : raw;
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
