/*
 * Pins that fuzzyMatch ignores case, accents and spaces, but wants the letters of the query in
 * their order.
 */
import { expect, test } from 'vitest';
import { fuzzyMatch } from './fuzzy-match.ts';

test.each([
  { query: 'cafe', text: 'Café', found: true },
  { query: ' mtg ', text: 'Meeting room', found: true },
  { query: 'عبد الله', text: 'عبدالله ناصر', found: true },
  { query: 'gtm', text: 'Meeting', found: false },
])('"$query" in "$text": $found', ({ query, text, found }) => {
  expect(fuzzyMatch(query, text)).toBe(found);
});
