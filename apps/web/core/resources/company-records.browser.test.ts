/*
 * Runs the paged record hooks in a browser with the service's request method replaced. The first
 * test holds each answer back until it is released by its query, which lets it decide the order of
 * arrival; the second answers at once from a table and can be switched offline.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { renderHook } from 'vitest-browser-react';
import { useNarrowedPages } from '#core/async/use-narrowed-pages.ts';
import { productApi } from '#core/service/product-api.ts';
import { useCompanyRecords } from './company-records.ts';

afterEach(() => vi.restoreAllMocks());

test('later pages are added once, outlast a reload, and never join the list of another search', async () => {
  // Keyed by what follows the question mark, so an answer is released by its query alone.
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
  // The second call comes while the first is still waiting and must not ask again: two requests in
  // all, the first page and this one.
  void list.result.current.more();
  void list.result.current.more();
  await answer('limit=25&cursor=second', ['b'], 'third');
  expect(list.result.current.items).toEqual(['a', 'b']);
  expect(request).toHaveBeenCalledTimes(2);

  waiting.clear();
  list.result.current.resource.reload();
  await vi.waitFor(() => expect(waiting.size).toBe(1));
  // A reload fetches the short first page, then the rest in pages of 100, so what was already
  // opened stays in the list.
  await answer('limit=25', ['new'], 'second');
  await answer('limit=100&cursor=second', ['a', 'b'], 'third');
  expect(list.result.current.items).toEqual(['new', 'a', 'b']);

  // This request is left open on purpose. Its answer, 'c', arrives after the search has changed
  // and must not show up beside 'z'.
  void list.result.current.more();
  await list.rerender('y');
  await list.rerender('z');
  await vi.waitFor(() => expect([...waiting.keys()]).toContain('limit=25&q=z'));
  // 'y' was replaced before the typing paused, so it was never asked for.
  expect([...waiting.keys()]).not.toContain('limit=25&q=y');
  await answer('limit=25&q=z', ['z']);
  await answer('limit=25&cursor=third', ['c']);
  expect(list.result.current).toMatchObject({ items: ['z'], nextCursor: null });
});

test('a filter is answered only after the last page, and by a failure where one fails', async () => {
  const pages: Record<string, { items: string[]; nextCursor: string | null }> = {
    'limit=25': { items: ['a'], nextCursor: 'second' },
    'limit=100&cursor=second': { items: ['b'], nextCursor: 'third' },
    'limit=100&cursor=third': { items: ['rare'], nextCursor: null },
  };
  // While offline the third page fails, and the filter must report that error instead of an empty
  // result.
  let isOnline = false;
  vi.spyOn(productApi.http, 'request').mockImplementation(async (path) => {
    const query = path.replace(/.*\?/, '');
    if (query.includes('third') && !isOnline) throw new TypeError('offline');
    return pages[query];
  });
  const list = await renderHook((wanted = 'rare') =>
    useNarrowedPages(useCompanyRecords('acme', 'customers'), (item) => String(item) === wanted),
  );
  const becomes = (expected: object) =>
    vi.waitFor(async () => {
      // An empty act lets pending updates reach the hook before each look.
      await list.act(async () => {});
      expect(list.result.current).toMatchObject(expected);
    });
  await becomes({ items: [], resource: { state: 'error' } });

  isOnline = true;
  list.result.current.resource.reload();
  await becomes({ items: ['rare'], resource: { state: 'ready' } });
  await list.rerender('missing');
  await becomes({ items: [], nextCursor: null, resource: { state: 'ready' } });
});
