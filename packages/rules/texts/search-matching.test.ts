/*
 * Checks the order in which findByName lists its finds, and where saysWord lets a word begin.
 */
import { expect, test } from 'vitest';
import { findByName, saysWord } from './search-matching.ts';

const PEOPLE = [
  'Joanna Ray',
  'Hannah Ives',
  'Anna-Maria Lopez',
  'Ann Lee',
  'أحمد سالم',
  'سالم عودة',
  'Room 13',
  "Sean O'Neill",
];

// For "ann", Ann Lee scores 1 + 3/6 and Anna-Maria Lopez 1 + 3/14. Joanna and Hannah only contain
// it, score 0 and keep their order, as everybody does for an empty query.
test.each([
  ['ann', ['Ann Lee', 'Anna-Maria Lopez', 'Joanna Ray', 'Hannah Ives']],
  ['o’neill', ["Sean O'Neill"]],
  ['سالم', ['سالم عودة', 'أحمد سالم']],
  ['room ١٣', ['Room 13']],
  ['\u202Aroom 13\u202C\u200E', ['Room 13']],
  ['', PEOPLE],
])('"%s" finds first whom it names', (query, found) => {
  const people = PEOPLE.map((name) => ({ name }));
  expect(findByName(people, query).map(({ name }) => name)).toEqual(found);
});

test.each([
  ['through HR', 'hr', true],
  ['through', 'hr', false],
  ['Write to sara@acme.example', '@acme.example', true],
  ['وصلت رسالة بالفاتورة', 'فاتورة', true],
])('whether "%s" says "%s": %s', (text, word, isSaid) => {
  expect(saysWord(text, word)).toBe(isSaid);
});
