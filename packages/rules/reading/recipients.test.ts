/*
 * Feeds typed and pasted address lists to `readRecipients` and compares the people found and the
 * text left over, each joined into one string, with what a row expects. A last test hands it a
 * very long input.
 */
import { expect, test } from 'vitest';
import { readRecipients } from './recipients.ts';

// The third entry, the text left over, defaults to empty, so a row without it also demands that
// nothing was left.
test.each([
  ['ann@a.test; bob@b.test,cy@c.test', 'ann@a.test | bob@b.test | cy@c.test'],
  ['ann@a.test bob@b.test\ncy@c.test.', 'ann@a.test | bob@b.test | cy@c.test'],
  // Fields of one line turn line breaks into blanks.
  ['Ann Lee <ann@a.test> Bob <bob@b.test>', 'Ann Lee <ann@a.test> | Bob <bob@b.test>'],
  ['سارة <sara@a.test>، أحمد <ahmad@b.test>', 'سارة <sara@a.test> | أحمد <ahmad@b.test>'],
  [
    '"Haddad, Amal" <amal@a.test>, \'Ben\' <ben@b.test>',
    'Haddad, Amal <amal@a.test> | Ben <ben@b.test>',
  ],
  [
    'x@a.test, Doe, John <john@a.test>; Roe, Jane <jane@b.test>;',
    'x@a.test | Doe, John <john@a.test> | Roe, Jane <jane@b.test>',
  ],
  ['“Doe, John” <mailto:john@a.test>', 'Doe, John <john@a.test>'],
  ['\u202Aann@a.test\u202C, ann@a.test <ann@a.test>\u200F', 'ann@a.test | ann@a.test'],
  ['Bob <bob@b.test', 'Bob <bob@b.test>'],
  ['Ann Lee\tann@a.test; Doe, Cy\tcy@c.test', 'Ann Lee <ann@a.test> | Doe, Cy <cy@c.test>'],
  ['ann@a.test\tbob@b.test', 'ann@a.test | bob@b.test'],
  // Who is named without an address is never taken for a part of the next one's name.
  ['Ann, Bob Ray, Cy <cy@c.test>', 'Cy <cy@c.test>', 'Ann | Bob Ray'],
  ['Ann; Cy <cy@c.test>', 'Cy <cy@c.test>', 'Ann'],
  ['Ann\nCy <cy@c.test>', 'Cy <cy@c.test>', 'Ann'],
  ['ann@a.test Bob <bob@b.test>', '', 'ann@a.test Bob <bob@b.test>'],
  ['"ann@a.test" <bob@b.test>', '', '"ann@a.test" <bob@b.test>'],
  ['Ann ann@a.test, "Ca, a@b@c.test', '', 'Ann ann@a.test | a@b@c.test | "Ca'],
  [' ,;\n<>', '', '<>'],
])('%j names %s', (text, named, left = '') => {
  const { people, rest } = readRecipients(text);
  const shown = people.map(({ name, address }) => (name ? `${name} <${address}>` : address));
  expect([shown.join(' | '), rest.join(' | ')]).toEqual([named, left]);
});

test('an endless text is read at once', () => {
  // Brackets that never close would make a pattern that backtracks over the whole text very slow.
  // Only the bare addresses after the comma count as people.
  const { people } = readRecipients(`${'"a"b <'.repeat(50_000)}, ${'x@a.test '.repeat(50_000)}`);
  expect(people).toHaveLength(50_000);
});
