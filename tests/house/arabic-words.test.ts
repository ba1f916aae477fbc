/*
 * Collects the pairs of English and Arabic text in the project's source files and fails if a
 * listed English word stands beside an Arabic text without its agreed stem. The files come from
 * the import graph, so what is not in it is not looked at.
 */
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { PROJECT_ROOT } from '#scripts/settings.ts';
import { readImportGraph } from './import-graph.ts';

/** The company's commonest things have one name in Arabic, whichever area speaks of them. */
const ONE_WORD: Record<string, RegExp> = {
  'agreements?': /اتفاقي/,
  'ai employees?': /ذكاء|الذكاء/,
  'bookings?': /حجز|حجوز/,
  'campaigns?': /حمل/,
  'conversations?': /محادث/,
  'customers?': /عميل|عملاء/,
  'deals?': /صفق/,
  floors: /طوابق/,
  'guests?': /ضيف|ضيوف/,
  'hosts?': /مضيف|استضاف/,
  'invoices?': /فاتورة|فواتير/,
  lobby: /بهو/,
  lost: /مفقود/,
  'members?': /عضو|أعضاء/,
  'offices?': /مكتب|مكاتب/,
  'permissions?': /صلاحي/,
  'projects?': /مشروع|مشاريع/,
  'rooms?': /غرف/,
  'tasks?': /مهمة|مهام/,
  'templates?': /قالب|قوالب/,
  'tickets?': /تذكرة|تذاكر/,
  transcript: /النص المكتوب/,
  'visitors?': /زائر|زوار/,
  won: /مكسوب/,
};
/**
 * Finds two single-quoted strings in brackets, the second with at least one Arabic character.
 * matchAll needs the g flag.
 */
const ENGLISH_AND_ARABIC = /\[\s*'([^']+)',\s*'([^']*[\u0600-\u06ff][^']*)',?\s*\]/g;

test('one thing has one name in Arabic', () => {
  const texts = [...readImportGraph().keys()].flatMap((file) =>
    [...readFileSync(join(PROJECT_ROOT, file), 'utf8').matchAll(ENGLISH_AND_ARABIC)].map(
      ([, english, arabic]) => ({
        file,
        english,
        arabic,
      }),
    ),
  );
  const others = Object.entries(ONE_WORD).flatMap(([name, word]) => {
    // The whole text has to be the word: 'Invoices' is checked, 'Invoice number' is not.
    const isName = new RegExp(`^${name}$`, 'i');
    const named = texts.filter(({ english = '' }) => isName.test(english));
    // An entry that matches no text would otherwise pass without checking anything.
    expect(named, name).not.toEqual([]);
    return named.filter(({ arabic = '' }) => !word.test(arabic));
  });
  expect(others).toEqual([]);
});
