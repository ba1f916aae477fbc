/*
 * Checks that uploadNameOf shortens long names, keeps their ending and replaces hidden marks.
 */
import { expect, test } from 'vitest';
import { uploadNameOf } from './uploads.ts';

// The limit is 180: ".docx" takes 5, which leaves 175 for the stem. Without an ending, the stem
// gets all 180. The mark U+202E, which reverses the reading direction, becomes an underscore.
test.each([
  ['Offer.pdf', 'Offer.pdf'],
  [`${'a'.repeat(200)}.docx`, `${'a'.repeat(175)}.docx`],
  ['b'.repeat(200), 'b'.repeat(180)],
  ['Offer\u202Efdp.exe', 'Offer_fdp.exe'],
])('%s is uploaded as %s', (name, uploaded) => {
  expect(uploadNameOf({ name })).toBe(uploaded);
});
