/*
 * Checks how the catalogue preferences are read from storage, changed and written back, including
 * records that break the schema and a storage that refuses writes. The store reads its record when
 * it is created, so startWith stubs localStorage first and then imports the module anew.
 */
import { expect, test, vi } from 'vitest';

const ids = (count: number) => Array.from({ length: count }, (_, index) => `asset-${index}`);
const EMPTY = { favorites: [], recent: [], uses: {} };

/** The store as a page finds it that starts with this text in its storage. */
async function startWith(text: string) {
  const storage = { getItem: () => text, setItem: vi.fn() };
  vi.stubGlobal('localStorage', storage);
  vi.resetModules();
  const { catalogPrefsStore } = await import('./tool-settings.ts');
  return { prefs: catalogPrefsStore.getState, storage };
}

test('the oldest favourite and the oldest recent asset make room; counts stay', async () => {
  const { prefs, storage } = await startWith(
    JSON.stringify({ favorites: ids(2000), recent: ids(30), uses: { 'asset-29': 4 } }),
  );
  // 'new' is number 2001 and pushes out asset-0; toggling asset-7 then removes it, which leaves
  // 1999 favourites.
  for (const id of ['new', 'asset-7']) prefs().toggleFavorite(id);
  // The first 'new' pushes asset-29 out of the 30 recent ones, though its count of 4 stays.
  // asset-0 only moves to the front, and the second 'new' moves ahead of it again.
  for (const id of ['new', 'asset-0', 'new']) prefs().placed(id);
  const [key, text] = storage.setItem.mock.lastCall ?? [];
  expect([key, JSON.parse(text)]).toEqual([
    'velkari.catalog',
    {
      favorites: [
        ...ids(2000)
          .slice(1)
          .filter((id) => id !== 'asset-7'),
        'new',
      ],
      recent: ['new', ...ids(29)],
      uses: { 'asset-29': 4, 'asset-0': 1, new: 2 },
    },
  ]);
});

test.each([
  ['no JSON', '{'],
  ['31 recent assets', JSON.stringify({ ...EMPTY, recent: ids(31) })],
  ['half a use', JSON.stringify({ ...EMPTY, favorites: ['a'], uses: { a: 0.5 } })],
])('a record with %s is ignored whole', async (_, text) => {
  expect((await startWith(text)).prefs()).toMatchObject(EMPTY);
});

test('a full storage does not stop the catalogue', async () => {
  const { prefs, storage } = await startWith('null');
  storage.setItem.mockImplementation(() => {
    throw new Error('Quota exceeded');
  });
  prefs().toggleFavorite('a');
  expect(prefs().favorites).toEqual(['a']);
});
