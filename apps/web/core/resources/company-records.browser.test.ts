import { afterEach, expect, test, vi } from 'vitest';
import { renderHook } from 'vitest-browser-react';
import { productApi } from '#core/service/product-api.ts';
import { useCompanyRecords } from './company-records.ts';

afterEach(() => vi.restoreAllMocks());

test('later pages are added once, and never to the list of another search', async () => {
  const waiting = new Map<string, (page: object) => void>();
  const request = vi
    .spyOn(productApi.http, 'request')
    .mockImplementation(
      (path) => new Promise((answer) => waiting.set(path.replace(/.*\?/, ''), answer)),
    );
  const list = await renderHook((query?: string) => useCompanyRecords('acme', 'customers', query));
  const answer = (query: string, items: string[], nextCursor?: string) =>
    list.act(async () => waiting.get(query)?.({ items, nextCursor }));

  await answer('limit=25', ['a'], 'second');
  void list.result.current.more();
  void list.result.current.more();
  await answer('limit=25&cursor=second', ['b'], 'third');
  expect(list.result.current.items).toEqual(['a', 'b']);
  expect(request).toHaveBeenCalledTimes(2);

  void list.result.current.more();
  await list.rerender('z');
  await answer('limit=25&q=z', ['z']);
  await answer('limit=25&cursor=third', ['c']);
  expect(list.result.current).toMatchObject({ items: ['z'], nextCursor: null });
});
