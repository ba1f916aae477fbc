/*
 * Checks the arithmetic of field boxes and the tidying of typed text, by calling the pure
 * functions with plain values and no rendering.
 */
import { expect, test } from 'vitest';
import { groupKeyFrom, newField, optionsFrom, pageAspect, withBox } from './field-rules.ts';

/**
 * Leaves 0.8 as the largest x and 0.9 as the largest y, and room for a width or height of 0.5 from
 * where it stands.
 */
const box = { x: 0.5, y: 0.5, width: 0.2, height: 0.1 };

test.each([
  ['a move stops at the edges', { x: 0.95, y: -1 }, { x: 0.8, y: 0 }],
  ['a resize stops at the edges', { width: 0.9, height: 0.9 }, { width: 0.5, height: 0.5 }],
  ['a resize leaves something to hold', { width: -1, height: 0 }, { width: 0.015, height: 0.012 }],
  ['values have six decimals', { x: 1 / 3 }, { x: 0.333333 }],
])('%s', (_rule, wanted, result) => {
  expect(withBox(box, wanted)).toEqual({ ...box, ...result });
});

// Around 0.99 a signature 0.26 wide would start at 0.86, so it is pushed back to 0.74. The
// checkbox height is 0.03 times 595 / 842, rounded to 0.0212.
test.each([
  ['signature', 0.99, { x: 0.74, y: 0.47, required: true }],
  ['checkbox', 0.5, { x: 0.485, width: 0.03, height: 0.0212, required: false }],
  ['radio', 0, { x: 0, groupKey: 'choice-1' }],
] as const)('a new %s pressed at %d lies around the press, inside the page', (type, x, result) => {
  const place = { documentId: 'd', recipientId: 'r', page: 0, type };
  expect(newField(place, { x, y: 0.5 }, 595 / 842)).toMatchObject(result);
});

test('a page that lies on its side is as wide as it was high', () => {
  // The remainder of -90 by 180 is -90, not 0, so a negative quarter turn swaps the sides as well.
  // The undefined page gets the fallback of 0.7.
  const pages = [0, 90, 180, -90].map((rotate) => ({ w: 300, h: 600, rotate }));
  expect([...pages, undefined].map(pageAspect)).toEqual([0.5, 2, 0.5, 2, 0.7]);
});

test('typed options and groups become what the service takes', () => {
  expect(optionsFrom(` Yes \n\n${'n'.repeat(90)}`)).toEqual(['Yes', 'n'.repeat(80)]);
  expect(optionsFrom('a\n\n'.repeat(40))).toHaveLength(30);
  expect(['Plan B!', '؟'].map(groupKeyFrom)).toEqual(['planb', undefined]);
});
