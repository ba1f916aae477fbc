/*
 * Checks the freshness rules on their own, then the cache against a real directory and a mocked
 * network. The clock stands still until a test advances it, so expiry can be hit to the
 * millisecond. Opening a second cache on the same directory plays the part of a restart. The local
 * `get` folds source and body into one string, such as "hit content".
 */
import { existsSync, readdirSync, readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { expect, test, vi } from 'vitest';
import { createLog } from '#desktop/main/log.ts';
import { folderWith, stopTheClock } from '#desktop/testing/test-shell.ts';
import { AssetCache } from './asset-cache.ts';
import { freshness } from './freshness.ts';

const DAY = 86_400_000;
const NOW = Date.UTC(2027, 0, 20);
const date = (offsetMs: number) => new Date(NOW + offsetMs).toUTCString();

// Minus one marks an answer that must not be stored. A max-age of 40,000,000 seconds is cut to 365
// days. With only a modification date, a tenth of the age counts, up to a day: five hours give 30
// minutes, while 20 days would give two days and are cut to one. An unreadable expiry date is
// passed over.
test.each<[Record<string, string>, number]>([
  [{ 'cache-control': 'Private, max-age=60' }, -1],
  [{ 'cache-control': 'no-cache, max-age=60' }, 0],
  [{ 'cache-control': 'max-age=5, immutable' }, 365 * DAY],
  [{ 'cache-control': 'max-age=40000000' }, 365 * DAY],
  [{ expires: date(5000), 'last-modified': date(-DAY) }, 5000],
  [{ 'last-modified': date(-20 * DAY) }, DAY],
  [{ 'last-modified': date(-5 * 3_600_000), expires: 'never' }, 30 * 60_000],
  [{}, 0],
])('an answer with %o stays fresh for %i ms', (headers, milliseconds) => {
  expect(freshness(new Headers(headers), NOW)).toBe(milliseconds);
});

function openCache({ directory = folderWith(), limitBytes = 1000 } = {}) {
  stopTheClock();
  const network = vi.fn(async (_key: string, _headers: Headers) => file('content'));
  const log = createLog(directory, { echoes: false });
  const cache = new AssetCache({ directory, limitBytes, log, fetchPublic: network });
  async function get(key = '/a') {
    const answer = await cache.get(key);
    // Answers without the cache's own header are shown by their status instead, as in "200 mine".
    return `${answer.headers.get('x-velkari-cache') ?? answer.status} ${await answer.text()}`;
  }
  const stored = () => readdirSync(join(directory, 'files'));
  return { cache, directory, network, get, stored };
}

function file(content: string, headers: Record<string, string> = {}): Response {
  return new Response(content, {
    headers: { 'cache-control': 'max-age=10', etag: '"1"', ...headers },
  });
}

test('a file is fresh, then revalidated, then stands in, then is replaced', async () => {
  const { network, get, stored } = openCache();
  expect([await get(), await get()]).toEqual(['miss content', 'hit content']);

  // The stored max-age is 10 seconds, and a copy counts as fresh only before that moment, so
  // exactly 10,000 ms later it is asked about again.
  vi.advanceTimersByTime(10_000);
  network.mockResolvedValueOnce(new Response(null, { status: 304 }));
  expect(await get()).toBe('revalidated content');
  expect(network.mock.lastCall?.[1].get('if-none-match')).toBe('"1"');
  // The 304 brought no caching headers, so the minimum of 60,000 ms applies: one millisecond less
  // is still a hit.
  vi.advanceTimersByTime(59_999);
  expect(await get()).toBe('hit content');

  vi.advanceTimersByTime(1);
  // Only a failed request lets the old copy stand in. An answer with status 500 is passed on as it
  // is, and the old copy stays until the newer file replaces it.
  network.mockRejectedValueOnce(new Error('offline'));
  network.mockResolvedValueOnce(new Response('ill', { status: 500 }));
  network.mockResolvedValueOnce(file('newer'));
  expect([await get(), await get(), await get()]).toEqual([
    'stale content',
    '500 ill',
    'miss newer',
  ]);
  expect(stored()).toHaveLength(1);
});

const UNREACHABLE = '504 Velkari could not reach the network for this file.';
const breaksOff = () => new ReadableStream({ pull: (stream) => stream.error(new Error('reset')) });

// Rows without `first` and `second` expect both requests to fail. Where the file is stored, the
// second request reads it from the disk; a private answer has one body, which goes to the first.
test.each([
  {
    what: 'a model',
    answer: () => file('glTF…'),
    first: 'miss glTF…',
    second: 'revalidated glTF…',
  },
  { what: 'a page in place of a model', answer: () => file('<html>') },
  { what: 'a short body', answer: () => file('glTF', { 'content-length': '5' }) },
  { what: 'a body that breaks off', answer: () => new Response(breaksOff()) },
  {
    what: 'a private file',
    answer: () => file('mine', { 'cache-control': 'private' }),
    first: '200 mine',
    second: '404 Not found',
  },
])('two requests share one download of $what', async (row) => {
  const { answer, first = UNREACHABLE, second = UNREACHABLE } = row;
  const { network, get, stored } = openCache();
  network.mockImplementation(async () => answer());
  // Both calls start before either finishes, so the second finds the first one's download still
  // running.
  expect(await Promise.all([get('/a.GLB?v=1'), get('/a.GLB?v=1')])).toEqual([first, second]);
  expect(network).toHaveBeenCalledOnce();
  expect(stored()).toHaveLength(first.startsWith('miss') ? 1 : 0);
});

// "CONTENT" has the same seven bytes in length as the original, so only the digest can tell them
// apart.
test.each(['', 'CONTENT'])('a stored file changed to "%s" is fetched again', async (damage) => {
  const { directory, get, stored } = openCache();
  await get();
  // Lets the delayed index write happen; without it the next cache would know nothing of the file.
  vi.advanceTimersByTime(1000);
  expect(await openCache({ directory }).get()).toBe('hit content');
  writeFileSync(join(directory, 'files', stored()[0] ?? ''), damage);
  // A new cache is needed here, because one that has already checked the digest would not compute
  // it again.
  expect(await openCache({ directory }).get()).toBe('miss content');
});

test('an index cannot point outside the cache, and files that it forgot are swept up', async () => {
  const { cache, directory, get } = openCache();
  await get();
  cache.flush();
  const indexFile = join(directory, 'index.json');
  const entry = JSON.parse(readFileSync(indexFile, 'utf8'))['/a'];
  writeFileSync(join(directory, 'outside'), 'content');
  // Both entries fail validation. The file that "/a" used to own then belongs to nobody and is
  // swept up, while the one outside is never touched.
  writeFileSync(indexFile, JSON.stringify({ '/a': { ...entry, file: '../outside' }, '/b': null }));

  const again = openCache({ directory });
  expect(again.stored()).toEqual([]);
  expect(await again.get()).toBe('miss content');
  expect(existsSync(join(directory, 'outside'))).toBe(true);
});

// Each file has 40 bytes and the limit is 100. "/c" would make 120, so "/b" goes, as "/a" was used
// since; later "/b" pushes out "/c" in the same way. "/huge" clears everything and is still
// answered.
test('the file that was used longest ago makes room; one beyond the limit is still served', async () => {
  const { network, get } = openCache({ limitBytes: 100 });
  network.mockImplementation(async (key) => file('x'.repeat(key === '/huge' ? 200 : 40)));
  const sources: string[] = [];
  for (const key of ['/a', '/b', '/a', '/c', '/a', '/b', '/huge']) {
    // Gives each request its own access time, so the order of eviction is certain.
    vi.advanceTimersByTime(1);
    sources.push((await get(key)).split(' ')[0] ?? '');
  }
  expect(sources).toEqual(['miss', 'miss', 'hit', 'miss', 'hit', 'miss', 'miss']);
});
