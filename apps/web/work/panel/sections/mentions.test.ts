/*
 * Checks the three mention helpers as plain functions: what is suggested for the text before the
 * caret, how a chosen name is put in, and which user ids a finished text mentions. Latin and
 * Arabic names are both covered.
 */
import { expect, test } from 'vitest';
import type { AssigneeScope } from '#contracts/work/work.ts';
import { completeMention, mentionedUserIds, suggestMentions } from './mentions.ts';

/**
 * Seven names, one more than the helper suggests at once, so a bare @ shows the cut at six.
 */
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
  expect(mentionedUserIds(text, people, [])).toEqual(['user Omar Farouk']);
});

test('of two colleagues with one name the picked one is mentioned, and nobody by half a name', () => {
  const everyone = [
    { userId: '1', name: 'عبد الله' },
    { userId: '2', name: 'عبد الله ناصر' },
    { userId: '3', name: 'عبد الله ناصر' },
  ].map((person) => ({ ...person, memberId: person.userId }));
  const mentioned = (picked: string[]) =>
    mentionedUserIds('@عبد الله ناصر تم', { scope: 'everyone', items: everyone }, picked);
  // The pick settles the shared name, so 2 drops out. Without a pick both namesakes count, and 1,
  // whose name is merely the beginning of theirs, is left out in both cases.
  expect(mentioned(['3'])).toEqual(['3']);
  expect(mentioned([])).toEqual(['2', '3']);
});
