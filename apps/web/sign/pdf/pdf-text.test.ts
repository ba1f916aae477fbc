/*
 * Checks `paragraphsOf` on hand-made text runs: first how lines and columns become paragraphs,
 * then how Arabic that was drawn from the left comes back in reading order. Helpers build the runs
 * from a text, a place and a width, so that a case states just what the placing depends on.
 */
import { expect, test } from 'vitest';
import { paragraphsOf } from './pdf-text.ts';

/**
 * Letters are 10 high here, so runs share a line while their baselines differ by less than 5, and
 * a line joins the paragraph above when it lies less than 19 below.
 */
const run = (str: string, x: number, y: number, dir = 'ltr', width = str ? 5 : 0) => ({
  str,
  dir,
  width,
  transform: [10, 0, 0, 10, x, y],
});
/** As on a page that is turned by a quarter: lines run up the paper. */
const turned = ({ transform: [, , , , x = 0, y = 0], ...rest }: ReturnType<typeof run>) => ({
  ...rest,
  transform: [0, 10, -10, 0, -y, x],
});

/**
 * From 700 to 670 is a step of 3 letter heights, which starts a paragraph; from 670 to 657 is 1.3,
 * which joins with a blank. Going back up to 700 gives a negative step, so the second column
 * starts anew.
 */
const PAGE = [
  run('Terms', 50, 700),
  run('The client', 50, 670),
  run(' ', 100, 670),
  run('pays', 110, 670),
  run('each month.', 50, 657),
  run('Second column', 300, 700),
  run('', 300, 700),
];

// `placeOf` finds the same places along and across the writing for both, so one expectation
// serves.
test.each([
  { where: 'an upright page', items: PAGE },
  { where: 'a turned page', items: PAGE.map(turned) },
])('lines join to paragraphs, column after column, on $where', ({ items }) => {
  expect(paragraphsOf(items)).toEqual(['Terms', 'The client pays each month.', 'Second column']);
});

/**
 * All on baseline 700, so that each case is one line. A width of 0 stands for marks and letters
 * without a place of their own.
 */
const arabic = (str: string, x: number, width?: number) => run(str, x, 700, 'rtl', width);
const latin = (str: string, x: number, width?: number) => run(str, x, 700, 'ltr', width);

// In the case with the year, `.2027` becomes `2027.` and follows the month, which begins further
// right, at 85 against 50. In the table, the number ends at 80 and the letters begin at 300: a gap
// wider than a letter is high, so a blank is put in.
test.each([
  {
    what: 'words stand between English ones',
    line: [
      latin('Price:', 50, 45),
      arabic('ريال', 100, 18),
      latin(' ', 120),
      latin('900', 125, 18),
      latin(' ', 145),
      ...[arabic('ﺪ', 150), arabic('ﻘ', 156), arabic('ﻋ', 162)],
      latin(' (net)', 170, 25),
    ],
    read: 'Price:عقد 900 ريال (net)',
  },
  {
    what: 'words are explained in English',
    line: [arabic('أجر', 50, 18), latin(' (basic wage), ', 70, 30), arabic('عقد', 100, 18)],
    read: 'أجر (basic wage), عقد',
  },
  {
    what: 'a whole line ends with its full stop, and holds a bracket, a company and a sum',
    line: [
      latin('.', 50, 2),
      latin('(', 53, 4),
      ...[latin('12', 57, 12), latin(',', 69, 2), latin('500', 71, 18)],
      latin(')', 89, 4),
      ...[latin(' ', 93), arabic('ﻣﺒﻠﻎ', 98, 20), latin(' ', 118)],
      ...[latin('Cedar', 123, 30), latin(' ', 153), latin('Co', 158, 12)],
      ...[latin(' ', 170), arabic('ﻳﺪﻓﻊ ﻣﻜﺘﺐ', 175, 40)],
    ],
    read: 'يدفع مكتب Cedar Co مبلغ (12,500).',
  },
  {
    what: 'a sentence ends with a year',
    line: [latin('.2027', 50, 30), latin(' ', 80), arabic('يناير', 85, 25)],
    read: 'يناير 2027.',
  },
  {
    // The two letters are drawn as one, and the second has no place of its own.
    what: '“not” stays “not”, and marks stay on their letters',
    line: [
      ...[arabic('ز', 50), arabic('ﻮ', 55), arabic('ُ', 63, 0), arabic('ﻳ', 60)],
      ...[latin(' ', 65), arabic('ا', 70, 0), latin(' ', 70, 0), arabic('ل', 70, 6)],
    ],
    read: 'لا يُوز',
  },
  {
    what: 'cells of a table stand apart',
    line: [...[arabic('ﻎ', 300), arabic('ﻠ', 305)], latin('9,000', 50, 30)],
    read: 'لغ 9,000',
  },
])('Arabic that was drawn from the left is read from the right: $what', ({ line, read }) => {
  expect(paragraphsOf(line)).toEqual([read]);
});
