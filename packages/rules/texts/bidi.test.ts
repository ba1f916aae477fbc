import { expect, test } from 'vitest';
import { directionOf, startLinesIn } from './bidi.ts';

test.each([
  ['@Omar Farouk العميل ينتظر الأرقام النهائية', 'rtl'],
  ['You: نعم، سأتصل به غدًا', 'rtl'],
  ['@نور Thank you all', 'ltr'],
  ['👍', 'ltr'],
])('"%s" is read %s', (text, direction) => {
  expect(directionOf(text)).toBe(direction);
});

test.each([
  ['en', 'Hello Omar,\n“نور” invites you.', 'Hello Omar,\n\u200e“نور” invites you.'],
  ['ar', 'Layla عبر Sign\n\nافتح الرابط.', '\u200fLayla عبر Sign\n\nافتح الرابط.'],
] as const)('each line of a mail runs as its language %s does', (language, text, marked) => {
  expect(startLinesIn(language, text)).toBe(marked);
});
