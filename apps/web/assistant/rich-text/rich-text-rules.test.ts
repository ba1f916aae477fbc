/*
 * Pins down how text is cut into blocks, where bold starts and ends, and what the unformatted
 * version looks like. The samples favour near misses, where a marker alone must not format
 * anything.
 */
import { expect, test } from 'vitest';
import { boldPieces, plainLines, richBlocks } from './rich-text-rules.ts';

const paragraph = (...lines: string[]) => ({ kind: 'paragraph', lines });

// In the third sample "b" has no marker, so the block stays a paragraph and keeps its "- ".
test.each([
  ['One\ntwo\n\n\nThree', [paragraph('One', 'two'), paragraph('Three')]],
  ['1. a\n2) b\n • c', [{ kind: 'list', lines: ['a', 'b', 'c'] }]],
  ['- a\nb', [paragraph('- a', 'b')]],
  ['| A | B |\n| 1 | 2 |', [paragraph('| A | B |', '| 1 | 2 |')]],
  [
    'Look:\n| A | B |\n--- | :-:\n| 1 |\nEnd',
    [paragraph('Look:'), { kind: 'table', head: ['A', 'B'], rows: [['1']] }, paragraph('End')],
  ],
])('the blocks of %j', (text, blocks) => {
  expect(richBlocks(text)).toEqual(blocks);
});

test.each([
  ['a **b** c', ['a ', 'b', ' c']],
  ['**a*b**', ['**a*b**']],
])('the bold runs of %j', (line, pieces) => {
  expect(boldPieces(line)).toEqual(pieces);
});

// The head "A | B" is dropped, and the empty cell beside "y" leaves no separator behind.
test('without formatting, rows and points are lines of their own', () => {
  const text = 'Due: **2**\n| A | B |\n| -- | -- |\n| **x** | 1 |\n| y | |\n\n- a\n- b';
  expect(plainLines(text)).toEqual(['Due: 2', 'x · 1', 'y', '• a', '• b']);
});
