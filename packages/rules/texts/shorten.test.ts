/*
 * Checks that the ellipsis counts among the five letters, that an emoji counts as one, and that no
 * blank stays before the ellipsis.
 */
import { expect, test } from 'vitest';
import { shorten } from './shorten.ts';

test.each([
  ['Moss', 'Moss'],
  ['🌿🌿🌿🌿🌿', '🌿🌿🌿🌿🌿'],
  ['Moss, sand', 'Moss…'],
  ['One 🌿🌿🌿', 'One…'],
  ['🌿'.repeat(50), '🌿🌿🌿🌿…'],
])('in five letters, "%s" is "%s"', (text, short) => {
  expect(shorten(text, 5)).toBe(short);
});
