/*
 * Checks in a browser how files, pasted text and cell references are read. Most cases run through
 * readImportFile, so that zip reading, unpacking, sheet reading and CSV writing are tested
 * together. Workbooks are either a saved sample or zipped on the spot from a few XML parts.
 * Refusals are told apart by their code.
 */
import { zipSync } from 'fflate';
import { describe, expect, test } from 'vitest';
import { pastedTextToCsv } from './csv-text.ts';
import { readImportFile } from './import-file.ts';
import peopleCsv from './samples/people.csv?url';
import peopleXlsx from './samples/people.xlsx?url';
import { cellColumnIndex } from './workbook.ts';

const bytesAt = async (url: string) => new Uint8Array(await (await fetch(url)).arrayBuffer());
const text = (content: string) => new TextEncoder().encode(content);
const file = (name: string, content: BlobPart, type = '') => new File([content], name, { type });

/** A workbook with these cells in its only sheet. */
function workbook(sheet: string, more: Record<string, Uint8Array> = {}, level: 0 | 6 = 6) {
  // The spread comes last, so a part given in more under the same path replaces the default sheet.
  const parts = { 'xl/worksheets/sheet1.xml': text(`<worksheet>${sheet}</worksheet>`), ...more };
  return zipSync(parts, { level }) as Uint8Array<ArrayBuffer>;
}
/**
 * The file has no type, so its name alone must mark it as a workbook, and in capitals.
 */
const read = async (content: Uint8Array<ArrayBuffer>) =>
  (await readImportFile(file('Guests.XLSX', content))).csv;

describe('a workbook', () => {
  test('as an office program saves it: rich and shared texts, dates, formulas, gaps', async () => {
    const content = await bytesAt(peopleXlsx);
    // The date stays the stored day number 46023, and gaps stay as bare commas so that later cells
    // keep their columns.
    expect(await readImportFile(file('People.XLSX', content))).toEqual({
      fileName: 'People.XLSX',
      csv: [
        'E-mail,الاسم,Company,Customer since,Visits,Trade,Notes',
        'amal@noor.example,أمل حداد,"Noor, ""Trading""",46023,12.5,TRUE,"Two\nlines"',
        'ben@costa.example,,,,3,,"Two\nlines"',
      ].join('\r\n'),
    });
  });

  test('its first tab is read wherever it is stored, with any prefix', async () => {
    const links = text(
      '<Relationships><Relationship Id="r7" Target="./worksheets/guests.xml"/></Relationships>',
    );
    // The prefix is rel instead of r, so the sheet's id is found only through the namespace. It
    // leads by way of r7 to guests.xml, while the default sheet1.xml holds "old" and must not be
    // read.
    const parts = {
      'xl/workbook.xml': text(
        `<x:workbook xmlns:x="a" xmlns:rel="http://schemas.openxmlformats.org/officeDocument/2006/relationships">
          <x:sheet name="Guests" rel:id="r7"/><x:sheet name="Old" rel:id="r1"/></x:workbook>`,
      ),
      'xl/_rels/workbook.xml.rels': links,
      'xl/worksheets/guests.xml': text(
        `<x:worksheet xmlns:x="a"><x:row><x:c r="C1" t="inlineStr"><x:is><x:t>c</x:t></x:is></x:c></x:row>
          <x:row><x:c><x:v> </x:v></x:c></x:row>
          <x:row><x:c r="A9" t="b"><x:v>0</x:v></x:c></x:row></x:worksheet>`,
      ),
    };
    // C1 puts "c" in the third column, the blank row is dropped, and A9 gives FALSE, padded to
    // three cells. Level 0 stores the parts without packing, which covers the other way of
    // unpacking.
    expect(await read(workbook('<row><c><v>old</v></c></row>', parts, 0))).toBe(',,c\r\nFALSE,,');
  });

  test('its days are the same when they are counted from 1904', async () => {
    const parts = {
      'xl/workbook.xml': text('<workbook><workbookPr date1904="1"/></workbook>'),
      'xl/styles.xml': text(
        `<styleSheet><numFmts><numFmt numFmtId="164" formatCode="dd\\.mm\\.yy"/></numFmts>
          <cellXfs><xf numFmtId="0"/><xf numFmtId="14"/><xf numFmtId="164"/></cellXfs></styleSheet>`,
      ),
    };
    // The same number in three styles: style 0 is no date, style 1 has the built-in date format
    // 14, and style 2 the workbook's own format 164.
    const days =
      '<c s="0"><v>44561</v></c><c s="1"><v>44561</v></c><c s="2" t="n"><v>44561</v></c>';
    // 44561 + 1462 = 46023, added only where the style says that the number is a day.
    expect(await read(workbook(`<row>${days}</row>`, parts))).toBe('44561,46023,46023');
  });

  // A case without a code expects IMPORT_UNREADABLE. The last one unpacks to 300,000,000 bytes,
  // more than the 268,435,456 that inflateRaw allows, though its archive is small.
  test.each([
    {
      what: 'an empty sheet',
      content: workbook('<row><c><v> </v></c></row>'),
      code: 'IMPORT_EMPTY',
    },
    { what: 'no archive, as when it is encrypted', content: new Uint8Array(9000) },
    { what: 'a few bytes', content: text('PK') },
    { what: 'an archive without a sheet', content: zipSync({ 'a.txt': text('a') }) },
    { what: 'a sheet that breaks off', content: workbook('<row><c><v>1</v></c></row><row>') },
    {
      what: 'a cell beyond all columns',
      content: workbook('<row><c r="ZZZZZZ1"><v>1</v></c></row>'),
    },
    {
      what: 'absurd packing',
      content: zipSync({ 'xl/worksheets/sheet1.xml': new Uint8Array(3e8) }),
    },
  ])('$what is refused', async ({ content, code = 'IMPORT_UNREADABLE' }) => {
    await expect(read(content as Uint8Array<ArrayBuffer>)).rejects.toMatchObject({ code });
  });
});

