/*
 * Covers splitting typed ids and the no-show percentage.
 */
import { expect, test } from 'vitest';
import { noShowPercent, splitIdList } from './visitors-rules.ts';

test('typed ids are split at blanks and commas, each once', () => {
  expect(splitIdList(' a, b   a,,c\n')).toEqual(['a', 'b', 'c']);
});

// 1 of 8 is 12.5, rounded up to 13; nobody due gives null, not zero.
test.each([
  [7, 1, 13],
  [0, 0, null],
  [7, null, null],
])('%s admitted and %s no-shows make %s percent', (admitted, noShows, percent) => {
  expect(noShowPercent(admitted, noShows)).toBe(percent);
});
