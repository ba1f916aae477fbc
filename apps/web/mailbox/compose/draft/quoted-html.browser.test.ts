/*
 * Checks that a phone number within Arabic text gets its own left-to-right span, and within
 * English none.
 */
import { expect, test } from 'vitest';
import { quotedHtml } from './quoted-html.ts';

test.each([
  ['هاتف +971 50 123 4567 (دبي)', 'هاتف <span dir="ltr">+971 50 123 4567</span> (دبي)'],
  ['Phone +971 50 123 4567', 'Phone +971 50 123 4567'],
])('%s is quoted with its number in order', (text, html) => {
  expect(quotedHtml(text, null)).toBe(html);
});
