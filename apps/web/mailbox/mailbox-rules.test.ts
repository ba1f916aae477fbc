import { expect, test } from 'vitest';
import { addTyped } from './compose/draft/compose-fields.ts';
import { parseAddress } from './kit/parse-address.ts';
import { linkifyText, subjectDirection } from './kit/text-rules.ts';
import { groupThreadsByDay } from './list/list-rules.ts';

test.each([
  [' "Grace M" <Grace@Marina.example> ,', { name: 'Grace M', address: 'grace@marina.example' }],
  ['a@b.example;', { name: '', address: 'a@b.example' }],
  ['\u202Aa@b.example\u202C', { name: '', address: 'a@b.example' }],
  ['Two\nlines <a@b.example>', null],
  ['a@localhost', null],
])('%j is read as %j', (typed, address) => {
  expect(parseAddress(typed)).toEqual(address);
});

test('recipients copied from another program keep their whole names', () => {
  const { list, invalid } = addTyped([], '"Haddad, Amal" <amal@b.example>; ben@b.example, "Ca');
  expect(list.map(({ name, address }) => name || address)).toEqual([
    'Haddad, Amal',
    'ben@b.example',
  ]);
  expect(invalid).toEqual(['"Ca']);
});

test.each([
  ['(https://a.example/x). Bye', ['(', '[https://a.example/x]', '). Bye']],
  ['mailto: nobody', ['mailto: nobody']],
  ['', []],
])('links in %j', (text, pieces) => {
  expect(
    linkifyText(text).map((one) => (one.kind === 'link' ? `[${one.href}]` : one.text)),
  ).toEqual(pieces);
});

test.each([
  ['Re: Fwd: 2 عروض', 'rtl'],
  ['Re: Offers عروض', 'ltr'],
  ['Souk: عروض نهاية الأسبوع!', 'rtl'],
])('%j reads %s', (subject, direction) => {
  expect(subjectDirection(subject)).toBe(direction);
});

test('day groups follow the order of the list', () => {
  const days = [
    '2025-03-21',
    '2025-03-20',
    '2025-03-19',
    '2025-03-14',
    '2025-03-13',
    '2024-03-20',
    null,
    '2025-03-20',
  ];
  const threads = days.map((day) => ({ lastMessageAt: day && `${day}T09:00` }));
  const keys = groupThreadsByDay(threads, new Date('2025-03-20T12:00')).map(({ key }) => key);
  expect(keys).toEqual(['today', 'yesterday', 'week', 'month', '2024-3', 'none', 'today']);
});
