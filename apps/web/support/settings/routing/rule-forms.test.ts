/*
 * Checks how typed condition values are converted for sending, and how rules are reordered.
 */
import { expect, test } from 'vitest';
import { conditionFromForm, idsAfterMove, newCondition } from './rule-forms.ts';

test.each([
  ['domain', ' Shop.Example ', 'shop.example'],
  ['keyword', ' ', undefined],
  ['known_customer', 'false', false],
] as const)('%s typed as "%s" is sent as %s', (field, value, sent) => {
  // An incomplete condition gives null, so `?.value` is undefined.
  expect(conditionFromForm({ ...newCondition(field), value })?.value).toBe(sent);
});

test('a rule swaps with its neighbour, if it has one', () => {
  const rules = [
    { id: 'c', position: 25 },
    { id: 'a', position: 10 },
    { id: 'b', position: 20 },
  ];
  // The list is unsorted on purpose: the result follows positions.
  expect(idsAfterMove(rules, 'b', -1)).toEqual(['b', 'a', 'c']);
  expect(idsAfterMove(rules, 'a', -1)).toEqual(['a', 'b', 'c']);
});
