/*
 * Holds safeHref to two tables: addresses that must come back unchanged, and addresses that must
 * give undefined.
 */
import { expect, test } from 'vitest';
import { safeHref } from './safe-address.ts';

test.each([
  'https://example.com/a?b#c',
  'mailto:a@example.com',
  'tel:+4930123',
  '/app/sample/work',
])('%s may be opened', (address) => expect(safeHref(address)).toBe(address));

// The three that begin with a slash resolve to a foreign origin.
test.each([
  'javascript:alert(1)',
  ' JaVa\nScript:alert(1)',
  'data:text/html,x',
  'https://bank.example@evil.example/',
  '//evil.example',
  '/\\evil.example',
  '/\t/evil.example',
  'example.com',
  '',
])('%j may not', (address) => expect(safeHref(address)).toBeUndefined());
