/*
 * Checks that text mixing Arabic and Latin script gets the right direction, and that invisible
 * marks appear only where a plain mail needs them.
 */
import { expect, test } from 'vitest';
import { directionOf, mailText, nameIn, startLinesIn } from './bidi.ts';
import { defineTexts } from './text-table.ts';

// The majority of letters decides. An emoji has none, and the tie goes to "ltr".
test.each([
  ['@Omar Farouk العميل ينتظر الأرقام النهائية', 'rtl'],
  ['You: نعم، سأتصل به غدًا', 'rtl'],
  ['@نور Thank you all', 'ltr'],
  ['👍', 'ltr'],
])('"%s" is read %s', (text, direction) => {
  expect(directionOf(text)).toBe(direction);
});

// The bullet line gets a mark although its first letter is Arabic, because that letter sits inside
// an isolate and does not count.
test.each([
  ['en', 'Hello Omar,\n“نور” invites you.', 'Hello Omar,\n\u200e“نور” invites you.'],
  ['ar', '• \u2068عقد Lease\u2069', '\u200f• \u2068عقد Lease\u2069'],
  ['ar', 'Layla عبر Sign\n\nافتح الرابط.', '\u200fLayla عبر Sign\n\nافتح الرابط.'],
] as const)('each line of a mail runs as its language %s does', (language, text, marked) => {
  expect(startLinesIn(language, text)).toBe(marked);
});

test('a name in the other script keeps to itself in a mail', () => {
  const texts = defineTexts({ sent: ['{sender} sent “{title}”', 'وصلك من {sender} «{title}»'] });
  const names = { sender: 'Layla Haddad', title: 'عقد' };
  expect(mailText(texts, 'ar', 'sent', names)).toBe('وصلك من \u2068Layla Haddad\u2069 «عقد»');
  expect(mailText(texts, 'en', 'sent', names)).toBe('Layla Haddad sent “\u2068عقد\u2069”');
});

// In Arabic the link and the address are isolated at first, then stripped again; bare digits are
// never isolated.
test.each(['123456', 'https://velkari.example/sign#t=1', 'omar@velkari.example'])(
  'nothing invisible is copied with %s',
  (copied) => {
    expect(nameIn('ar', copied)).toBe(copied);
  },
);