describe('a text', () => {
  test('stays as it was saved, without its byte order mark', async () => {
    const { csv, fileName } = await readImportFile(file('people.csv', await bytesAt(peopleCsv)));
    expect(fileName).toBe('people.csv');
    // The semicolons must survive, since a text file is not divided again. The s flag lets the dot
    // run across line ends.
    expect(csv).toMatch(/^E-mail;الاسم;.+"Two\nlines"\s*$/s);
  });

  test('from a program that knows no Unicode keeps its letters', async () => {
    // One byte for each letter, such as 0xF6 for "ö", which is not valid UTF-8 before an "r".
    const saved = Uint8Array.from('Jörg;Müller;Groß', (letter) => letter.charCodeAt(0));
    expect((await readImportFile(file('kunden.csv', saved))).csv).toBe('Jörg;Müller;Groß');
  });

  test('with two bytes for each letter is read as such', async () => {
    // Each letter takes two bytes, with the byte order mark in front; the result must come without
    // it.
    const letters = Uint16Array.from('\uFEFFالاسم\ta@b.example', (letter) => letter.charCodeAt(0));
    expect((await readImportFile(file('people.txt', letters))).csv).toBe('الاسم\ta@b.example');
  });

  test.each([
    { name: 'notes.md', type: 'text/plain', content: 'a@b.example', outcome: 'a@b.example' },
    { name: 'people.csv', content: ' \n', outcome: 'IMPORT_EMPTY' },
    { name: 'people.xls', content: 'a', outcome: 'IMPORT_UNSUPPORTED_FILE' },
  ])('of $name comes $outcome', async ({ name, type, content, outcome }) => {
    const answer = readImportFile(file(name, content, type));
    // Text and error code end up in one value, so a single outcome can stand for success or
    // refusal.
    expect(await answer.then(({ csv }) => csv).catch(({ code }) => code)).toBe(outcome);
  });

  test('pasted with tabs it is a table, else it keeps its lines', () => {
    // The doubled line end makes a blank line, which is dropped; the comma in "Amal, H." forces
    // quotes.
    expect(pastedTextToCsv('Name\t E-mail\r\rAmal, H.\ta@b.example')).toBe(
      'Name,E-mail\r\n"Amal, H.",a@b.example',
    );
    // Quotes around a cell of several lines are taken as wrapping and removed before the CSV is
    // written. "Ben" has no line break, so its quotes belong to the content and come out doubled.
    expect(
      pastedTextToCsv('"Full\nname"\tNote\r\nAmal\t"Call,\r\n""then"" write"\nBen\t"Ben"'),
    ).toBe('"Full\nname",Note\r\nAmal,"Call,\n""then"" write"\r\nBen,"""Ben"""');
    // The first line decides for the whole text: it has no tab, so the tab in the second stays.
    expect(pastedTextToCsv(' a;b \n\nc\td')).toBe(' a;b \r\nc\td');
    expect(() => pastedTextToCsv('\n \n')).toThrow('IMPORT_EMPTY');
  });
});

// For AA the sum is 1 * 26 + 1 = 27, less one because columns count from 0.
test.each([
  ['A1', 0],
  ['Z7', 25],
  ['AA10', 26],
])('%s is in column %i', (reference, column) => {
  expect(cellColumnIndex(reference)).toBe(column);
});
