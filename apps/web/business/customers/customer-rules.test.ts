/*
 * Pins the pure rules for tags, signers, contract titles and telephone links with plain values,
 * without drawing a component.
 */
import { expect, test } from 'vitest';
import type { CustomerContact } from '#contracts/customers/customers.ts';
import { dialLink, parseTags, signersOf } from './customer-rules.ts';
import { contractTitle } from './customer-texts.ts';

// The numbers 0 to 24 make 25 tags, so the twentieth and last one kept is "19".
test('tags lose their blanks, their empty parts and all beyond twenty', () => {
  expect(parseTags(' hotels ,, فنادق، spa,')).toEqual(['hotels', 'فنادق', 'spa']);
  expect(parseTags([...Array(25).keys()].join()).at(-1)).toBe('19');
});

// The deal's contact ranks 2, the primary one 1 and the others 0. The sort is stable, so "a" stays
// before "b", and "mute" drops out for want of an address.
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

// Of two numbers in one text only the first is dialled.
test.each([
  ['+971 4 555 0100', 'tel:+97145550100'],
  ['٠٥٠ ١٢٣ ٤٥٦٧', 'tel:0501234567'],
  ['(212) 555-0100 ext. 5', 'tel:2125550100'],
  ['+44 (0)20 7946 0100 / +44 7700 900123', 'tel:+442079460100'],
  ['19123', 'tel:19123'],
  ['ask Sam', undefined],
])('%s dials %s', (phone, link) => expect(dialLink(phone)).toBe(link));
