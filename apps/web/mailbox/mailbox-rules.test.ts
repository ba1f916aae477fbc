/*
 * Checks the pure rules behind composing, reading and listing: recipient parsing, links in plain
 * text, subject direction and day groups. None of them needs a rendered component or a service.
 */
import { expect, test } from 'vitest';
import { addTyped } from './compose/draft/compose-fields.ts';
import { linkifyText, subjectDirection } from './kit/text-rules.ts';
import { groupThreadsByDay } from './list/list-rules.ts';

test('typed recipients join the others once, and what names nobody stays to be put right', () => {
  const [amal] = [{ name: 'Amal', address: 'amal@b.example' }];
  const text = 'Amal <AMAL@b.example>, Grace M <Grace@Marina.example>; Ben; a@localhost, Cy <c@>';
  // Amal is matched despite the capitals and not added twice. The three entries without a usable
  // address come back joined by semicolons.
  expect(addTyped([amal], text)).toMatchObject({
    list: [amal, { name: 'Grace M', address: 'grace@marina.example' }],
    left: 'Ben; a@localhost; Cy <c@>',
  });
});

test.each([
  ['(https://a.example/x). Bye', ['(', '[https://a.example/x]', '). Bye']],
  ['mailto: nobody', ['mailto: nobody']],
  ['', []],
])('links in %j', (text, pieces) => {
  // Links are put in square brackets, so one list shows both the pieces and their kind.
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
  // A day ahead counts as today, six days back is still the week, and seven is the month. The last
  // thread opens a second 'today' group, since only neighbours are joined.
  expect(keys).toEqual(['today', 'yesterday', 'week', 'month', '2024-3', 'none', 'today']);
});
