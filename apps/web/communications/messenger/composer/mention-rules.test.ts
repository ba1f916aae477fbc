/*
 * Checks the mention rules from typed text to suggested names, and from a resumed draft to the ids
 * it mentions.
 */
import { expect, test } from 'vitest';
import { TEAM } from '#communications/messenger/testing/chat-fixtures.ts';
import { findMentionQuery, mentionsIn, pickedIn, suggestMentions } from './mention-rules.ts';

// Null means that no mention is being typed, an empty list that nobody fits. AL offers everyone
// through the fixed word all, and Ines through Carvalho.
test.each([
  ['@', 'group', ['everyone', 'Omar Haddad', 'Ines Carvalho']],
  ['hi @AL', 'group', ['everyone', 'Ines Carvalho']],
  ['hi @al', 'direct', ['Ines Carvalho']],
  ['@inès', 'direct', ['Ines Carvalho']],
  ['@lena', 'group', []],
  ['mail@om', 'group', null],
  ['@om ', 'group', null],
] as const)('%j in a %s conversation suggests %j', (text, kind, names) => {
  const found = findMentionQuery(text, text.length);
  const people =
    found &&
    suggestMentions(found.query, { ...TEAM, kind }, { selfId: 'me', everyone: 'everyone' });
  expect(people?.map(({ name }) => name) ?? null).toEqual(names);
});

test.each([
  ['group', { mentions: ['omar'], mentionAll: true }],
  ['direct', { mentions: ['omar'], mentionAll: false }],
] as const)(
  'a draft that is taken up again in a %s conversation mentions whom it names',
  (kind, mentioned) => {
    // Ines is named without an @ and so must not be mentioned.
    const draft = '@Omar Haddad and @everyone, not Ines Carvalho';
    expect(mentionsIn(draft, pickedIn(draft, { ...TEAM, kind }, 'everyone'))).toEqual(mentioned);
  },
);
