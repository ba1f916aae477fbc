/*
 * Checks reading and writing of CSV apart and then as a round trip, each time on short texts whose
 * delimiter, quotes or formulas could be misread.
 */
import { expect, test } from 'vitest';
import { readCsv, writeCsv } from './csv.ts';

// In the list with a title, semicolons split three lines into two cells each, while commas split
// one line into three and one into two. Three lines that agree beat one, so the semicolon wins.
test.each([
  ['commas, a mark and mixed line ends', '\uFEFFa,b\r\n1,2\n\n,\n3\r', 'a|b / 1|2 / 3'],
  ['semicolons beside quoted commas', '"a,b,c";d\n1,5;2', 'a,b,c|d / 1,5|2'],
  [
    'semicolons below a title with commas',
    'Clients, Spring, all\na;b\n1,5;2\n3;4',
    'Clients, Spring, all / a|b / 1,5|2 / 3|4',
  ],
  ['tabs after an empty line', '\na\tb\n1\t2', 'a|b / 1|2'],
  ['formulas that keep a text from becoming a number', 'a,b\n="0050","=""7"""', 'a|b / 0050|7'],
  ['quotes, doubled and stray', 'a,b\n"say ""hi""\nnow",5" disk', 'a|b / say "hi"\nnow|5" disk'],
])('reads %s', (_what, text, rows) => {
  const shown = readCsv(text).map((row) => row.join('|'));
  expect(shown.join(' / ')).toBe(rows);
});

test('an open quote is refused with the code of the area', () => {
  expect(() => readCsv('a,b\n"1,2', 'LIST_INVALID')).toThrow(
    expect.objectContaining({ status: 400, code: 'LIST_INVALID' }),
  );
});

test('a spreadsheet shows and reckons with times as the company’s clocks had them', () => {
  const rows = [['2026-12-31T22:12:53.504Z', '2026-12-31', 'At 2026-12-31T22:12:53Z']];
  // 22:12 UTC is 02:12 of the next day in Dubai. A bare date, and an instant inside a sentence,
  // stay as they are.
  expect(writeCsv(rows, 'Asia/Dubai')).toContain('2027-01-01 02:12,2026-12-31,At 2026-');
});

test('what is written reads back, with formulas disarmed meanwhile and numbers left alone', () => {
  const plain = ['نور, "الخطيب"', 'two\nlines', '+971 50 123', '-4.50'];
  const formulas = ['=1+1', '="1"', ' @SUM(A1)', '-2+cmd|x', '+1 (415) 555-0100'];
  const csv = writeCsv([plain, formulas, [-3, null, "'tis", '']]);
  expect(csv).toContain(`'=1+1,"'=""1""",' @SUM(A1),'-2+cmd|x,'+1 (415) 555-0100`);
  // Numbers come back as text and null as an empty cell.
  expect(readCsv(csv)).toEqual([plain, formulas, ['-3', '', "'tis", '']]);
});
