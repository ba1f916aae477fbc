/*
 * Checks the English wording of importSentence by laying changed counts and flags over the report
 * of a fresh ImportContext.
 */
import { expect, test } from 'vitest';
import { ImportContext } from './import-context.ts';
import { importSentence } from './import-report-texts.ts';

const { report } = new ImportContext();

// In the second case New is 3 − 2 = 1, and the HTML count is 1 converted + 2 added = 3.
test.each([
  [{ kept: 9 }, 'Back in the builder. There were no code changes.'],
  [
    { updated: 1, added: 3, addedHtml: 2, converted: 1 },
    'Your code changes are back in the builder — Updated: 1 · New: 1 · HTML blocks you can edit: 3.',
  ],
  [
    { imported: true, outsideLost: true },
    'Your code changes are back in the builder. The HTML was turned into sections and blocks. Edits outside the content (<head>, <style>) cannot live in the builder. Press Undo if you need them.',
  ],
])('%j is told', (changes, sentence) => {
  expect(importSentence({ ...report, ...changes }, 'en')).toBe(sentence);
});
