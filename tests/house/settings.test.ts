import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { ZodObject } from 'zod';
import type { CallTable } from '#contracts/calls.ts';
import { PROJECT_ROOT } from '#scripts/settings.ts';

const SETTINGS = /^(PUT|PATCH|POST) .*\/(settings|policy|notification-preferences)$/;

/** With the place in the page that goes by them. */
const READ_BY_PAGE = {
  signatureEnabled: 'the composer',
  signatureHtml: 'the composer',
  widgetLayout: 'the code for a company’s website',
};

test('each field of a settings form is read where it should take effect', async () => {
  const words = wordsOutsideForms();
  const idle: string[] = [];
  const folder = join(PROJECT_ROOT, 'packages/contracts');
  const files = readdirSync(folder, { recursive: true, encoding: 'utf8' });
  for (const file of files.filter((name) => name.endsWith('-calls.ts'))) {
    const tables: Record<string, CallTable> = await import(join(folder, file));
    for (const call of Object.values(tables).flatMap((table) => Object.entries(table ?? {}))) {
      const [route, { schema }] = call;
      if (!SETTINGS.test(route) || !(schema instanceof ZodObject)) continue;
      idle.push(...Object.keys(schema.shape).filter((field) => !words.has(field)));
    }
  }
  expect([...new Set(idle)].sort()).toEqual(Object.keys(READ_BY_PAGE).sort());
});

/** Storing a form as it came names none of its fields; defaults and samples do not count. */
function wordsOutsideForms(): Set<string> {
  const words = new Set<string>();
  for (const folder of ['apps/service', 'packages/rules']) {
    for (const path of readdirSync(join(PROJECT_ROOT, folder), {
      recursive: true,
      encoding: 'utf8',
    })) {
      if (!path.endsWith('.ts') || /\.test\.|sample|testing/.test(path)) continue;
      const text = readFileSync(join(PROJECT_ROOT, folder, path), 'utf8');
      // `.field`, or taken apart in a pattern; "field: value" only sets it.
      for (const [, word] of text.matchAll(/(?:\.|[{,]\s*)(\w+)\b(?!\s*:)/g)) words.add(word ?? '');
    }
  }
  return words;
}
