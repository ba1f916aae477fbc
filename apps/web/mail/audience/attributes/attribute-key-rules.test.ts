/*
 * Pins how attribute keys are derived from names and when a key follows its name.
 */
import { expect, test } from 'vitest';
import { attributeKeyFromName, keyFollowing } from './attribute-key-rules.ts';

// '2024 Budget (€)' turns into '2024_budget_', then loses its leading non-letters and the last
// underscore.
test.each([
  ['Date of Birth', 'date_of_birth'],
  ['2024 Budget (€)', 'budget'],
  ['2024', ''],
  ['تاريخ الميلاد', ''],
  ['x'.repeat(70), 'x'.repeat(60)],
])('the key of "%s" is "%s"', (name, key) => {
  expect(attributeKeyFromName(name)).toBe(key);
});

test('a key of one’s own stays, until it is emptied', () => {
  expect(keyFollowing({ key: 'born', name: 'Birth' }, 'Birthday')).toBe('born');
  expect(keyFollowing({ key: '', name: 'Birthday' }, 'Birthdays')).toBe('birthdays');
});
