/*
 * Checks which names visibleName accepts, with samples from several scripts.
 */
import { expect, test } from 'vitest';
import { visibleName } from './names.ts';

// The first four refused names contain a disruptive character; the last two have none, but nothing
// in them can be seen.
test.each([
  ['Arabic with vowel marks and a direction mark', 'نُور\u200F (HR)', true],
  ['Persian with a non-joiner', 'علی\u200Cرضا', true],
  ['joined emoji', '👩\u200D💻', true],
  ['a line break', 'Layla\nBcc: x', false],
  ['a null', 'Layla\0', false],
  ['an override', 'Layla\u202Efdp.exe', false],
  ['an open isolate', '\u2067Layla', false],
  ['only spaces without width', '\u200B\u200B', false],
  ['only fillers', '\u3164\u2800', false],
])('a name of %s', (_what, name, isAccepted) => {
  expect(visibleName({ max: 40 }).safeParse(name).success).toBe(isAccepted);
});
