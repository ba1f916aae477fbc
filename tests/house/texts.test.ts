import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { PROJECT_ROOT } from '#scripts/settings.ts';
import { readImportGraph } from './import-graph.ts';

/** Those with `_` or a language at the end are put together from a state, or from another set. */
const KEY = /^ {2}([a-z][a-zA-Z]*)(?<!En|Ar): \[\s*'/gm;
/** What stands before or behind the variable part in `${mode}Hint`. A letter or two excuse too much. */
const FIXED_PART = /`(\w{3,})\$\{|\}(\w{3,})`/g;

test('each text is said by somebody', () => {
  const files = [...readImportGraph().keys()].filter((file) => !file.includes('.test.'));
  const source = files.map((file) => readFileSync(join(PROJECT_ROOT, file), 'utf8')).join('\n');
  const parts = new Set([...source.matchAll(FIXED_PART)].map(([, start, end]) => start ?? end));
  const isPutTogether = (key: string) =>
    [...key].some((_, at) => parts.has(key.slice(0, at)) || parts.has(key.slice(at)));

  const timesWritten = new Map<string, number>();
  for (const [word] of source.matchAll(/\w+/g)) {
    timesWritten.set(word, (timesWritten.get(word) ?? 0) + 1);
  }
  const keys = [...source.matchAll(KEY)].map(([, key = '']) => key);
  expect(keys.length).toBeGreaterThan(1000);
  const unsaid = keys.filter((key) => timesWritten.get(key) === 1 && !isPutTogether(key));
  // The library that edits code says this one itself.
  expect(unsaid).toEqual(['regexp']);
});
