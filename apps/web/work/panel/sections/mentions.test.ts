import { expect, test } from 'vitest';
import type { AssigneeScope } from '#contracts/work/work.ts';
import { completeMention, mentionedUserIds, suggestMentions } from './mentions.ts';

const names = ['Omar Farouk', 'Maya Stone', 'مريم السالم', 'A', 'B', 'C', 'D'];
const items = names.map((name) => ({ name, memberId: name, userId: `user ${name}` }));
const people: AssigneeScope = { scope: 'everyone', items };

test.each([
  ['ask @MA', ['Maya Stone', 'Omar Farouk']],
  ['اسأل @مر', ['مريم السالم']],
  ['@', names.slice(0, 6)],
  ['@ma ', []],
  ['ma', []],
])('"%s" suggests %o', (typed, suggested) => {
  expect(suggestMentions(typed, people).map(({ name }) => name)).toEqual(suggested);
});

test('a chosen name replaces the word before the caret, as it is written', () => {
  expect(completeMention('Hi @om and @ma', 6, '$& Co')).toEqual({
    text: 'Hi @$& Co  and @ma',
    caret: 10,
  });
});

test('somebody named twice is mentioned once, and only by the exact name', () => {
  const text = '@Omar Farouk, @maya stone, @Omar Farouk';
  expect(mentionedUserIds(text, people)).toEqual(['user Omar Farouk']);
});
