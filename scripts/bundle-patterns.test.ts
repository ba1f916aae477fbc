/*
 * Checks `lostNames` against two paths: a pattern can still match while one of its names, such as
 * `chime`, is in neither, and a pattern that matches nothing comes back whole.
 */
import { expect, test } from 'vitest';
import { lostNames } from './bundle-patterns.ts';

const PATHS = ['apps/web/core/texts/words.ts', 'apps/web/chat/chat-limits.ts'];

test.each([
  { pattern: /core\/texts\/|chat-limits/, lost: [] },
  { pattern: /core\/texts\/|chat-(limits|chime)/, lost: ['chime'] },
  { pattern: /core\/limits/, lost: ['core\\/limits'] },
])('$pattern has lost $lost', ({ pattern, lost }) => {
  expect(lostNames(pattern, PATHS)).toEqual(lost);
});
