import { expect, test } from 'vitest';
import type { CustomerContact } from '#contracts/customers/customers.ts';
import { parseTags, signersOf } from './customer-rules.ts';
import { contractTitle } from './customer-texts.ts';

test('tags lose their blanks, their empty parts and all beyond twenty', () => {
  expect(parseTags(' hotels ,, فنادق، spa,')).toEqual(['hotels', 'فنادق', 'spa']);
  expect(parseTags([...Array(25).keys()].join()).at(-1)).toBe('19');
});

test('signers have an address: the deal’s contact, the primary one, then the others', () => {
  const contacts = ['a', 'mute', 'primary', 'b', 'deal'].map(
    (name) =>
      ({
        name,
        person_id: name,
        email: name === 'mute' ? null : name,
        is_primary: name === 'primary',
      }) as CustomerContact,
  );
  expect(signersOf(contacts, 'deal').map(({ name }) => name)).toEqual([
    'deal',
    'primary',
    'a',
    'b',
  ]);
});

test('a contract is named in the language of its deal', () => {
  expect(contractTitle('Friday lunches')).toBe('Contract: Friday lunches');
  expect(contractTitle('غداء الجمعة')).toBe('عقد: غداء الجمعة');
});
