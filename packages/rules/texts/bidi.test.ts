import { expect, test } from 'vitest';
import { directionOf } from './bidi.ts';

test.each([
  ['@Omar Farouk العميل ينتظر الأرقام النهائية', 'rtl'],
  ['You: نعم، سأتصل به غدًا', 'rtl'],
  ['@نور Thank you all', 'ltr'],
  ['👍', 'ltr'],
])('"%s" is read %s', (text, direction) => {
  expect(directionOf(text)).toBe(direction);
});
