/*
 * Pins the page limit of `fetchDirectory`, the encoding of organization id and cursor in its
 * paths, and the direct return of a plain array.
 */
import { expect, test } from 'vitest';
import { fetchDirectory } from './presence-rules.ts';

test('an endless directory is read for 40 pages, and a plain list is taken whole', async () => {
  const endless = await fetchDirectory(
    async (id) => ({ items: [{ id }], nextCursor: 'a&b' }),
    'o/1',
  );
  expect(endless).toHaveLength(40);
  expect(endless[1]).toEqual({ id: 'live/organizations/o%2F1/directory?cursor=a%26b' });
  expect(await fetchDirectory(async () => [{ id: 'one' }], 'o')).toEqual([{ id: 'one' }]);
});
