import { expect, test } from 'vitest';
import { paragraphsOf } from './pdf-text.ts';

const run = (str: string, x: number, y: number, dir = 'ltr') => ({
  str,
  dir,
  transform: [10, 0, 0, 10, x, y],
});
/** As on a page that is turned by a quarter: lines run up the paper. */
const turned = ({ transform: [, , , , x = 0, y = 0], ...rest }: ReturnType<typeof run>) => ({
  ...rest,
  transform: [0, 10, -10, 0, -y, x],
});

const PAGE = [
  run('Terms', 50, 700),
  run('The client', 50, 670),
  run(' ', 100, 670),
  run('pays', 110, 670),
  run('each month.', 50, 657),
  run('Second column', 300, 700),
  run('', 300, 700),
];

test.each([
  { where: 'an upright page', items: PAGE },
  { where: 'a turned page', items: PAGE.map(turned) },
])('lines join to paragraphs, column after column, on $where', ({ items }) => {
  expect(paragraphsOf(items)).toEqual(['Terms', 'The client pays each month.', 'Second column']);
});

test('Arabic that was drawn from the left is read from the right, between what stands beside it', () => {
  const line = [
    run('Price:', 50, 700),
    run('ريال', 100, 700, 'rtl'),
    run(' ', 120, 700),
    run('900', 125, 700),
    run(' ', 145, 700),
    run('ﺪ', 150, 700, 'rtl'),
    run('ﻘ', 156, 700, 'rtl'),
    run('ﻋ', 162, 700, 'rtl'),
    run(' (net)', 170, 700),
  ];
  expect(paragraphsOf(line)).toEqual(['Price:عقد 900 ريال (net)']);
});
