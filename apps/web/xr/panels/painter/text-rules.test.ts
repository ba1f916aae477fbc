/*
 * Pins down how texts are shortened, wrapped and given a font, with a character count in place of
 * a canvas, so the expected results can be counted by hand.
 */
import { expect, test } from 'vitest';
import { fitText, fontOf, wrapText } from './text-rules.ts';

/** Every character counts as one. */
const within = (width: number) => (text: string) => [...text].length <= width;

// The ellipsis counts too. Width 13 leaves 12 characters, and the space at 9 lies beyond 60% of
// them (7.2), so the cut falls there. In "A Donaudamp…" the space at 1 is too early, so the word
// is split.
test.each([
  { text: 'Quarterly review', width: 16, shown: 'Quarterly review' },
  { text: 'Quarterly review', width: 13, shown: 'Quarterly…' },
  { text: 'A Donaudampfschiff', width: 12, shown: 'A Donaudamp…' },
  { text: 'Ok 😀😀😀😀', width: 6, shown: 'Ok 😀😀…' },
  { text: 'Quarterly', width: 0.5, shown: '…' },
])('in $width, "$text" reads "$shown"', ({ text, width, shown }) => {
  expect(fitText(text, within(width))).toBe(shown);
});

test.each([
  { text: '  one two\n three ', maxLines: 99, lines: ['one two', 'three'] },
  { text: 'one two three four', maxLines: 2, lines: ['one two', 'three …'] },
  { text: 'unbreakable is', maxLines: 99, lines: ['unbreakable', 'is'] },
  { text: ' ', maxLines: 99, lines: [] },
])('"$text" wraps into $lines', ({ text, maxLines, lines }) => {
  expect(wrapText(text, maxLines, within(8))).toEqual(lines);
});

// The minimum applies first, then Arabic below 44 gains 2, and the resulting size decides the
// weight.
test.each([
  { when: 'a usual text', text: 'Desk', minText: 22, font: '400 26px' },
  { when: 'small text is bolder', text: 'Desk', size: 23, minText: 22, font: '500 23px' },
  { when: 'Arabic is enlarged', text: 'مكتب', minText: 22, font: '400 28px' },
  { when: 'Arabic titles are not', text: 'مكتب', size: 44, minText: 22, font: '400 44px' },
  { when: 'far panels need more', text: 'Desk', size: 22, minText: 30, font: '400 30px' },
])('$when: $font', ({ text, size, minText, font }) => {
  expect(fontOf(size ? { size } : {}, text, minText)).toContain(font);
});
