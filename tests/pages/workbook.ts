// Reads a workbook of `?rows=` contacts again and again, and shows the fastest time.
import { zipSync } from 'fflate';
import { readFirstSheetRows } from '#mail/audience/import/reader/workbook.ts';
import { fastestMs } from '#tests/support/figures/figure.ts';

const RUNS = 5;

/**
 * Without "rows" this is 0, and the sheet is timed with no rows in it.
 */
const count = Number(new URLSearchParams(location.search).get('rows'));
const names = ['Amal', 'Ben', 'Clara', 'Dana'];
const strings = names.map((name) => `<si><t>${name}</t></si>`).join('');
/**
 * Column A holds its text inline, B an index into the shared strings, D a number, and C is left
 * out. Row 6 has at = 5, so B points at 5 % 4 = 1, "Ben", and D holds 46005.
 */
const rows = Array.from({ length: count }, (_, at) => {
  const row = at + 1;
  const address = `<is><t>person${row}@many.example</t></is>`;
  return `<row r="${row}"><c r="A${row}" t="inlineStr">${address}</c><c r="B${row}" t="s"><v>${at % names.length}</v></c><c r="D${row}"><v>${46_000 + (at % 300)}</v></c></row>`;
});
const text = (markup: string) => new TextEncoder().encode(markup);
const workbook = zipSync({
  'xl/sharedStrings.xml': text(`<sst>${strings}</sst>`),
  'xl/worksheets/sheet1.xml': text(
    `<worksheet><sheetData>${rows.join('')}</sheetData></worksheet>`,
  ),
});

/**
 * The workbook is zipped once beforehand, so building it does not count towards the time.
 */
const fastest = await fastestMs(RUNS, () => readFirstSheetRows(workbook));
document.body.appendChild(document.createElement('output')).textContent = String(fastest);
