/*
 * Pins down the arithmetic of the dependency layout: box positions, overall size, arrow path and
 * the cutting of names.
 */
import { expect, test } from 'vitest';
import { curveBetween, layout, mirrored, shortName } from './flow-layout.ts';

/** "BA": B waits for A. */
function lay(ids: string, ...waits: string[]) {
  return layout(
    [...ids].map((id) => ({ id })),
    waits.map((pair) => ({ task_id: pair.charAt(0), depends_on_id: pair.charAt(1) })),
  );
}

// In the diamond, A stands alone beside two rows and starts half a row lower, at 40 + 86 / 2 = 83.
// In the cycle the walk ends past depth 1000, which leaves A in layer 1001 and B in 1000.
test.each([
  ['a diamond', lay('ABCD', 'BA', 'CA', 'DB', 'DC'), 'A 40,83 B 330,40 C 330,126 D 620,83'],
  ['a prerequisite from elsewhere', lay('AB', 'AX'), 'A 40,40 B 40,126'],
  ['a cycle', lay('AB', 'AB', 'BA'), `A ${40 + 1001 * 290},40 B ${40 + 1000 * 290},40`],
  ['a chain from right to left', mirrored(lay('AB', 'BA')), 'A 420,40 B 130,40'],
])('%s is laid out', (_, { positions }, expected) => {
  expect([...positions].map(([id, { x, y }]) => `${id} ${x},${y}`).join(' ')).toBe(expected);
});

// Three columns give 80 + 3 * 290 = 950, two rows 80 + 2 * 86 = 252.
test('the drawing is as large as its columns and rows', () => {
  expect(lay('ABCD', 'BA', 'CA', 'DB', 'DC')).toMatchObject({ width: 950, height: 252 });
});

test('from right to left an arrow leaves on the left and arrives on the right', () => {
  const curve = curveBetween({ x: 420, y: 40 }, { x: 130, y: 126 }, true);
  expect(curve).toBe('M420 70 C375 70 375 156 330 156');
});

test('only a name of more than 24 letters is cut, and never inside one', () => {
  expect(shortName('a'.repeat(24))).toBe('a'.repeat(24));
  expect(shortName('🏠'.repeat(25))).toBe(`${'🏠'.repeat(23)}…`);
});
