/*
 * Takes the first page of two from `abcde`, whose cursor names `b`, then asks for the next page
 * from a list that may have changed meanwhile. The second page should go on after `b` wherever it
 * now stands.
 */
import { expect, test } from 'vitest';
import { pageOf } from './cursor-pages.ts';

const listOf = (ids: string) => [...ids].map((id) => ({ id }));

// With `acde`, `b` is gone, so its former index 1 is the start, and `c` has moved there.
test.each([
  { when: 'nothing changed', now: 'abcde', second: 'cd', hasMore: true },
  { when: 'a record came in front', now: 'xabcde', second: 'cd', hasMore: true },
  { when: 'an earlier record left', now: 'bcde', second: 'cd', hasMore: true },
  { when: 'the last one given left', now: 'acde', second: 'cd', hasMore: true },
  { when: 'the list ends with the page', now: 'abcd', second: 'cd', hasMore: false },
  { when: 'the list is empty by now', now: '', second: '', hasMore: false },
])('when $when, the second page is "$second"', ({ now, second, hasMore }) => {
  const cursor = pageOf(listOf('abcde'), { limit: '2' }).nextCursor ?? '';
  const page = pageOf(listOf(now), { limit: '2', cursor });
  expect(page.items).toEqual(listOf(second));
  expect(page.nextCursor !== null).toBe(hasMore);
});

test.each<Record<string, string>>([{ limit: '0' }, { limit: 'many' }, { cursor: 'made up' }])(
  '%o is refused',
  (query) => {
    expect(() => pageOf(listOf('abc'), query)).toThrow();
  },
);
