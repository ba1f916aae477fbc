/*
 * Checks how names are found in a text: nameAtStart reads what is typed after "@", namesIn a whole
 * sentence. Both search one list of people whose names overlap on purpose, and named joins those
 * who fit equally well with a slash, so that a doubtful match shows as such. The last tests guard
 * the choice between a long and a short name, and the time that a long text takes.
 */
import { expect, test } from 'vitest';
import { nameAtStart, namesIn } from './names-in-text.ts';

/**
 * Two people begin with "Ben", "Sam" begins "Samira", and «عبد الله» is written both in two words
 * and in one, so that a match can be exact, shared or only begun.
 */
const PEOPLE = [
  'Ben Abel',
  'Ben Luis Garcia',
  'Dr. Lina Haddad',
  'Sam Ray',
  'Samira',
  'عبد الرحمن خالد سالم المطيري',
  'عبد الله خالد',
  'عبدالله ناصر',
  'أبو بكر علي',
  'وسام حسن',
].map((name) => ({ name }));
const named = (items: readonly { name: string }[]) => items.map(({ name }) => name).join(' / ');

// The second column is the part of the text that was used up. A whole first word goes before a
// mere beginning: "sam" is Sam Ray alone, while "sa" is no one's word and fits Samira too.
test.each([
  ['Ben Abel call', 'Ben Abel', 'Ben Abel'],
  ['ben garcia call', 'ben garcia', 'Ben Luis Garcia'],
  ['Ben call', 'Ben', 'Ben Abel / Ben Luis Garcia'],
  ['Dr. Lina, call', 'Dr. Lina', 'Dr. Lina Haddad'],
  ['lina', 'lina', 'Dr. Lina Haddad'],
  ['sam call', 'sam', 'Sam Ray'],
  ['sami call', 'sami', 'Samira'],
  ['sa', 'sa', 'Sam Ray / Samira'],
  ['عبدالرحمن المطيري غدا', 'عبدالرحمن المطيري', 'عبد الرحمن خالد سالم المطيري'],
  ['عبد الله غدا', 'عبد الله', 'عبد الله خالد / عبدالله ناصر'],
  ['عبد الله ناصر غدا', 'عبد الله ناصر', 'عبدالله ناصر'],
  ['ابوبكر', 'ابوبكر', 'أبو بكر علي'],
  ['أبي بكر علي غدا', 'أبي بكر علي', 'أبو بكر علي'],
  [' Ben', '', ''],
  ['nobody', '', ''],
])('"@%s" means whoever it fits', (text, typed, people) => {
  const found = nameAtStart(text, PEOPLE);
  // Where nothing is found, both parts are empty, as for " Ben": a name must start at the very
  // first character.
  expect([text.slice(0, found?.end ?? 0), named(found?.items ?? [])]).toEqual([typed, people]);
});

// Here a beginning is not enough, or "benefits" would name Ben. Arabic prefixes are taken off, but
// «ووسام» loses only its first waw, since the second belongs to the name.
test.each([
  ['Which tasks of Ben Garcia are overdue?', ['Ben Luis Garcia']],
  ['Is Ben late, or Samira?', ['Ben Abel / Ben Luis Garcia', 'Samira']],
  ['Lina’s tasks', ['Dr. Lina Haddad']],
  ['ما المهام المتأخرة لعبد الرحمن وسميرة ووسام؟', ['عبد الرحمن خالد سالم المطيري', 'وسام حسن']],
  ['ما المهام المتأخرة لأبي بكر؟', ['أبو بكر علي']],
  ['مهام عبد المتأخرة', ['عبد الرحمن خالد سالم المطيري / عبد الله خالد / عبدالله ناصر']],
  ['The same benefits', []],
])('"%s" names %s', (sentence, people) => {
  expect(namesIn(sentence, PEOPLE).map(({ items }) => named(items))).toEqual(people);
});

test('a longer name is not taken for the shorter one inside it', () => {
  const tasks = ['Call', 'Call the plumber back', 'Mark the floor'].map((name) => ({ name }));
  const found = namesIn('Mark call the plumber back as done', tasks);
  // "Mark" is also found, as the first word of "Mark the floor", so only whole names are compared.
  // At "call", the longer task weighs 4 × 2 + 1 = 9 against 3 for "Call".
  const whole = found.filter(({ isWholeName }) => isWholeName);
  expect(whole.map(({ items }) => named(items))).toEqual(['Call the plumber back']);
});

// The sentence has some nine thousand words, so work repeated over the whole text for each word
// would show here. The limit of 5000 is in milliseconds.
test('a pasted letter of thousands of words is read in a moment', () => {
  expect(namesIn(`${'Whose is it? '.repeat(3000)} Samira’s`, PEOPLE)).toHaveLength(1);
}, 5000);
