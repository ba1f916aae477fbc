/*
 * Checks that schemeOf sees through capitals, leading blanks and control characters, and finds no
 * scheme in a relative path or a placeholder.
 */
import { expect, test } from 'vitest';
import { schemeOf } from './address-rules.ts';

test.each([
  ['https://velkari.example', 'https'],
  [' JavaScript:alert(1)', 'javascript'],
  ['java\tscr\nipt:alert(1)', 'javascript'],
  ['\u0001javascript:alert(1)', 'javascript'],
  ['/prices?at=12:30', undefined],
  ['{{ unsubscribe_url }}', undefined],
])('the scheme of %j is %s', (address, scheme) => {
  expect(schemeOf(address)).toBe(scheme);
});
