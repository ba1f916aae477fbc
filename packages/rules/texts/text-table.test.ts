/*
 * Checks how a table of texts picks and fills a text: placeholders, the form for one, the
 * direction of names, and what is shown for a key that it lacks. The last test is mostly for the
 * type checker, which must refuse wrong tables and keys.
 */
import { expect, test } from 'vitest';
import { defineTexts, gatherWords } from './text-table.ts';

const words = { left: ['{name} left {count} files', 'ترك {name} {count} ملفات'] } as const;

// A value is put in as it stands: neither "$&" nor a "{count}" inside a name is read again. Zero
// is a value like others, and only a missing one is left blank or kept as its placeholder.
test.each([
  {
    missingValue: 'blank',
    values: { name: '$& {count}', count: 0 },
    text: '$& {count} left 0 files',
  },
  { missingValue: 'blank', values: { name: 'Omar' }, text: 'Omar left  files' },
  { missingValue: 'keep', values: { name: 'Omar' }, text: 'Omar left {count} files' },
] as const)('$missingValue with $values reads "$text"', ({ missingValue, values, text }) => {
  expect(defineTexts(words, { missingValue }).text('en', 'left', values)).toBe(text);
});

test.each([
  ['en', 'نور', '\u2068نور\u2069 left 4 files'],
  ['en', 'Nour', 'Nour left 4 files'],
  ['ar', 'Nour (HR)', 'ترك \u2068Nour (HR)\u2069 4 ملفات'],
  ['ar', '+971 50', 'ترك \u2068+971 50\u2069 4 ملفات'],
] as const)('in %s, "%s" turns nothing round', (language, name, text) => {
  expect(defineTexts(words).text(language, 'left', { name, count: 4 })).toBe(text);
});

test('one thing is not counted like many', () => {
  const table = defineTexts({
    late: ['{n} days late', 'أيام التأخير: {n}'],
    late_one: ['{n} day late', 'أيام التأخير: {n}'],
  });
  // One may come as a string or as a number, but 11 is many, though it ends in 1.
  expect(['1', 1, 11].map((n) => table.text('en', 'late', { n }))).toEqual([
    '1 day late',
    '1 day late',
    '11 days late',
  ]);
});

// Every plain object inherits "constructor", so only the table's own keys may count.
test('a key from data is not mistaken for a text', () => {
  expect(defineTexts(words).has('constructor')).toBe(false);
});

test('what a table has no text for is shown in plain words, and breaks no page', () => {
  const table = defineTexts({ st_open: ['Open', 'مفتوح'] });
  // A member without a text is put in plain words, which stay English even when Arabic is asked
  // for.
  const wordOf = (member: string | null) => table.word('ar', 'st_', member);
  expect(['open', 'on_hold', 'keyExpired', 'SEAT_LIMIT', '', null].map(wordOf)).toEqual([
    'مفتوح',
    'On hold',
    'Key expired',
    'Seat limit',
    '—',
    '—',
  ]);
  // The cast lets through keys that the type check would refuse, as data can. Of "st_on_hold", the
  // part up to the first underscore is dropped before it is put in words.
  const unchecked = ['st_on_hold', 'constructor'] as unknown as 'st_open'[];
  expect(unchecked.map((key) => table.text('en', key))).toEqual(['On hold', 'Constructor']);
});

// Each expected error is itself reported once the types stop refusing the line below it. The calls
// still run, so they must not throw.
test('the type check refuses a missing language, an unknown key and a clash', () => {
  // @ts-expect-error: no Arabic
  defineTexts({ save: ['Save'] });
  // @ts-expect-error: no such key
  expect(defineTexts(words).of('ar').right).toBeUndefined();
  // @ts-expect-error: both hold "left"
  gatherWords(words).and({ left: ['Left', 'يسار'] } as const);
});
